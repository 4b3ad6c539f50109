import type { ProductOption, QuoteDiscountPolicy, QuoteLine } from '@/quotes/quoteRecords';
import { resolveMaxDiscountPercent } from '../rules/discountLimits';
import { lineAmount, lineDiscountPercent } from '../rules/lineArithmetic';

/** A line whose discount is above what the employee may give. */
export interface DiscountViolation {
  index: number;
  name: string;
  discountPercent: number;
  limitPercent: number;
}

/** Reckoning in fractions must not push a discount over a limit that it just meets. */
const TOLERANCE = 1e-9;

export function findViolations(
  lines: readonly QuoteLine[],
  products: ReadonlyMap<string, ProductOption>,
  { rules, repLimitPercent }: QuoteDiscountPolicy,
): DiscountViolation[] {
  return lines.flatMap((line, index) => {
    const product = products.get(line.product_id ?? '') ?? null;
    const limitPercent = resolveMaxDiscountPercent(product, rules, repLimitPercent);
    const discountPercent = lineDiscountPercent(line);
    if (limitPercent === null || discountPercent <= limitPercent + TOLERANCE) return [];
    return [{ index, name: line.name || `Line ${index + 1}`, discountPercent, limitPercent }];
  });
}

/** The lines over their limit, as the approvers get to see them. */
export const linesToApprove = (lines: readonly QuoteLine[], violations: readonly DiscountViolation[]) =>
  violations.flatMap(({ index, discountPercent }) => {
    const line = lines[index];
    if (!line) return [];
    return [
      {
        id: line.product_id || `line-${index + 1}`,
        productName: line.name,
        sku: line.sku ?? '',
        quantity: line.quantity,
        sellingPrice: line.unit_price,
        discountPercent: Math.round(discountPercent * 10) / 10,
        finalPrice: lineAmount(line),
      },
    ];
  });
