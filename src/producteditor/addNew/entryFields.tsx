/*
 * Supplies the groups of fields for the sheet and the helper that binds a text input to the entry.
 * Every group takes the same pair, the entry and its `change`, and reads and writes through it
 * without state of its own. Numbers remain text while they are edited, and the error beside them
 * is worked out again from that text at each render.
 */
import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { Badge } from '@/ui/kit';
import { colors } from '@/ui/theme';
import type { ProductFormData } from '../form/formData';
import { LOWERS_COST, RAISES_COST } from '../pickers/costModifier';
import { costModifierOf, type NewEntry } from './newEntry';

export interface EntryFields {
  entry: NewEntry;
  /**
   * Takes only the fields that differ. The owner of the entry has to merge them with the rest.
   */
  change: (changes: Partial<NewEntry>) => void;
}

/**
 * The keys whose value is free text. A new field of `NewEntry` that isn't plain text must be
 * excluded here too, or `inputProps` would offer it to a text input.
 */
type Typed = Exclude<keyof NewEntry, 'kind' | 'isSubcategory' | 'supplierType'>;

/**
 * Spread last in the inputs here, so its `value` and `onChangeText` win over props of the same
 * name given earlier.
 */
export const inputProps = ({ entry, change }: EntryFields, field: Typed) => ({
  value: entry[field],
  // The key is computed: typing "Dubai" in the field 'city' calls change({ city: 'Dubai' }).
  onChangeText: (text: string) => change({ [field]: text }),
});

/**
 * The badges are examples to read and don't fill in the field. A modifier multiplies, so 1.2 on a
 * cost of 100 stands for 120, and 0.8 for 80.
 */
export const CostModifierField = (fields: EntryFields) => (
  <View style={cardStyles.stack}>
    <TextField
      label="Cost Modifier"
      placeholder="1.0"
      suffix="×"
      inputMode="decimal"
      error={costModifierOf(fields.entry).error}
      {...inputProps(fields, 'costModifier')}
    />
    <View style={cardStyles.wrap}>
      <Badge label="1.0 = No change" />
      <Badge label="1.2 = +20%" {...RAISES_COST} />
      <Badge label="0.8 = -20%" {...LOWERS_COST} />
    </View>
  </View>
);

const SUPPLIER_TYPES = [
  { value: 'external_vendor', label: 'External Vendor', color: colors.brand.primary },
  { value: 'internal_manufacturing', label: 'Own Mfg', color: colors.executive.accent },
] as const;

/** Wide enough for a whole phone number. */
const CONTACT = { flex: 1, minWidth: 160 };

/**
 * The supplier type is a choice between fixed values, so it calls `change` directly instead of
 * going through `inputProps`.
 */
export const SupplierFields = (fields: EntryFields) => (
  <>
    <TextField
      label="Contact Person"
      placeholder="e.g., Ahmed"
      autoCapitalize="words"
      {...inputProps(fields, 'contactPerson')}
    />
    <View style={cardStyles.widePair}>
      <TextField
        label="Phone"
        placeholder="+971-XXX-XXXX"
        inputMode="tel"
        containerStyle={CONTACT}
        {...inputProps(fields, 'phone')}
      />
      <TextField
        label="Email"
        placeholder="a@example.com"
        inputMode="email"
        autoCapitalize="none"
        containerStyle={CONTACT}
        {...inputProps(fields, 'email')}
      />
    </View>
    <TextField
      label="City"
      placeholder="e.g., Dubai"
      autoCapitalize="words"
      {...inputProps(fields, 'city')}
    />
    <View style={cardStyles.stack}>
      <Text style={cardStyles.label}>Supplier Type</Text>
      <Segments
        options={SUPPLIER_TYPES}
        selected={fields.entry.supplierType}
        onSelect={(supplierType) => fields.change({ supplierType })}
      />
    </View>
  </>
);

/**
 * The id decides, not the name, because the new size is saved with the form's `category_id`. A
 * category name without an id gets the tip.
 */
export const SizeNote = ({ product }: { product: ProductFormData }) =>
  product.category_id ? (
    <Text style={cardStyles.label}>
      This size will be linked to: <Text style={{ fontWeight: '700' }}>{product.category}</Text>
    </Text>
  ) : (
    <Text style={[cardStyles.label, { color: colors.semantic.warning }]}>
      Tip: Select a category first to link this size to it
    </Text>
  );
