/*
 * Edits the name, category, brand, description, status and two switches of a product. All values
 * live in the shared form: text goes through `FormInput`, while the status and the switches call
 * `form.set` with just the field that changed. The category is picked from the list where there is
 * one and typed by hand otherwise.
 */
import { Pressable, Text, View } from 'react-native';
import { PickerField } from '@/ui/asking/PickerField';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { Toggle } from '@/ui/fields/Toggle';
import { colors } from '@/ui/theme';
import { type CardProps, FormInput, nameIn } from './fields';

/**
 * The values are what the form stores as its status; the labels and colours are only for display.
 */
const STATUSES = [
  { value: 'active', label: 'Active', color: colors.semantic.success },
  { value: 'inactive', label: 'Inactive', color: colors.semantic.warning },
  { value: 'discontinued', label: 'Discontinued', color: colors.semantic.danger },
] as const;

/**
 * Each `flag` is a key of the form data, which both the switch's state and its change rely on.
 */
const FLAGS = [
  { flag: 'track_inventory', label: 'Track Inventory', hint: 'Enable stock tracking for this product' },
  { flag: 'is_customizable', label: 'Customizable Product', hint: 'Allow custom configurations on orders' },
] as const;

/**
 * Pressing a row flips its flag: with `track_inventory` false, the form gets { track_inventory:
 * true }. The whole row is the switch, so the toggle inside is hidden from screen readers and
 * takes no touches. Otherwise there would be two switches for one value.
 */
export function BasicsCard({ form, lists, openPicker, showsStatus }: CardProps & { showsStatus: boolean }) {
  const { formData } = form;
  // Undefined until the lookups load. That and an empty list both lead to the two typed fields, so
  // a category can be entered without any list.
  const categories = lists.lookups.data?.categories;
  return (
    <DetailCard title="Basic Information">
      <FormInput form={form} field="name" placeholder="Product Name *" />
      {categories?.length ? (
        <PickerField
          name="Category"
          value={nameIn(categories, formData.category_id)}
          placeholder="Select Category"
          detail={formData.category_id && formData.category}
          onPress={() => openPicker('category')}
        />
      ) : (
        <>
          <FormInput form={form} field="category" placeholder="Category" />
          <FormInput form={form} field="subcategory" placeholder="Subcategory (Optional)" />
        </>
      )}
      <FormInput form={form} field="brand" placeholder="Brand" />
      <FormInput form={form} field="description" placeholder="Description" multiline numberOfLines={3} />
      {showsStatus && (
        <View style={cardStyles.stack}>
          <Text style={cardStyles.label}>Status</Text>
          <Segments
            options={STATUSES}
            selected={formData.status}
            onSelect={(status) => form.set({ status })}
          />
        </View>
      )}
      {FLAGS.map(({ flag, label, hint }) => (
        <Pressable
          key={flag}
          accessibilityRole="switch"
          accessibilityLabel={label}
          aria-checked={formData[flag]}
          onPress={() => form.set({ [flag]: !formData[flag] })}
          style={cardStyles.row}
        >
          <View style={cardStyles.fill}>
            <Text style={cardStyles.text}>{label}</Text>
            <Text style={cardStyles.small}>{hint}</Text>
          </View>
          <View aria-hidden style={{ pointerEvents: 'none' }}>
            <Toggle value={formData[flag]} />
          </View>
        </Pressable>
      ))}
    </DetailCard>
  );
}
