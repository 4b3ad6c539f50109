import { useRef, useState } from 'react';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import type { HsnCodeRecord } from '@/inventory/lookups/hsnCodes';
import { skuFromBarcode, skuWithoutBarcode } from '../sku/skuRules';
import { useSkuProposal } from '../sku/useSkuProposal';
import type { Lists } from '../useLists';
import type { Draft } from './draft';
import { withEdit } from './fieldRules';
import { type CategoryDefaults, type FormField, type ProductFormData, taxOf } from './formData';

interface Category extends CategoryDefaults {
  id: string;
  name: string;
  parent_id: string | null;
  parent_name: string | null;
}

export type ProductForm = ReturnType<typeof useProductForm>;

/** The form of one product, and every way in which it is changed. */
export function useProductForm(draft: Draft, lists: Lists) {
  const [formData, setFormData] = useState(draft.start);
  const [selectedHsn, setSelectedHsn] = useState<HsnCodeRecord | null>(null);
  // React shows a change only after the tap. Choosing a category makes several, and each must see the one before.
  const latest = useRef(formData);
  const typing = useRef<{ field?: FormField; start: ProductFormData }>({ start: formData });

  function show(form: ProductFormData) {
    latest.current = form;
    setFormData(form);
  }

  /** Changes fields without the field rules: no price or SKU follows. */
  const set = (changes: Partial<ProductFormData>) => show({ ...latest.current, ...changes });

  const sku = useSkuProposal(draft, latest, lists.suppliers.data, (made) => set({ sku: made }));

  function updateField(field: FormField, value: string) {
    if (field === 'barcode') set({ sku: skuWithoutBarcode(draft, latest.current) });
    if (typing.current.field !== field) typing.current = { field, start: latest.current };
    show(withEdit(typing.current.start, latest.current, field, value, lists.lookups.data?.price_tiers));
    if (field === 'hsn_code') setSelectedHsn(null);
    sku.consider(field);
  }

  /** Null clears the category and leaves the tax as it is. */
  function handleCategorySelect(chosen: Category | null) {
    const isSubcategory = !!chosen?.parent_id;
    updateField('category', (isSubcategory ? chosen.parent_name : chosen?.name) ?? '');
    updateField('subcategory', isSubcategory ? chosen.name : '');
    // Set last, since changing the texts clears the ids.
    set({ category_id: chosen?.id ?? '', parent_category_id: chosen?.parent_id ?? '' });
    const { hsn_code, tax_rate } = taxOf(chosen ?? undefined);
    if (hsn_code) updateField('hsn_code', hsn_code);
    if (tax_rate) updateField('tax_rate', tax_rate);
  }

  function handleHSNSelect(row: HsnCodeRecord) {
    // The catalogue's rates are India's.
    const gst_rate = getTenantCurrency() === 'INR' ? row.gst_rate : null;
    setSelectedHsn({ ...row, gst_rate });
    set(taxOf({ default_hsn_code: row.code, default_gst_rate: gst_rate }));
  }

  const takeBarcode = (barcode: string) =>
    set({ barcode, sku: skuFromBarcode(draft, latest.current, barcode) });

  return { formData, selectedHsn, sku, set, updateField, handleCategorySelect, handleHSNSelect, takeBarcode };
}
