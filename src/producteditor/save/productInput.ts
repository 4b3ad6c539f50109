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
    cost_price: typedAmount(form.cost_price),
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

export type Column = keyof ProductInput;

/** They say one thing, and must not come half from a colleague's edit. */
const CATEGORY: Column[] = ['category', 'subcategory', 'category_id'];

/**
 * The columns that an update writes. What was not edited is left out: it keeps its stored value, whatever default the form
 * showed for it and whatever a colleague has made of it since.
 */
export function editedColumns(start: ProductFormData, form: ProductFormData): Column[] {
  const before = inputOf(start);
  const input = inputOf(form);
  const edited = (Object.keys(input) as Column[]).filter((column) => input[column] !== before[column]);
  // A missing MRP compares as the selling price; typing that very price is an edit too.
  if (typedAmount(form.mrp) !== typedAmount(start.mrp)) edited.push('mrp');
  return edited.some((column) => CATEGORY.includes(column)) ? [...edited, ...CATEGORY] : edited;
}

/** Part of the photo's address. */
export const photoName = ({ sku, name }: ProductInput) =>
  (sku || name.replace(/\s+/g, '-').slice(0, 20)).replace(/[^\w.-]+/g, '-');
