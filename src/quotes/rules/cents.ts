import { roundToCents } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import type { QuoteHeaderTotals, QuoteRecord } from '../quoteRecords';
import { lineDiscount, lineGross, linesOfQuote } from './lineArithmetic';

// Rounds a quote's amounts to cents as the customer sees them. The conversion to an order rounds in the same way, so both show the same
// amounts.

/** A smaller difference between two sums is a rounding error. */
const ROUNDING = 0.015;

const charged = ({ original_price, tax_amount, freight_charges }: QuoteHeaderTotals) =>
  roundToCents(original_price) + roundToCents(tax_amount) + roundToCents(freight_charges);

/** The discount in cents: adjusted by a cent where the sum would otherwise miss the total, and raised by what the office has rounded off. */
export function shownDiscount(quote: QuoteHeaderTotals): number {
  const rest = roundToCents(charged(quote) - roundToCents(quote.grand_total));
  const missing = rest - quote.discount_amount;
  const isRounding = quote.discount_amount && Math.abs(missing) < ROUNDING;
  const isRoundedOff = quote.grand_total > 0 && missing >= ROUNDING;
  return isRounding || isRoundedOff ? rest : roundToCents(quote.discount_amount);
}

/** The stored total, or the sum of the shown amounts where none is stored or only a rounding error lies between them. */
export function shownTotal(quote: QuoteHeaderTotals): number {
  const total = roundToCents(charged(quote) - shownDiscount(quote));
  const differs = Math.abs(total - quote.grand_total) >= ROUNDING;
  return quote.grand_total && differs ? roundToCents(quote.grand_total) : total;
}

const sum = (amounts: number[]) => sumBy(amounts, Number);

/**
 * Rounds the lines' amounts (`own`) to cents so that they add up to exactly the quote's `total`. When the quote has more than its
 * lines, such as a tax that only its own rate brings, the rest is shared out in proportion to `room`.
 */
function shareOut(total: number, own: number[], room: number[]): number[] {
  const missing = total - sum(own);
  const weights = missing > 0 ? room : own;
  const whole = sum(weights);
  const shared = whole > 0 && (Math.abs(missing) >= ROUNDING || sum(own) === 0);
  const exact = own.map((amount, index) => amount + (shared ? (missing * (weights[index] ?? 0)) / whole : 0));
  let soFar = 0;
  let given = 0;
  return exact.map((amount, index) => {
    soFar += amount;
    const isLast = amount > 0 && !exact.slice(index + 1).some((later) => later > 0);
    const share =
      amount > 0 ? roundToCents((isLast ? total : Math.min(roundToCents(soFar), total)) - given) : 0;
    given += share;
    return share;
  });
}

/** The amount of each line after discount and tax, in cents. Together with the freight they add up to the quote's total. */
export function shownLineTotals(quote: QuoteRecord): number[] {
  const lines = linesOfQuote(quote);
  const less = (amounts: number[], parts: number[]) =>
    amounts.map((amount, index) => amount - (parts[index] ?? 0));
  const prices = lines.map(lineGross);
  const discounts = lines.map(lineDiscount);
  const gross = shareOut(roundToCents(quote.original_price), prices, prices);
  const taxable = less(gross, shareOut(shownDiscount(quote), discounts, less(prices, discounts)));
  const taxes = shareOut(
    roundToCents(quote.tax_amount),
    lines.map((line) => line.tax_amount ?? 0),
    taxable,
  );
  return taxable.map((amount, index) => roundToCents(amount + (taxes[index] ?? 0)));
}
