import type { ProductOption, QuoteDiscountPolicy, QuoteLine, QuoteRecord } from '@/quotes/quoteRecords';
import { smallestCoin } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { resolveMaxDiscountPercent } from '../rules/discountLimits';
import { flaggedLines, sameTerms, TOLERANCE } from '../rules/discountVerdicts';
import { lineDiscountPercent, linesOfQuote } from '../rules/lineArithmetic';

/** A line whose discount is above what the employee may give. */
export interface DiscountViolation {
  index: number;
  name: string;
  discountPercent: number;
  /** Null on a line that was flagged by a limit which the form does not know. */
  limitPercent: number | null;
}

export interface DiscountCheck {
  /** What somebody must be asked for. */
  violations: DiscountViolation[];
  /** The lines and the status to store. */
  items: QuoteLine[];
  status: 'pending_approval' | 'approved' | null;
}

/**
 * Finds the lines whose discount needs an approval. A line that the stored quote has at the same price and discount keeps its
 * earlier result, if it has one, since the showroom cart measures its limits against another price. An approval that was given stays
 * valid as long as it covers all of these lines.
 */
export function checkDiscounts(
  lines: readonly QuoteLine[],
  products: ReadonlyMap<string, ProductOption>,
  { policy, quote }: { policy: QuoteDiscountPolicy; quote: QuoteRecord | null },
): DiscountCheck {
  const brokenLimit = (line: QuoteLine) => {
    const product = products.get(line.product_id ?? '') ?? null;
    const limit = resolveMaxDiscountPercent(product, policy.rules, policy.repLimitPercent);
    // An amount per piece had to be rounded to a coin: 10 % of 349.95 are 34.995, and so 35.
    const rounding = (50 * smallestCoin()) / line.unit_price;
    return limit !== null && lineDiscountPercent(line) > limit + rounding + TOLERANCE ? limit : null;
  };
  const isOver = (line: QuoteLine) => brokenLimit(line) !== null;
  const stored = quote ? linesOfQuote(quote) : [];
  const positions = quote ? flaggedLines(quote, isOver) : [];
  const wereFlagged = stored.filter((_, index) => positions.includes(index));
  const judged = stored.filter((line) => typeof line.requires_approval === 'boolean');

  const items = lines.map((line) => {
    const isAmong = (others: QuoteLine[]) => others.some((other) => sameTerms(line, other));
    return { ...line, requires_approval: isAmong(wereFlagged) || (!isAmong(judged) && isOver(line)) };
  });
  const flagged = items.filter((line) => line.requires_approval);
  if (!flagged.length) return { items, violations: [], status: null };

  const units = (among: QuoteLine[], line: QuoteLine) =>
    sumBy(among, (other) => (sameTerms(line, other) ? other.quantity : 0));
  const covered = flagged.every((line) => units(flagged, line) <= units(wereFlagged, line));
  if (covered && quote?.discount_approval_status === 'approved')
    return { items, violations: [], status: 'approved' };

  const violations = items.flatMap((line, index) =>
    line.requires_approval
      ? {
          index,
          name: line.name || `Line ${index + 1}`,
          discountPercent: lineDiscountPercent(line),
          limitPercent: brokenLimit(line),
        }
      : [],
  );
  return { items, violations, status: 'pending_approval' };
}
