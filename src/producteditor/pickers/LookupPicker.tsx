import { useState } from 'react';
import { NoneRow } from '@/ui/asking/PickerRow';
import { PickerSheet } from '@/ui/asking/PickerSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { IconButton } from '@/ui/buttons/IconButton';
import { Button } from '@/ui/kit';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import type { ProductForm } from '../form/useProductForm';
import type { Lists } from '../useLists';
import { KINDS, type Kind, pickerRows } from './pickerRows';
import { GroupHeading, LookupPickerItem, NoMatch } from './rows';

interface LookupPickerProps {
  kind: Kind;
  form: ProductForm;
  lists: Lists;
  closePicker: () => void;
  onAddNew: (name: string) => void;
}

const NO_LOOKUPS = { categories: [], materials: [], finishes: [], styles: [], sizes: [] };

export function LookupPicker({ kind, form, lists, closePicker, onAddNew }: LookupPickerProps) {
  const [pickerSearch, setPickerSearch] = useState('');
  const { formData } = form;
  const read = kind === 'supplier' ? lists.suppliers : lists.lookups;
  const choices = { ...(lists.lookups.data ?? NO_LOOKUPS), suppliers: lists.suppliers.data ?? [] };
  const { rows, nothing } = pickerRows(kind, choices, pickerSearch, formData.category_id);
  const addNew = `Add New ${KINDS[kind]}`;

  function select(id: string) {
    if (kind === 'category')
      form.handleCategorySelect(choices.categories.find((one) => one.id === id) ?? null);
    else form.updateField(`${kind}_id`, id);
    closePicker();
  }
  const handleClearSelection = () => select('');

  return (
    <PickerSheet
      head={
        <SheetHead
          title={`Select ${KINDS[kind]}`}
          action={<IconButton look="solid" icon="add" label={`New ${kind}`} onPress={() => onAddNew('')} />}
        />
      }
      search={{
        accessibilityLabel: 'Search',
        placeholder: 'Search...',
        value: pickerSearch,
        onChangeText: setPickerSearch,
      }}
      onClose={closePicker}
      data={rows}
      renderItem={({ item }) =>
        'heading' in item ? (
          <GroupHeading heading={item.heading} count={item.count} />
        ) : (
          <LookupPickerItem
            option={item}
            isSelected={item.id === formData[`${kind}_id`]}
            showCostModifier={kind === 'material' || kind === 'finish'}
            onSelect={() => select(item.id)}
          />
        )
      }
      ListHeaderComponent={
        <>
          <OutOfDate read={read} flush />
          {!pickerSearch && <NoneRow label="None / Clear Selection" onPress={handleClearSelection} />}
        </>
      }
      ListFooterComponent={
        read.status === 'ready' ? (
          <>
            {kind === 'category' && pickerSearch !== '' && !rows.length && (
              <NoMatch text={`No categories found for "${pickerSearch}"`} />
            )}
            {nothing !== null && (
              <NoMatch text={nothing}>
                <Button
                  title={addNew}
                  variant="secondary"
                  style={{ borderStyle: 'dashed' }}
                  onPress={() => onAddNew(pickerSearch)}
                />
              </NoMatch>
            )}
          </>
        ) : (
          <NotReady read={read} />
        )
      }
    />
  );
}
