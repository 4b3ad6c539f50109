import { supabase } from '@/app/backend/client';
import { failedTo, isNoRow } from '@/app/backend/failures';
import { quotableSearchText } from '@/app/backend/searchText';
import { searchCustomersByName } from '@/customers/service/customerSearch';
import { fetchPricedProducts, searchPricedProducts } from '@/inventory/catalogue/pricedProducts';
import { searchActiveSuppliers } from '@/inventory/suppliers/supplierLookups';
import type { ProductOption, QuoteDiscountPolicy } from '../quoteRecords';

export const searchProductsForQuote = (
  companyId: string,
  text: string,
  limit = 50,
): Promise<ProductOption[]> =>
  searchPricedProducts(companyId, text, limit).catch((error) => {
    throw failedTo('search products', error);
  });

/** The products that the lines of a quote came from. */
export const fetchProductsByIds = (companyId: string, ids: string[]): Promise<ProductOption[]> =>
  fetchPricedProducts(companyId, ids).catch((error) => {
    throw failedTo('read the products of this quote', error);
  });

export interface NamedOption {
  id: string;
  name: string;
}

export const searchSuppliersForQuote = (
  companyId: string,
  text: string,
  limit = 50,
): Promise<NamedOption[]> =>
  searchActiveSuppliers(companyId, text, limit).catch((error) => {
    throw failedTo('search suppliers', error);
  });

export const searchCustomersForQuote = (
  companyId: string,
  text: string,
  limit = 50,
): Promise<NamedOption[]> => searchCustomersByName(companyId, quotableSearchText(text), limit);

/** The discount limits that hold for a role. Fails when they can't be read: no answer is not "no limit". */
export async function fetchQuoteDiscountPolicy(
  companyId: string,
  roleId?: string | null,
): Promise<QuoteDiscountPolicy> {
  const [rules, role] = await Promise.all([
    supabase
      .from('discount_rules')
      .select('product_id, category_id, supplier_id, max_discount_percent')
      .eq('company_id', companyId)
      .eq('is_active', true)
      // Of two rules that fit alike the older one holds, as in the cart.
      .order('created_at')
      .order('id'),
    roleId
      ? supabase
          .from('qr_scan_permissions')
          .select('max_discount_percent')
          .eq('company_id', companyId)
          .eq('role_id', roleId)
          .eq('is_active', true)
          .single()
      : null,
  ]);
  if (rules.error) throw failedTo('read the discount rules', rules.error);
  if (role?.error && !isNoRow(role.error)) throw failedTo("read your role's discount limit", role.error);
  const limit = role?.data?.max_discount_percent ?? 0;
  return { rules: rules.data, repLimitPercent: limit > 0 ? limit : null };
}
