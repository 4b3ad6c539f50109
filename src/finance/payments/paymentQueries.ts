import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { readNewest } from '../newestTransactions';
import {
  applyPaymentListFilters,
  type PartyMatches,
  type PaymentListFilters,
  type PaymentPeriod,
  periodStartDate,
  sanitizeSearch,
} from './paymentFilters';
import type { PaymentScreenStats } from './paymentStats';

export const PAYMENT_PAGE_SIZE = 50;

const COLUMNS: string = `id, transaction_number, transaction_type, transaction_subtype, amount, payment_method, status,
  transaction_date, reference_number, description, notes, attachments, invoice_id, sales_order_id, customer_id, supplier_id,
  created_at, customer:customers!transactions_customer_id_fkey(id, name), supplier:suppliers!transactions_supplier_id_fkey(id, name),
  invoice:invoices!transactions_invoice_id_fkey(invoice_number), account:accounts!transactions_account_id_fkey(account_name)`;

export async function fetchPaymentPage(companyId: string, page: number, filters: PaymentListFilters) {
  const parties = await searchEntityIds(companyId, sanitizeSearch(filters.search));
  const transactions = supabase.from('transactions').select(COLUMNS).eq('company_id', companyId);
  return readNewest(applyPaymentListFilters(transactions, filters, parties), {
    page,
    size: PAYMENT_PAGE_SIZE,
    label: 'fetchPaymentPage',
    what: 'payments',
  });
}

/**
 * Finds the customers and suppliers whose names contain the search text, twenty of each. The order is fixed, so that every page of the list
 * is read for the same ones.
 */
async function searchEntityIds(companyId: string, text: string): Promise<PartyMatches> {
  const find = async (table: string) => {
    if (!text) return [];
    const request = supabase
      .from(table)
      .select('id')
      .eq('company_id', companyId)
      .ilike('name', `%${text}%`)
      .order('name')
      .order('id')
      .limit(20);
    const rows = await dataOf<{ id: string }[]>(request, `searchEntityIds ${table}`, 'payments');
    return rows.map(({ id }) => id);
  };
  const [customerIds, supplierIds] = await Promise.all([find('customers'), find('suppliers')]);
  return { customerIds, supplierIds };
}

export const fetchPaymentStats = (companyId: string, period: PaymentPeriod) =>
  dataOf<PaymentScreenStats>(
    supabase.rpc('payment_screen_stats', { p_company_id: companyId, p_start: periodStartDate(period) }),
    'fetchPaymentStats',
    'payment stats',
  );
