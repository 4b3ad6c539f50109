import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';

/** A row of `discount_rules`. A product, category or supplier that is null restricts nothing. */
interface DiscountRuleRecord {
  product_id: string | null;
  category_id: string | null;
  supplier_id: string | null;
  min_discount_percent: number;
  max_discount_percent: number;
  label: string | null;
}

const RULE = [
  'max_discount_percent',
  'min_discount_percent',
  'product_id',
  'category_id',
  'supplier_id',
  'label',
] as const;

/** The active rules for the cart and the quote form, the strictest first: of two that fit alike the stricter one holds. */
export const readDiscountRules = (companyId: string) =>
  readAll<DiscountRuleRecord>(
    () =>
      supabase.from('discount_rules').select(RULE.join()).match({ company_id: companyId, is_active: true }),
    RULE,
  );
