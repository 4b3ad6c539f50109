import { generateBaseSKU } from '@/inventory/catalogue/skuCodes';
import { getNextFullSku } from '@/inventory/catalogue/skus';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import type { Draft } from '../form/draft';
import type { ProductFormData } from '../form/formData';

/** Patterns of SKUs from older numberings. A proposed SKU may replace these, but not one that `makeSku` has made. */
const AUTOMATIC = [/^[A-Z0-9]+-[A-Z0-9]+-[A-Z0-9]+-\d{6}-\d+-[A-Z]{2}\d{2,3}$/i, /^[A-Z]{2}\d{2,3}$/];

/** Whether the field still has the SKU that is stored. It may be printed on labels, so no proposal replaces it. */
export const isStoredSku = (draft: Draft, { sku }: ProductFormData) =>
  !!draft.stored && !!sku.trim() && sku.trim() === draft.start.sku.trim();

export const isReplaceableSku = (draft: Draft, form: ProductFormData) =>
  !isStoredSku(draft, form) &&
  (form.sku === '' || AUTOMATIC.some((pattern) => pattern.test(form.sku.trim())));

export const isNameLongEnough = ({ name }: ProductFormData) => name.trim().length >= 2;

const skuOfScan = (barcode: string) => `SKU-${barcode.slice(-6)}`;

/** The SKU without the barcode that the form holds: one that was made from it goes with it. */
export const skuWithoutBarcode = (draft: Draft, form: ProductFormData) =>
  form.sku === skuOfScan(form.barcode) && !isStoredSku(draft, form) ? '' : form.sku;

/** The SKU after a barcode was scanned: where there is none, "SKU-" and the barcode's last digits. */
export const skuFromBarcode = (draft: Draft, form: ProductFormData, barcode: string) =>
  isStoredSku(draft, form) ? form.sku : skuWithoutBarcode(draft, form) || skuOfScan(barcode);

/** Makes a SKU from the product's supplier, category and name that no other product has. */
export function makeSku(draft: Draft, form: ProductFormData, suppliers: readonly SupplierName[] = []) {
  const supplier = suppliers.find(({ id }) => id === form.supplier_id);
  const base = generateBaseSKU(supplier?.name, form.category, form.subcategory);
  return getNextFullSku(base, form.name.trim(), draft.id.current);
}
