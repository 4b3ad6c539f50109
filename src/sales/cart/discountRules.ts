import { supabase } from '@/app/backend/client';
import { fetchPricedProducts } from '@/inventory/catalogue/pricedProducts';
import { closestRule } from '@/quotes/rules/discountLimits';

/** A row of `discount_rules`. A product, category or supplier that is null restricts nothing. */
export interface DiscountRuleRecord {
  product_id: string | null;
  category_id: string | null;
  supplier_id: string | null;
  min_discount_percent: number;
  max_discount_percent: number;
  label: string | null;
}

export interface DiscountRuleMatch {
  maxDiscount: number;
  minDiscount: number;
  label: string | null;
}

/** The discount limits that the company's rules set for a product; null when no rule is about it. */
export async function getMatchingDiscountRule(
  productId: string,
  companyId: string,
): Promise<DiscountRuleMatch | null> {
  const [product] = await fetchPricedProducts(companyId, [productId]).catch(() => []);
  if (!product) return null;
  const { data: rules } = await supabase
    .from('discount_rules')
    .select('category_id, supplier_id, product_id, min_discount_percent, max_discount_percent, label')
    .eq('company_id', companyId)
    .eq('is_active', true)
    .order('created_at')
    .order('id');
  const rule = closestRule(product, rules ?? []);
  return (
    rule && {
      maxDiscount: rule.max_discount_percent,
      minDiscount: rule.min_discount_percent,
      label: rule.label,
    }
  );
}
