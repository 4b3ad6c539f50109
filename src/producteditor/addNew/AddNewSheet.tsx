/*
 * Draws the form for one new entry and keeps what is typed in local state until Add is pressed.
 * The entry's kind decides which groups of fields appear, and they all edit the same object
 * through `fields`, which pairs the current entry with one merging setter. Errors show beside the
 * fields but don't block the button: Add passes the whole entry to `onAdd`, and the caller reports
 * back through `busy`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { ProductCategoryRecord } from '@/inventory/lookups/lookupRecords';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { cardStyles } from '@/ui/cards/cardStyles';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import type { ProductFormData } from '../form/formData';
import { KINDS } from '../pickers/pickerRows';
import { CategoryFields } from './CategoryFields';
import { CostModifierField, inputProps, SizeNote, SupplierFields } from './entryFields';
import type { NewEntry } from './newEntry';

interface AddNewSheetProps {
  /**
   * Read once, when the sheet mounts. A different `start` given to a mounted sheet doesn't replace
   * what was typed.
   */
  start: NewEntry;
  product: ProductFormData;
  categories: ProductCategoryRecord[];
  busy: boolean;
  /**
   * Gets the entry as typed, with spaces not yet trimmed and numbers still as text.
   */
  onAdd: (entry: NewEntry) => void;
  onClose: () => void;
}

export function AddNewSheet({ start, product, categories, busy, onAdd, onClose }: AddNewSheetProps) {
  const [entry, setEntry] = useState(start);
  const fields = {
    entry,
    // Merges into the latest state rather than the rendered one, so two changes made before the
    // next render both survive.
    change: (changes: Partial<NewEntry>) => setEntry((old) => ({ ...old, ...changes })),
  };
  const { kind } = entry;
  // These two kinds get a description and a cost modifier. A style gets the description alone.
  const changesCost = kind === 'material' || kind === 'finish';

  return (
    <BottomSheet onClose={onClose}>
      <SheetHead title={`Add New ${KINDS[kind]}`} onClose={onClose} />
      <SheetBody>
        <TextField
          autoFocus
          required
          label="Name"
          placeholder={`Enter ${kind} name`}
          autoCapitalize="words"
          {...inputProps(fields, 'name')}
        />
        {(changesCost || kind === 'style') && (
          <TextField
            multiline
            numberOfLines={3}
            label="Description"
            placeholder="Enter description (optional)"
            {...inputProps(fields, 'description')}
          />
        )}
        {changesCost && <CostModifierField {...fields} />}
        {kind === 'category' && (
          <CategoryFields {...fields} parents={categories.filter((one) => !one.parent_id)} />
        )}
        {kind === 'supplier' && <SupplierFields {...fields} />}
        {kind === 'size' && <SizeNote product={product} />}
      </SheetBody>
      <View style={cardStyles.pair}>
        <Button
          title="Cancel"
          variant="secondary"
          disabled={busy}
          onPress={onClose}
          style={cardStyles.fill}
        />
        <Button
          title="Add"
          icon="checkmark"
          loading={busy}
          onPress={() => onAdd(entry)}
          style={[cardStyles.fill, busy && { opacity: 0.7 }]}
        />
      </View>
    </BottomSheet>
  );
}
