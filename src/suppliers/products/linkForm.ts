/*
 * Turns a stored link into form texts and these back into terms, checks the form and searches the
 * catalogue. termsOf never refuses: an unreadable cost becomes 0, for example. Its result is
 * therefore fit to save only after linkProblem has returned null.
 */
import { LARGEST_AMOUNT, readTypedNumber, typedOrZero } from '@/ui/fields/typedNumber';
import { occursIn } from '@/ui/words';
import { countOf, daysOf, isCount, textOf } from '../typedTerms';
import type { LinkedProduct, SupplierProductLinkRecord } from './productLinks';

/**
 * Partial, so that a form can be made from a few columns; the tests give just a product and a
 * cost.
 */
type Stored = Partial<SupplierProductLinkRecord> | null;

type LinkForm = ReturnType<typeof linkFormOf>;

/** A link keeps the currency that its cost was agreed in; a new one has the company's. */
export const linkFormOf = (stored: Stored, homeCurrency: string) => ({
  product_id: stored?.product_id ?? '',
  currency: stored?.currency || homeCurrency,
  cost_price: textOf(stored?.cost_price),
  moq: textOf(stored?.moq, '1'),
  lead_time_days: textOf(stored?.lead_time_days, '7'),
  discount_percentage: textOf(stored?.discount_percentage, '0'),
  warranty_months: textOf(stored?.warranty_months),
  vendor_sku: stored?.vendor_sku ?? '',
  is_preferred: stored?.is_preferred ?? false,
});

/**
 * Returns the first problem only, from the product down to the warranty.
 */
export function linkProblem(form: LinkForm): string | null {
  // Null will do for the stored link, as only the lead time depends on it and that is checked as
  // text.
  const { cost_price, discount_percentage } = termsOf(form, null);
  if (!form.product_id) return 'Please select a product';
  // “.” and “0.00” both end here, as a cost of 0.
  if (cost_price <= 0 || cost_price > LARGEST_AMOUNT) return 'Please enter a valid cost price';
  if (!isCount(form.moq)) return 'Please enter a valid MOQ';
  if (!isCount(form.lead_time_days)) return 'Please enter the lead time as a number of days';
  // The text is checked too, because termsOf can't tell “5%” from a harmless number; “101” is
  // readable and fails on the limit.
  if (!isCount(form.discount_percentage) || discount_percentage > 100)
    return 'Please enter a discount between 0 and 100';
  if (!isCount(form.warranty_months)) return 'Please enter the warranty as a number of months';
  return null;
}

/**
 * A minimum quantity of 0 becomes 1, and an emptied warranty becomes null, which clears the
 * column.
 */
export const termsOf = (form: LinkForm, stored: Stored) => ({
  ...form,
  cost_price: typedOrZero(form.cost_price),
  moq: countOf(form.moq) || 1,
  lead_time_days: daysOf(form.lead_time_days, 7, stored?.lead_time_days),
  discount_percentage: readTypedNumber(form.discount_percentage) ?? 0,
  warranty_months: countOf(form.warranty_months),
});

/** The first ten matches that the supplier doesn't have yet. */
export function findProducts(catalogue: readonly LinkedProduct[], text: string, linked: ReadonlySet<string>) {
  const wanted = text.toLowerCase();
  // Linked products go before the cut to ten; the other way round, ten linked matches would leave
  // an empty list.
  return catalogue.filter(({ id, name, sku }) => !linked.has(id) && occursIn(wanted, name, sku)).slice(0, 10);
}
