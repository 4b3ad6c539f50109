import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';

/** A row of `discount_rules`. A product, category or supplier that is null restricts nothing. */
interface DiscountRuleRecord {
  id: string;
  product_id: string | null;
  category_id: string | null;
  supplier_id: string | null;
  min_discount_percent: number;
  max_discount_percent: number;
  label: string | null;
}

/** The active rules for the cart and the quote form, oldest first: of two that fit alike the older one holds. */
export const readDiscountRules = (companyId: string) =>
  readAll<DiscountRuleRecord>(() =>
    supabase
      .from('discount_rules')
      .select('id, product_id, category_id, supplier_id, min_discount_percent, max_discount_percent, label')
      .match({ company_id: companyId, is_active: true })
      .order('created_at'),
  );
