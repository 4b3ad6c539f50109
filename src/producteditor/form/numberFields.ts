import { checkTypedNumber, type NumberRange } from '@/ui/fields/typedNumber';
import type { ProductFormData } from './formData';

/** For percentages that are negative when something sells below its cost, or above its MRP. */
const SIGNED = { min: -Infinity, max: Infinity };

export const NUMBER_FIELDS = {
  cost_price: { label: 'Cost Price', placeholder: '0.00' },
  margin_percent: { label: 'Markup %', placeholder: '0', ...SIGNED },
  max_discount_percent: { label: 'Max Discount %', placeholder: '7' },
  target_margin_after_discount: { label: 'Margin After Disc %', placeholder: '0', ...SIGNED },
  selling_price: { label: 'Selling Price *', placeholder: '0.00' },
  mrp_markup: { label: 'MRP Markup %', placeholder: '25', ...SIGNED },
  mrp: { label: 'MRP', placeholder: '0.00' },
  tax_rate: { label: 'Tax Rate (%)', placeholder: '5' },
  low_stock_threshold: { label: 'Low Stock Alert', placeholder: '10', max: 2 ** 31 - 1 },
};

export type NumberFieldName = keyof typeof NUMBER_FIELDS;

export const errorIn = (form: ProductFormData, field: NumberFieldName) =>
  checkTypedNumber(form[field], NUMBER_FIELDS[field] as NumberRange).error;
