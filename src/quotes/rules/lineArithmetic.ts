import { roundToCents } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import type { QuoteHeaderOptions, QuoteHeaderTotals, QuoteLine, QuoteRecord } from '../quoteRecords';

/** The lines of a stored quote; what is no list counts as none. */
export const linesOfQuote = ({ items }: Pick<QuoteRecord, 'items'>): QuoteLine[] =>
  Array.isArray(items) ? items : [];

export const lineGross = (line: QuoteLine) => line.unit_price * line.quantity;

/** The discount for the whole line, at least 0 and at most its price. A percentage takes precedence over an amount per unit. */
export function lineDiscount(line: QuoteLine): number {
  const gross = lineGross(line);
  const raw = line.discount_percentage
    ? (gross * line.discount_percentage) / 100
    : (line.discount_amount ?? 0) * line.quantity;
  return Math.min(Math.max(raw, 0), gross);
}

export const lineTaxable = (line: QuoteLine) => lineGross(line) - lineDiscount(line);

/** What the line costs: its total, or the discounted price where the line carries none. */
export const lineAmount = (line: QuoteLine) => line.total || lineTaxable(line);

export function recalcItem(line: QuoteLine, defaultTaxRate = 0): QuoteLine {
  const taxable = lineTaxable(line);
  const tax = (taxable * (line.tax_percentage ?? defaultTaxRate)) / 100;
  return { ...line, tax_amount: tax, total: taxable + tax };
}

/** The totals that the quote form shows. */
export function quoteTotals(lines: readonly QuoteLine[]) {
  const subtotal = sumBy(lines, lineGross);
  const discount = sumBy(lines, lineDiscount);
  const tax = sumBy(lines, (line) => line.tax_amount ?? 0);
  return { subtotal, discount, tax, grand: subtotal - discount + tax };
}

/**
 * The totals that a quote is stored with, each in cents before they are added up, so that what is printed adds up too. A header
 * discount does not change the taxes that the lines carry.
 */
export function deriveQuoteHeaderTotals(
  lines: readonly QuoteLine[],
  options: QuoteHeaderOptions = {},
): QuoteHeaderTotals {
  const { subtotal, discount, tax: lineTax } = quoteTotals(lines);
  const original_price = roundToCents(subtotal);
  const discount_amount = roundToCents(options.discount_amount ?? discount);
  const taxable_amount = roundToCents(original_price - discount_amount);
  const tax_percentage = options.tax_percentage ?? 0;
  const tax_amount = roundToCents(lineTax > 0 ? lineTax : (taxable_amount * tax_percentage) / 100);
  const freight_charges = roundToCents(options.freight_charges ?? 0);
  return {
    original_price,
    discount_amount,
    taxable_amount,
    tax_percentage,
    tax_amount,
    freight_charges,
    grand_total: roundToCents(taxable_amount + tax_amount + freight_charges),
  };
}

/** The discount as a percentage of the line's gross. */
export function lineDiscountPercent(line: QuoteLine): number {
  const gross = lineGross(line);
  return gross > 0 ? (lineDiscount(line) / gross) * 100 : 0;
}
