/*
 * Holds the form for adding or editing a supplier address. The sheet's subject decides which: null
 * starts an empty form, a record fills it in. The typed values live in `useFields`; on each render
 * a trimmed copy is made from them, and that copy is what gets checked, named in messages and
 * saved. `RelationSheet` receives both the create and the update function along with the stored
 * record.
 */
import { View } from 'react-native';
import { useTenant } from '@/app/useTenant';
import type { OpenSheet } from '@/ui/asking/useSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { CheckBox } from '@/ui/fields/CheckBox';
import { TextField } from '@/ui/fields/TextField';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { KindField } from '../relations/KindField';
import { RelationSheet } from '../relations/RelationSheet';
import { useFields } from '../relations/useFields';
import { createSupplierAddress, type SupplierAddressRecord, updateSupplierAddress } from './addresses';
import { ADDRESS_TYPES, addressTypeOf } from './addressTypes';

/**
 * Pairs of field and message, in the order in which they are checked. Only the first failing one
 * is shown, so the order should follow that of the fields on screen.
 */
const REQUIRED = [
  ['address_line1', 'Please enter address line 1'],
  ['city', 'Please enter city'],
  ['state', 'Please enter state'],
] as const;

interface AddressSheetProps {
  supplierId: string;
  /**
   * The subject is null for a new address and the stored record for an edit.
   */
  sheet: OpenSheet<SupplierAddressRecord | null>;
  entry: NewRecord;
}

export function AddressSheet({ supplierId, sheet: { subject: stored, close }, entry }: AddressSheetProps) {
  const home = useTenant();
  // The starting values come from the stored record, or are the defaults of a new address. Null
  // columns become empty strings because the text fields need strings. The country uses `||` and
  // not `??`, so that an empty stored country also falls back to the tenant's own.
  const { form, set, text } = useFields({
    address_type: stored?.address_type ?? 'billing',
    address_line1: stored?.address_line1 ?? '',
    address_line2: stored?.address_line2 ?? '',
    city: stored?.city ?? '',
    state: stored?.state ?? '',
    postal_code: stored?.postal_code ?? '',
    country: stored?.country || home.country,
    is_default: stored?.is_default ?? false,
  });
  // The spread comes first so that the trimmed texts override the typed ones. The type and the
  // default flag pass through unchanged. `form` itself keeps its spaces, so trimming does not
  // disturb someone who is still typing.
  const input = {
    ...form,
    supplier_id: supplierId,
    address_line1: form.address_line1.trim(),
    address_line2: form.address_line2.trim(),
    city: form.city.trim(),
    state: form.state.trim(),
    postal_code: form.postal_code.trim(),
    country: form.country.trim(),
  };
  return (
    <RelationSheet
      title={stored ? 'Edit Address' : 'Add Address'}
      problem={REQUIRED.find(([name]) => !input[name])?.[1] ?? null}
      entry={entry}
      what={`the address “${input.address_line1}”`}
      input={input}
      create={(id) => createSupplierAddress(input, id)}
      stored={stored}
      update={updateSupplierAddress}
      failure="Failed to save address"
      onClose={close}
    >
      <KindField
        label="Address Type"
        kinds={ADDRESS_TYPES}
        kind={addressTypeOf(form.address_type)}
        onChange={(address_type) => set({ address_type })}
      />
      <TextField
        label="Address Line 1"
        required
        placeholder="Building, Street, Area"
        {...text('address_line1')}
      />
      <TextField label="Address Line 2" placeholder="Landmark, Floor (optional)" {...text('address_line2')} />
      <View style={cardStyles.pair}>
        <TextField
          label="City"
          required
          placeholder="City"
          containerStyle={cardStyles.fill}
          {...text('city')}
        />
        <TextField
          label="State"
          required
          placeholder="State"
          containerStyle={cardStyles.fill}
          {...text('state')}
        />
      </View>
      <View style={cardStyles.pair}>
        <TextField
          label="Postal Code"
          placeholder="PIN Code"
          inputMode="numeric"
          containerStyle={cardStyles.fill}
          {...text('postal_code')}
        />
        <TextField
          label="Country"
          placeholder="Country"
          containerStyle={cardStyles.fill}
          {...text('country')}
        />
      </View>
      <CheckBox
        label={`Set as default ${form.address_type} address`}
        checked={form.is_default}
        onChange={(is_default) => set({ is_default })}
      />
    </RelationSheet>
  );
}
