/*
 * Defines the blank entry, the parsing of its two numbers and the check made before saving. The
 * numbers stay as typed text in the entry, so the fields and the final check apply the same rules
 * to them.
 */
import type { SupplierType } from '@/inventory/suppliers/supplierRecords';
import { checkTypedNumber } from '@/ui/fields/typedNumber';
import type { Kind } from '../pickers/pickerRows';

/**
 * Derived from the function below, so a field added there joins the type by itself.
 */
export type NewEntry = ReturnType<typeof newEntry>;

/** The fields of the sheet "Add New …", for a new material, supplier and so on. */
export const newEntry = (kind: Kind, name: string) => ({
  kind,
  name,
  description: '',
  costModifier: '1.0',
  isSubcategory: true,
  parentId: '',
  hsnCode: '',
  gstRate: '',
  contactPerson: '',
  phone: '',
  email: '',
  city: '',
  supplierType: 'external_vendor' as SupplierType,
});

export const costModifierOf = (entry: NewEntry) => checkTypedNumber(entry.costModifier);
export const gstRateOf = (entry: NewEntry) => checkTypedNumber(entry.gstRate, { max: 100 });

/** Why the entry can't be added, or null. */
export function objectionToEntry(entry: NewEntry): string | null {
  if (!entry.name.trim()) return 'Please enter a name';
  // Only a subcategory needs a parent; a top-level category passes with an empty `parentId`.
  if (entry.kind === 'category' && entry.isSubcategory && !entry.parentId) {
    return 'Please select a parent category for subcategory';
  }
  const modifierError = costModifierOf(entry).error;
  if (modifierError) return `Cost Modifier: ${modifierError}`;
  const rateError = gstRateOf(entry).error;
  return rateError && `GST Rate: ${rateError}`;
}
