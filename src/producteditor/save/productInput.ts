import { pickDefined } from '@/app/backend/columns';
import { editsOf } from '@/app/backend/commit/edits';
import type { ProductInput } from '@/inventory/records';
import { readTypedNumber, typedAmount, typedOrZero } from '@/ui/fields/typedNumber';
import { EMPTY_FORM, OPTIONAL_COLUMNS, type ProductFormData } from '../form/formData';
import { errorIn, NUMBER_FIELDS, type NumberFieldName } from '../form/numberFields';

/** Why the form can't be saved, or null. A price below cost or above the MRP is only warned of. */
export function objectionTo(form: ProductFormData): string | null {
  if (!form.name.trim()) return 'Product name is required';
  if (typedAmount(form.selling_price) <= 0) return 'Selling price must be greater than 0';
  for (const field of Object.keys(NUMBER_FIELDS) as NumberFieldName[]) {
    const error = errorIn(form, field);
    if (error) return `${NUMBER_FIELDS[field].label.replace(' *', '')}: ${error}`;
  }
  return null;
}

export function inputOf(form: ProductFormData): ProductInput {
  const selling = typedAmount(form.selling_price);
  const threshold = readTypedNumber(form.low_stock_threshold) ?? Number(EMPTY_FORM.low_stock_threshold);
  return {
    name: form.name.trim(),
    ...(form.sku.trim() && { sku: form.sku.trim() }),
    ...Object.fromEntries(OPTIONAL_COLUMNS.map((column) => [column, form[column].trim() || null])),
    // Screws may cost 0.125 each. Only what a customer pays is rounded to coins.
    cost_price: typedOrZero(form.cost_price),
    selling_price: selling,
    mrp: typedAmount(form.mrp) || selling,
    max_discount_percent: typedOrZero(form.max_discount_percent),
    tax_rate: typedOrZero(form.tax_rate),
    low_stock_threshold: Math.trunc(threshold),
    track_inventory: form.track_inventory,
    is_customizable: form.is_customizable,
    status: form.status,
  };
}

/** Finds what the user has edited of a stored product. Default values that the form shows for empty columns don't count. */
export function productEdits(start: ProductFormData) {
  // `inputOf` replaces an empty MRP by the selling price. That is no edit, but typing the same price is one. Codes and prices are compared
  // as typed: a blank beside a code hides it from the scanner, and removing it is an edit, as is rounding a price.
  const typed = (form: ProductFormData) => ({
    ...inputOf(form),
    barcode: form.barcode,
    sku: form.sku,
    selling_price: typedOrZero(form.selling_price),
    mrp: typedOrZero(form.mrp),
  });
  const editsIn = editsOf(typed(start), ['category', 'subcategory', 'category_id']);
  return (form: ProductFormData): Partial<ProductInput> =>
    pickDefined(inputOf(form), Object.keys(editsIn(typed(form))) as (keyof ProductInput)[]);
}

/** The name of the photo's file, which becomes part of its address. */
export const photoName = ({ sku, name }: ProductInput) =>
  (sku || name.replace(/\s+/g, '-').slice(0, 20)).replace(/[^\w.-]+/g, '-');
