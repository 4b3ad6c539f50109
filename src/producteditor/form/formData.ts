import type { ProductRecord } from '@/inventory/records';
import { markupOn, percentText } from '@/ui/amounts/percent';
import { marginAfterDiscount } from './figures';

const TEXTS = {
  name: '',
  sku: '',
  barcode: '',
  /** The top-level category's name, while `category_id` names the most specific one. */
  category: '',
  category_id: '',
  parent_category_id: '',
  subcategory: '',
  material_id: '',
  finish_id: '',
  style_id: '',
  size_id: '',
  price_tier_id: '',
  supplier_id: '',
  brand: '',
  description: '',
  cost_price: '',
  target_margin_after_discount: '',
  max_discount_percent: '7',
  /** The markup on cost. */
  margin_percent: '',
  selling_price: '',
  mrp_markup: '25',
  mrp: '',
  tax_rate: '5',
  hsn_code: '',
  low_stock_threshold: '10',
};

export type FormField = keyof typeof TEXTS;

/** What the editor's fields hold, as it was typed. Trimming and reading numbers is left to the save. */
export interface ProductFormData extends Record<FormField, string> {
  status: ProductRecord['status'];
  is_customizable: boolean;
  track_inventory: boolean;
}

export const EMPTY_FORM: ProductFormData = {
  ...TEXTS,
  status: 'active',
  is_customizable: false,
  track_inventory: true,
};

/** The optional texts and ids. */
export const OPTIONAL_COLUMNS = [
  'barcode',
  'category',
  'subcategory',
  'brand',
  'description',
  'hsn_code',
  'category_id',
  'material_id',
  'finish_id',
  'style_id',
  'size_id',
  'price_tier_id',
  'supplier_id',
] as const;

const USUAL_MARGIN = '30';

export function formOf(product: ProductRecord): ProductFormData {
  const cost = product.cost_price ?? 0;
  const selling = product.selling_price ?? 0;
  const mrp = product.mrp ?? 0;
  const discount = product.max_discount_percent;
  const margin = discount === null ? null : marginAfterDiscount(cost, selling, discount);
  return {
    ...EMPTY_FORM,
    ...Object.fromEntries(OPTIONAL_COLUMNS.map((column) => [column, product[column] ?? ''])),
    name: product.name ?? '',
    sku: product.sku ?? '',
    cost_price: String(cost),
    selling_price: String(selling),
    mrp: String(mrp),
    tax_rate: String(product.tax_rate ?? 0),
    max_discount_percent: String(discount ?? TEXTS.max_discount_percent),
    low_stock_threshold: String(product.low_stock_threshold ?? TEXTS.low_stock_threshold),
    margin_percent: cost && selling ? percentText(markupOn(cost, selling)) : '',
    mrp_markup: selling > 0 && mrp ? percentText(markupOn(selling, mrp)) : TEXTS.mrp_markup,
    target_margin_after_discount: margin === null ? USUAL_MARGIN : percentText(margin),
    status: product.status || 'active',
    is_customizable: product.is_customizable ?? false,
    track_inventory: product.track_inventory ?? true,
  };
}

export interface CategoryDefaults {
  default_hsn_code: string | null;
  default_gst_rate: number | null;
}

/** The tax fields that a category fills. Where it has no default the field stays as it is; 0% is a default too. */
export const taxOf = (category?: CategoryDefaults): Partial<Record<FormField, string>> => ({
  ...(category?.default_hsn_code && { hsn_code: category.default_hsn_code }),
  ...(category?.default_gst_rate != null && { tax_rate: String(category.default_gst_rate) }),
});

const SHARED_ON_A_SHELF = [
  'category',
  'category_id',
  'parent_category_id',
  'subcategory',
  'material_id',
  'finish_id',
  'style_id',
  'price_tier_id',
  'supplier_id',
  'brand',
] as const;

/** The form after "Add Another": category, supplier and so on stay, and the tax is that of the category. */
export const nextForm = (saved: ProductFormData, category?: CategoryDefaults): ProductFormData => ({
  ...EMPTY_FORM,
  ...Object.fromEntries(SHARED_ON_A_SHELF.map((field) => [field, saved[field]])),
  target_margin_after_discount: USUAL_MARGIN,
  ...taxOf(category),
});
