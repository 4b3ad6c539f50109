import type { ProductPriceTierRecord } from '@/inventory/lookups/lookupRecords';
import { plainAmount } from '@/ui/amounts/money';
import { markupOn, percentText } from '@/ui/amounts/percent';
import { readTypedNumber, typedOrZero } from '@/ui/fields/typedNumber';
import { marginAfterDiscount, raised } from './figures';
import { EMPTY_FORM, type FormField, type ProductFormData } from './formData';

type Tier = Pick<ProductPriceTierRecord, 'id' | 'min_price' | 'max_price'>;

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

function atMarkup(form: ProductFormData, markup: number | null) {
  const cost = typedOrZero(form.cost_price);
  if (cost <= 0 || markup === null || markup < 0) return {};
  const selling = raised(cost, markup);
  return { selling_price: plainAmount(selling), ...marginAt(form, selling), ...mrpAt(form, selling) };
}

/** For each price field, the other fields that change when it is typed in. The rules run in this order, whatever was typed first. */
const PRICE_RULES = {
  cost_price: (form) => {
    const selling = typedOrZero(form.selling_price);
    const markup = readTypedNumber(form.margin_percent);
    const hasMarkup = markup !== null && markup >= 0;
    // Without a markup the typed or stored selling price stays, as for a product that had no cost yet or was sold below it.
    if (hasMarkup || selling <= 0) return atMarkup(form, markup ?? 0);
    return typedOrZero(form.cost_price) > 0 ? { ...markupAt(form, selling), ...marginAt(form, selling) } : {};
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
  selling_price: (form) => {
    const selling = typedOrZero(form.selling_price);
    if (selling <= 0 || typedOrZero(form.cost_price) <= 0) return {};
    return { ...markupAt(form, selling), ...marginAt(form, selling), ...mrpAt(form, selling) };
  },
  mrp: (form) => {
    const selling = typedOrZero(form.selling_price);
    const mrp = typedOrZero(form.mrp);
    return selling > 0 && mrp > 0 ? { mrp_markup: percentText(markupOn(selling, mrp)) } : {};
  },
} satisfies Partial<Record<FormField, (form: ProductFormData) => Partial<ProductFormData>>>;

type PriceField = keyof typeof PRICE_RULES;
const PRICE_FIELDS = Object.keys(PRICE_RULES) as PriceField[];
const isPrice = (field: FormField): field is PriceField => field in PRICE_RULES;

/** Fields that set the same price in different ways. */
const ALTERNATIVES: PriceField[][] = [
  ['margin_percent', 'target_margin_after_discount', 'selling_price'],
  ['mrp_markup', 'mrp'],
];

/** Whether the field decides the price: of several fields that set it, the last one typed in does. Emptied fields don't count. */
function isDecisive(typed: ProductFormData['typed_prices'], field: PriceField, edited: PriceField) {
  const ways = ALTERNATIVES.find((fields) => fields.includes(field));
  if (!ways) return true;
  const said = (Object.keys(typed) as PriceField[]).filter(
    (name) => ways.includes(name) && typed[name]?.trim(),
  );
  return field === (said.at(-1) ?? edited);
}

/**
 * Works out all prices again, from the form as it was opened and everything that was typed since. That way a half-typed number leaves no
 * trace, and no typed value is overwritten by another field's rule.
 */
function repriced(start: ProductFormData, old: ProductFormData, field: PriceField, value: string) {
  const { [field]: _, ...earlier } = old.typed_prices;
  const typed_prices: ProductFormData['typed_prices'] = { ...earlier, [field]: value };
  let form = { ...old, typed_prices };
  for (const name of PRICE_FIELDS) form[name] = start[name];
  for (const name of PRICE_FIELDS) {
    const text = typed_prices[name];
    if (text === undefined || !isDecisive(typed_prices, name, field)) continue;
    const edited = { ...form, [name]: text };
    form = { ...edited, ...PRICE_RULES[name](edited) };
  }
  return { ...form, [field]: value };
}

const tierOf = (mrp: number, tiers: readonly Tier[]) =>
  tiers.find(({ min_price, max_price }) => mrp > 0 && mrp >= min_price && mrp <= (max_price || Infinity));

/** The form after one edit, with the prices and the price tier that follow from it. `start` is the form as it opened. */
export function withEdit(
  start: ProductFormData,
  old: ProductFormData,
  field: FormField,
  value: string,
  tiers: readonly Tier[] = [],
): ProductFormData {
  const form = isPrice(field) ? repriced(start, old, field, value) : { ...old, [field]: value };
  // The ids belong to the category that was chosen before, so they are cleared when its text is typed over.
  if (field === 'category' || field === 'subcategory')
    Object.assign(form, { category_id: '', parent_category_id: '' });
  return { ...form, price_tier_id: tierOf(typedOrZero(form.mrp), tiers)?.id ?? form.price_tier_id };
}
