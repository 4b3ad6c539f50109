import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useTenant } from '@/app/useTenant';
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { updateSupplier } from '@/inventory/suppliers/suppliers';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { SUPPLIER_LIST } from '../list/supplierActions';
import { createWithFreeCode } from './createWithFreeCode';
import {
  edited,
  formOf,
  inputOf,
  type SupplierFormValues,
  type TextName,
  validateForm,
} from './supplierForm';
import { useAddressLookup } from './useAddressLookup';

export interface SupplierFormOptions {
  /** None for a new supplier. */
  stored?: SupplierRecord;
  startsEditing?: boolean;
  onUpdated?: (supplier: SupplierRecord) => void;
}

export type SupplierForm = ReturnType<typeof useSupplierForm>;

export function useSupplierForm({ stored, startsEditing, onUpdated }: SupplierFormOptions) {
  const home = useTenant();
  const leave = useLeaveScreen();
  const [newSupplierId] = useState(newId);
  // What is typed lives apart from what was read, so that no reload can touch it. Without a draft the supplier is viewed.
  const [draft, setDraft] = useState(() => (!stored || startsEditing ? formOf(stored, home) : null));
  const change = (update: (form: SupplierFormValues) => SupplierFormValues) =>
    setDraft((form) => form && update(form));
  const lookup = useAddressLookup(home.country, change);
  const values = draft ?? formOf(stored, home);

  function edit(field: TextName, value: string) {
    change((form) => edited(form, field, value, !stored));
    if (field === 'address') lookup.lookUp({ ...values, address: value });
  }

  const [handleSave, saving] = useSingleRun(async () => {
    const problem = validateForm(values);
    if (problem) return showAlert('Validation Error', problem);
    lookup.cancel();
    const input = inputOf(values, stored, home);
    try {
      if (stored) {
        const updated = await updateSupplier(stored.id, input);
        onUpdated?.(updated);
        setDraft(null);
        showAlert('Success', 'Supplier updated successfully');
      } else {
        await createWithFreeCode(input, newSupplierId, (code) => change((form) => ({ ...form, code })));
        showAlert('Success', 'Supplier created successfully', [{ text: 'OK', onPress: leave }]);
      }
      void readAgain(SUPPLIER_LIST);
    } catch (error) {
      console.error('Failed to save supplier:', error);
      showAlert('Error', messageOf(error, 'Failed to save supplier'));
    }
  });

  function handleCancel() {
    lookup.cancel();
    if (stored) setDraft(null);
    else leave();
  }

  const mode: 'create' | 'edit' | 'view' = stored ? (draft ? 'edit' : 'view') : 'create';
  return {
    mode,
    values,
    saving,
    /** Also while it is saved: what was typed then would be lost. */
    locked: !draft || saving,
    geocoding: lookup.geocoding,
    edit,
    handleEdit: () => setDraft(values),
    handleSave,
    handleCancel,
  };
}
