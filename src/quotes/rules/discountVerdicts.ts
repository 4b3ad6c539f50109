import type { QuoteLine, QuoteRecord } from '../quoteRecords';
import { lineAmount, lineDiscountPercent, linesOfQuote } from './lineArithmetic';

/** Percentages that differ by less than this are equal. Otherwise a rounding error could push a discount of exactly the limit above it. */
export const TOLERANCE = 1e-9;

/** The words for a discount that was above its limit. A backend may have others for a quote that needs no approval. */
const ABOVE_LIMIT = ['pending_approval', 'approved', 'rejected'];

export const waitsForApproval = ({ discount_approval_status, status }: QuoteRecord) =>
  discount_approval_status === 'pending_approval' && status !== 'cancelled';

/** The same article at the same price and discount, in whatever quantity. */
export const sameTerms = (one: QuoteLine, other: QuoteLine) =>
  (one.product_id || one.name) === (other.product_id || other.name) &&
  one.unit_price === other.unit_price &&
  Math.abs(lineDiscountPercent(one) - lineDiscountPercent(other)) <= TOLERANCE;

/**
 * The positions of the lines whose discounts need an approval; empty when the quote needs none. Quotes made outside this app don't mark
 * these lines. For them it is the lines that `isOver` finds, or if none, those with a discount, or if none, all lines.
 */
export function flaggedLines(
  quote: QuoteRecord,
  isOver: (line: QuoteLine) => boolean = () => false,
): number[] {
  if (!ABOVE_LIMIT.includes(quote.discount_approval_status ?? '')) return [];
  const where = (test: (line: QuoteLine) => boolean) =>
    linesOfQuote(quote).flatMap((line, index) => (test(line) ? [index] : []));
  const guesses = [
    where((line) => line.requires_approval ?? isOver(line)),
    where((line) => lineDiscountPercent(line) > 0),
  ];
  return guesses.find((found) => found.length > 0) ?? where(() => true);
}

/** The lines at these positions, as the approvers get to see them. */
export const linesToApprove = (lines: readonly QuoteLine[], positions: readonly number[]) =>
  lines.flatMap((line, index) =>
    positions.includes(index)
      ? {
          id: line.product_id || `line-${index + 1}`,
          productName: line.name,
          sku: line.sku ?? '',
          quantity: line.quantity,
          sellingPrice: line.unit_price,
          discountPercent: Math.round(lineDiscountPercent(line) * 10) / 10,
          finalPrice: lineAmount(line),
        }
      : [],
  );
