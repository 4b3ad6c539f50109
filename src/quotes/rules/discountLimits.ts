import type { DiscountRule, ProductOption } from '../quoteRecords';

type RuledProduct = Pick<ProductOption, 'id' | 'category_id' | 'supplier_id'>;
type LimitedProduct = RuledProduct & Pick<ProductOption, 'max_discount_percent'>;

const WEIGHTS = { product_id: 3, category_id: 2, supplier_id: 2 } as const;

/** How specific a rule is for the product; null when it doesn't apply to it. */
function rankOf(rule: DiscountRule, product: RuledProduct | null): number | null {
  const named = {
    product_id: product?.id,
    category_id: product?.category_id,
    supplier_id: product?.supplier_id,
  };
  let rank = 0;
  for (const field of ['product_id', 'category_id', 'supplier_id'] as const) {
    if (!rule[field]) continue;
    if (rule[field] !== named[field]) return null;
    rank += WEIGHTS[field];
  }
  return rank;
}

/** The most specific rule for the product; among equals the first one. Null when none applies. */
export function closestRule<Rule extends DiscountRule>(
  product: RuledProduct | null,
  rules: readonly Rule[],
): Rule | null {
  let best: { rank: number; rule: Rule } | null = null;
  for (const rule of rules) {
    const rank = rankOf(rule, product);
    if (rank !== null && (!best || rank > best.rank)) best = { rank, rule };
  }
  return best?.rule ?? null;
}

/**
 * The highest discount percentage that a line may have; null when there is no limit. If a rule applies to the product, it alone decides,
 * even when it names no maximum. Otherwise the product's own maximum counts, and after that the role's.
 */
export function resolveMaxDiscountPercent(
  product: LimitedProduct | null,
  rules: readonly DiscountRule[],
  roleLimit: number | null,
): number | null {
  const rule = closestRule(product, rules);
  if (rule) return rule.max_discount_percent;
  const own = product?.max_discount_percent;
  if (own && own > 0) return own;
  return roleLimit && roleLimit > 0 ? roleLimit : null;
}

/** The price that a catalogue product brings into a line: the list price where it has one. */
export function defaultUnitPrice({
  mrp,
  selling_price,
}: Pick<ProductOption, 'mrp' | 'selling_price'>): number {
  return mrp && mrp > 0 ? mrp : selling_price || 0;
}
