/*
 * Draws the fields that only a new category has: its type, its parent, and the tax defaults. The
 * fields hold no state, since each press or keystroke goes through `change` into the entry that
 * the sheet owns. The type decides whether the row of parents shows, and choosing a parent stores
 * its id in `parentId`.
 */
import { ScrollView, Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Chip } from '@/ui/fields/Chip';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { colors } from '@/ui/theme';
import type { Option } from '../pickers/pickerRows';
import { type EntryFields, inputProps } from './entryFields';
import { gstRateOf } from './newEntry';

/**
 * `as const` keeps the values as the literals 'parent' and 'subcategory', which the selection
 * below is compared with.
 */
const TYPES = [
  { value: 'parent', label: 'Parent Category', icon: 'folder' },
  { value: 'subcategory', label: 'Subcategory', icon: 'folder-open' },
] as const;

const red = { color: colors.semantic.danger };

/**
 * The star is only a mark for the reader. What stops a subcategory without a parent is
 * `objectionToEntry`.
 */
const Required = ({ label }: { label: string }) => (
  <Text style={cardStyles.label}>
    {label}
    <Text style={red}> *</Text>
  </Text>
);

/**
 * `fields` collects `entry` and `change` again, so that they can go to `inputProps` as one object.
 * `parents` should hold top-level categories only, because each one is offered as it comes.
 * Switching the type to 'parent' also empties `parentId`: with parent 'a' chosen, the change is {
 * isSubcategory: false, parentId: '' }, so no hidden parent is sent along. Switching back sets
 * only the flag, and a parent must be chosen anew.
 */
export function CategoryFields({ parents, ...fields }: EntryFields & { parents: Option[] }) {
  const { entry, change } = fields;
  return (
    <>
      <View style={cardStyles.stack}>
        <Required label="Category Type" />
        <Segments
          options={TYPES}
          selected={entry.isSubcategory ? 'subcategory' : 'parent'}
          onSelect={(type) =>
            change(type === 'parent' ? { isSubcategory: false, parentId: '' } : { isSubcategory: true })
          }
        />
      </View>
      {entry.isSubcategory && (
        <View style={cardStyles.stack}>
          <Required label="Parent Category" />
          <ScrollView
            horizontal
            keyboardShouldPersistTaps="handled"
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={cardStyles.row}
          >
            {parents.map(({ id, name }) => (
              <Chip
                key={id}
                label={name}
                icon={id === entry.parentId ? 'checkmark' : 'folder-outline'}
                chosen={id === entry.parentId}
                onPress={() => change({ parentId: id })}
              />
            ))}
          </ScrollView>
          {!parents.length && (
            <Text style={[cardStyles.small, red]}>
              ⚠️ No parent categories found. Create a parent category first.
            </Text>
          )}
        </View>
      )}
      <View style={cardStyles.pair}>
        <TextField
          label="HSN Code"
          placeholder="e.g., 9403"
          inputMode="numeric"
          maxLength={8}
          containerStyle={cardStyles.fill}
          {...inputProps(fields, 'hsnCode')}
        />
        <TextField
          label="GST Rate"
          placeholder="18"
          suffix="%"
          inputMode="decimal"
          maxLength={5}
          error={gstRateOf(entry).error}
          containerStyle={cardStyles.fill}
          {...inputProps(fields, 'gstRate')}
        />
      </View>
      <Text style={cardStyles.small}>💡 HSN & GST will auto-fill when selecting this category</Text>
    </>
  );
}
