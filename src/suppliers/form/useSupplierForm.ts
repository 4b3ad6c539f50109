/*
 * Holds the state of the supplier form for creating, editing and viewing, and saves it. A draft
 * exists while values can be typed; without one they come straight from the stored supplier. Edits
 * go into the draft, and an edit of the address also starts a look-up that later writes into the
 * same draft. Saving validates the values and stops the look-up, then updates the stored supplier
 * or creates a new one. A finished update drops the draft, which brings the form back to viewing.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useTenant } from '@/app/useTenant';
import type { SupplierInput, SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { updateSupplier } from '@/inventory/suppliers/suppliers';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import { SUPPLIER_LIST } from '../list/supplierActions';
import { createWithFreeCode } from './createWithFreeCode';
import {
  edited,
  formOf,
  type Home,
  inputOf,
  type SupplierFormValues,
  supplierEdits,
  type TextName,
  validateForm,
} from './supplierForm';
import { useAddressLookup } from './useAddressLookup';

export interface SupplierFormOptions {
  /** Missing for a new supplier. */
  stored?: SupplierRecord;
  startsEditing?: boolean;
  onUpdated?: (supplier: SupplierRecord) => void;
}

/** The form while it is edited, with the supplier as it was when editing began. Only the differences are saved. */
function draftOf(stored: SupplierRecord | undefined, home: Home) {
  const form = formOf(stored, home);
  const inputIn = (now: SupplierFormValues) => inputOf(now, stored, home);
  return { stored, form, inputIn, editsIn: supplierEdits(inputIn(form), stored) };
}

export type SupplierForm = ReturnType<typeof useSupplierForm>;

export function useSupplierForm({ stored, startsEditing, onUpdated }: SupplierFormOptions) {
  const home = useTenant();
  const leave = useLeaveScreen();
  const { record, saving: creating } = useNewRecord();
  // The typed values are kept apart from the supplier that was read, so a reload can't change them. Null while the supplier is
  // only viewed.
  const [draft, setDraft] = useState(() => (!stored || startsEditing ? draftOf(stored, home) : null));
  // Without a draft the update is skipped, so a late call can't reopen a form that is only being
  // viewed.
  const change = (update: (form: SupplierFormValues) => SupplierFormValues) =>
    setDraft((latest) => latest && { ...latest, form: update(latest.form) });
  const lookup = useAddressLookup(home.country, change);
  const values = draft?.form ?? formOf(stored, home);

  function edit(field: TextName, value: string) {
    change((form) => edited(form, field, value, !stored));
    // The change made above doesn't show in values until the next render, so the edit is worked
    // out once more for the look-up.
    if (field === 'address') lookup.lookUp(edited(values, field, value, !stored));
  }

  const [update, updating] = useSingleRun(async (opened: SupplierRecord, edits: Partial<SupplierInput>) => {
    // With no edits nothing is sent and updated stays the same object as opened, which is how
    // onUpdated is skipped below. A null from replaceIfAgreed leaves the draft open with
    // everything typed.
    let updated: SupplierRecord | null = opened;
    try {
      if (Object.keys(edits).length)
        updated = await replaceIfAgreed(opened, (known) => updateSupplier(opened.id, edits, known));
    } catch (error) {
      console.error('Failed to save supplier:', error);
      // Returning here keeps the draft, so the user can try again without typing anything twice.
      return tellFailure(error, 'Error', messageOf(error, 'Failed to save supplier'));
    }
    if (!updated) return;
    if (updated !== opened) onUpdated?.(updated);
    setDraft(null);
    showAlert('Success', 'Supplier updated successfully');
    void readAgain(SUPPLIER_LIST);
  });

  async function handleSave() {
    const problem = validateForm(values);
    if (problem) return showAlert('Validation Error', problem);
    if (!draft) return;
    lookup.cancel();
    const input = draft.inputIn(values);
    // Uses the supplier held in the draft, not the stored prop: a reload may have replaced the
    // prop, while the edits are differences from the supplier as it was when editing began.
    if (draft.stored) return update(draft.stored, draft.editsIn(input));
    await record({
      what: `the supplier “${input.name}”`,
      write: (id) => createWithFreeCode(input, id, (code) => change((form) => ({ ...form, code }))),
      saved: () => showAlert('Success', 'Supplier created successfully', [{ text: 'OK', onPress: leave }]),
      refusal: (error) => ['Error', messageOf(error, 'Failed to save supplier')],
    });
    // Read again after a failure too, since the supplier may have been stored although no answer came.
    void readAgain(SUPPLIER_LIST);
  }

  function handleCancel() {
    lookup.cancel();
    if (stored) setDraft(null);
    else leave();
  }

  const saving = creating || updating;
  // A new supplier has a draft too, so stored is tested first; the draft only tells editing from
  // viewing.
  const mode: 'create' | 'edit' | 'view' = stored ? (draft ? 'edit' : 'view') : 'create';
  return {
    mode,
    values,
    saving,
    /** True while saving too, since anything typed then would be lost. */
    locked: !draft || saving,
    geocoding: lookup.geocoding,
    edit,
    handleEdit: () => setDraft(draftOf(stored, home)),
    handleSave,
    handleCancel,
  };
}
