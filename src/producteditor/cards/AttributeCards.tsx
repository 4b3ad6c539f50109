/*
 * Shows the chosen material, finish, style, size, price tier and supplier as picker fields. The
 * form holds only ids, so each name is looked up in the loaded lists, and a press asks the parent
 * to open the picker of that kind.
 */
import { PickerField } from '@/ui/asking/PickerField';
import { DetailCard } from '@/ui/cards/DetailCard';
import { KINDS } from '../pickers/pickerRows';
import { type CardProps, nameIn } from './fields';

/**
 * Pairs each kind with its list. The kind also gives the form's key: 'size' reads `size_id`.
 */
const ATTRIBUTES = [
  ['material', 'materials'],
  ['finish', 'finishes'],
  ['style', 'styles'],
  ['size', 'sizes'],
] as const;

/**
 * Draws nothing until the lookups are there, and leaves out attributes whose list is empty.
 */
export function AttributesCard({ form: { formData }, lists, openPicker }: CardProps) {
  const options = lists.lookups.data;
  if (!options) return null;
  return (
    <DetailCard title="Product Attributes">
      {ATTRIBUTES.filter(([, list]) => options[list].length).map(([kind, list]) => (
        <PickerField
          key={kind}
          name={KINDS[kind]}
          value={nameIn(options[list], formData[`${kind}_id`])}
          placeholder={`Select ${KINDS[kind]}`}
          onPress={() => openPicker(kind)}
        />
      ))}
      {options.price_tiers.length > 0 && (
        <PickerField
          name="Price tier"
          value={nameIn(options.price_tiers, formData.price_tier_id)}
          placeholder="Auto-selected by MRP"
        />
      )}
    </DetailCard>
  );
}

export function SupplierCard({ form: { formData }, lists, openPicker }: CardProps) {
  const suppliers = lists.suppliers.data;
  // Invites adding only when the list has loaded and is empty. While it is undefined, the text is
  // "Select Supplier (Optional)".
  const invitation = suppliers?.length === 0 ? 'Add Supplier (Optional)' : 'Select Supplier (Optional)';
  return (
    <DetailCard title="Supplier">
      <PickerField
        name="Supplier"
        value={nameIn(suppliers, formData.supplier_id)}
        placeholder={formData.supplier_id ? 'Select Supplier' : invitation}
        onPress={() => openPicker('supplier')}
      />
    </DetailCard>
  );
}
