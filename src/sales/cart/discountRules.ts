import { fetchPricedProducts } from '@/inventory/catalogue/pricedProducts';
import { closestRule } from '@/quotes/rules/discountLimits';
import { readDiscountRules } from '@/quotes/service/discountRules';

interface DiscountRuleMatch {
  maxDiscount: number;
  minDiscount: number;
  label: string | null;
}

/** The discount limits that the company's rules set for a product; null when no rule covers it. */
export async function getMatchingDiscountRule(
  productId: string,
  companyId: string,
): Promise<DiscountRuleMatch | null> {
  const [product] = await fetchPricedProducts(companyId, [productId]).catch(() => []);
  if (!product) return null;
  const rules = await readDiscountRules(companyId).catch(() => []);
  const rule = closestRule(product, rules);
  return (
    rule && {
      maxDiscount: rule.max_discount_percent,
      minDiscount: rule.min_discount_percent,
      label: rule.label,
    }
  );
}
