/*
 * Supplies the choices for a quote form: products, suppliers and customers by search text,
 * products by id, and the discount limits. The searches pass on to the catalogue, supplier and
 * customer modules, mostly adding a description of the task for the error message. Only the
 * discount policy combines answers, from the company's rules and the role's permissions.
 */
import { readQRScanPermissions } from '@/app/access/navigationReads';
import { fallBackOn, isNoRow } from '@/app/backend/failures';
import { trying } from '@/app/backend/requests';
import { quotableSearchText } from '@/app/backend/searchText';
import { searchCustomersByName } from '@/customers/service/customerSearch';
import { fetchPricedProducts, searchPricedProducts } from '@/inventory/catalogue/pricedProducts';
import { searchActiveSuppliers } from '@/inventory/suppliers/supplierLookups';
import type { ProductOption, QuoteDiscountPolicy } from '../quoteRecords';
import { readDiscountRules } from './discountRules';

export const searchProductsForQuote = (
  companyId: string,
  text: string,
  limit = 50,
): Promise<ProductOption[]> => trying('search products', () => searchPricedProducts(companyId, text, limit));

/** The products that the lines of a quote came from. */
export const fetchProductsByIds = (companyId: string, ids: string[]): Promise<ProductOption[]> =>
  trying('read the products of this quote', () => fetchPricedProducts(companyId, ids));

interface NamedOption {
  id: string;
  name: string;
}

export const searchSuppliersForQuote = (
  companyId: string,
  text: string,
  limit = 50,
): Promise<NamedOption[]> => trying('search suppliers', () => searchActiveSuppliers(companyId, text, limit));

/**
 * The text is made fit for quoting here, before the customer search puts it into its filter.
 */
export const searchCustomersForQuote = (companyId: string, text: string, limit = 50) =>
  searchCustomersByName(companyId, quotableSearchText(text), limit);

/** The discount limits that hold for a role. Fails when they can't be read: no answer is not "no limit". */
export async function fetchQuoteDiscountPolicy(
  companyId: string,
  roleId?: string | null,
): Promise<QuoteDiscountPolicy> {
  // Without a role there is nothing to read. A role without a permissions row gives null, while
  // other failures reject the whole policy.
  const [rules, role] = await Promise.all([
    trying('read the discount rules', () => readDiscountRules(companyId)),
    roleId
      ? trying("read your role's discount limit", () =>
          readQRScanPermissions({ companyId, roleId }).catch(fallBackOn(isNoRow, () => null)),
        )
      : null,
  ]);
  // A missing limit and a limit of 0 both end as null; 15 stays 15.
  const limit = role?.max_discount_percent ?? 0;
  return { rules, repLimitPercent: limit > 0 ? limit : null };
}
