import type { ProductPriceTierRecord } from '@/inventory/lookups/lookupRecords';
import { plainAmount } from '@/ui/amounts/money';
import { readTypedNumber, typedOrZero } from '@/ui/fields/typedNumber';
import { marginAfterDiscount, markupOn, percentText, raised } from './figures';
import { EMPTY_FORM, type FormField, type ProductFormData } from './formData';

type Tier = Pick<ProductPriceTierRecord, 'id' | 'min_price' | 'max_price'>;
type Rule = (form: ProductFormData) => Partial<ProductFormData>;

function marginAt(form: ProductFormData, selling: number) {
  const margin = marginAfterDiscount(
    typedOrZero(form.cost_price),
    selling,
    typedOrZero(form.max_discount_percent),
  );
  return margin === null ? {} : { target_margin_after_discount: percentText(margin) };
}

const markupAt = (form: ProductFormData, selling: number) => ({
  margin_percent: percentText(markupOn(typedOrZero(form.cost_price), selling)),
});

const mrpAt = (form: ProductFormData, selling: number) => ({
  mrp: plainAmount(raised(selling, readTypedNumber(form.mrp_markup) ?? Number(EMPTY_FORM.mrp_markup))),
});

const pricedAt = (form: ProductFormData, selling: number) => ({
  selling_price: plainAmount(selling),
  is_price_derived: true,
  ...mrpAt(form, selling),
});

const fromMarkup: Rule = (form) => {
  const cost = typedOrZero(form.cost_price);
  const isEmpty = form.margin_percent.trim() === '';
  const given = form.is_price_derived ? 0 : typedOrZero(form.selling_price);
  // The markup stays empty: it may be what was just emptied.
  if (isEmpty && given > 0) return marginAt(form, given);
  const markup = isEmpty ? 0 : readTypedNumber(form.margin_percent);
  if (cost <= 0 || markup === null || markup < 0) return {};
  const selling = raised(cost, markup);
  return { ...pricedAt(form, selling), ...marginAt(form, selling) };
};

/** A text that was typed over no longer says what the ids do. */
const withoutCategoryIds: Rule = () => ({ category_id: '', parent_category_id: '' });

/** What follows from an edit of each field. */
const RULES: Partial<Record<FormField, Rule>> = {
  category: withoutCategoryIds,
  subcategory: withoutCategoryIds,
  cost_price: fromMarkup,
  margin_percent: fromMarkup,
  max_discount_percent: (form) => marginAt(form, typedOrZero(form.selling_price)),
  target_margin_after_discount: (form) => {
    const cost = typedOrZero(form.cost_price);
    const margin = typedOrZero(form.target_margin_after_discount);
    const discount = typedOrZero(form.max_discount_percent);
    if (cost <= 0 || margin <= 0 || margin >= 100 || discount >= 100) return {};
    const selling = cost / (1 - margin / 100) / (1 - discount / 100);
    return { ...pricedAt(form, selling), ...markupAt(form, selling) };
  },
  selling_price: (form) => {
    const selling = typedOrZero(form.selling_price);
    const isPriced = selling > 0 && typedOrZero(form.cost_price) > 0;
    return {
      is_price_derived: false,
      ...(isPriced && { ...markupAt(form, selling), ...marginAt(form, selling), ...mrpAt(form, selling) }),
    };
  },
  mrp_markup: (form) => {
    const selling = typedOrZero(form.selling_price);
    return selling > 0 ? mrpAt(form, selling) : {};
  },
  mrp: (form) => {
    const selling = typedOrZero(form.selling_price);
    const mrp = typedOrZero(form.mrp);
    return selling > 0 && mrp > 0 ? { mrp_markup: percentText(markupOn(selling, mrp)) } : {};
  },
};

const tierOf = (mrp: number, tiers: readonly Tier[]) =>
  tiers.find(({ min_price, max_price }) => mrp > 0 && mrp >= min_price && mrp <= (max_price || Infinity));

/** The form after one edit, with the prices and the price tier that follow from it. */
export function withEdit(
  old: ProductFormData,
  field: FormField,
  value: string,
  tiers: readonly Tier[] = [],
): ProductFormData {
  const edited = { ...old, [field]: value };
  const form = { ...edited, ...RULES[field]?.(edited) };
  return { ...form, price_tier_id: tierOf(typedOrZero(form.mrp), tiers)?.id ?? form.price_tier_id };
}
