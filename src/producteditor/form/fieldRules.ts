import type { ProductPriceTierRecord } from '@/inventory/lookups/lookupRecords';
import { plainAmount } from '@/ui/amounts/money';
import { markupOn, percentText } from '@/ui/amounts/percent';
import { readTypedNumber, typedOrZero } from '@/ui/fields/typedNumber';
import { marginAfterDiscount, raised } from './figures';
import { EMPTY_FORM, type FormField, type ProductFormData } from './formData';

type Tier = Pick<ProductPriceTierRecord, 'id' | 'min_price' | 'max_price'>;

function marginAt(form: ProductFormData, selling: number) {
  const [cost, discount] = [typedOrZero(form.cost_price), typedOrZero(form.max_discount_percent)];
  const margin = marginAfterDiscount(cost, selling, discount);
  return margin === null ? {} : { target_margin_after_discount: percentText(margin) };
}

const markupAt = (form: ProductFormData, selling: number) => ({
  margin_percent: percentText(markupOn(typedOrZero(form.cost_price), selling)),
});

const mrpAt = (form: ProductFormData, selling: number) => ({
  mrp: plainAmount(raised(selling, readTypedNumber(form.mrp_markup) ?? Number(EMPTY_FORM.mrp_markup))),
});

/** Whether the MRP is the one at its markup. Worked out again from the rounded markup it would differ by some cents. */
const mrpFitsMarkup = ({ selling_price, mrp, mrp_markup }: ProductFormData) =>
  percentText(markupOn(typedOrZero(selling_price), typedOrZero(mrp))) === mrp_markup;

function atMarkup(form: ProductFormData, markup: number | null) {
  const cost = typedOrZero(form.cost_price);
  if (cost <= 0 || markup === null || markup < 0) return {};
  const selling = raised(cost, markup);
  return { selling_price: plainAmount(selling), ...marginAt(form, selling), ...mrpAt(form, selling) };
}

function atSelling(form: ProductFormData) {
  const selling = typedOrZero(form.selling_price);
  if (selling <= 0 || typedOrZero(form.cost_price) <= 0) return {};
  return { ...markupAt(form, selling), ...marginAt(form, selling), ...mrpAt(form, selling) };
}

type Rule = (form: ProductFormData, start: ProductFormData) => Partial<ProductFormData>;

/** For each price field, the other fields that change when it is typed in. */
const PRICE_RULES: Partial<Record<FormField, Rule>> = {
  cost_price: (form, start) => {
    // A selling price that was there before any cost and markup stays, and the markup follows.
    const isPriced = typedOrZero(start.cost_price) <= 0 && typedOrZero(form.selling_price) > 0;
    return isPriced && !form.margin_percent.trim()
      ? { ...atSelling(form), ...(mrpFitsMarkup(form) && { mrp: form.mrp }) }
      : atMarkup(form, typedOrZero(form.margin_percent));
  },
  max_discount_percent: (form) => marginAt(form, typedOrZero(form.selling_price)),
  mrp_markup: (form) => {
    const selling = typedOrZero(form.selling_price);
    return selling > 0 ? mrpAt(form, selling) : {};
  },
  margin_percent: (form) => atMarkup(form, readTypedNumber(form.margin_percent)),
  target_margin_after_discount: (form) => {
    const cost = typedOrZero(form.cost_price);
    const margin = typedOrZero(form.target_margin_after_discount);
    const discount = typedOrZero(form.max_discount_percent);
    if (cost <= 0 || margin <= 0 || margin >= 100 || discount >= 100) return {};
    const selling = cost / (1 - margin / 100) / (1 - discount / 100);
    return { selling_price: plainAmount(selling), ...markupAt(form, selling), ...mrpAt(form, selling) };
  },
  selling_price: atSelling,
  mrp: (form) => {
    const selling = typedOrZero(form.selling_price);
    const mrp = typedOrZero(form.mrp);
    return selling > 0 && mrp > 0 ? { mrp_markup: percentText(markupOn(selling, mrp)) } : {};
  },
};

const tierOf = (mrp: number, tiers: readonly Tier[]) =>
  tiers.find(({ min_price, max_price }) => mrp > 0 && mrp >= min_price && mrp <= (max_price || Infinity));

/**
 * The form after one edit, with the prices and the price tier that follow from it. Prices are worked out from `start`, the form as it was
 * when typing in this field began, so that a half-typed number leaves no trace, and neither does one that is taken back.
 */
export function withEdit(
  start: ProductFormData,
  latest: ProductFormData,
  field: FormField,
  value: string,
  tiers: readonly Tier[] = [],
): ProductFormData {
  const prices = Object.keys(PRICE_RULES).map((name) => [name, start[name as FormField]]);
  const form: ProductFormData = { ...latest, ...Object.fromEntries(prices), [field]: value };
  if (value !== start[field]) Object.assign(form, PRICE_RULES[field]?.(form, start));
  // The ids belong to the category that was chosen before, so they are cleared when its text is typed over.
  if (field === 'category' || field === 'subcategory')
    Object.assign(form, { category_id: '', parent_category_id: '' });
  return { ...form, price_tier_id: tierOf(typedOrZero(form.mrp), tiers)?.id ?? form.price_tier_id };
}
