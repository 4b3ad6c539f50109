import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { readNewest } from '../newestTransactions';
import {
  applyPaymentListFilters,
  type PaymentListFilters,
  type PaymentPeriod,
  periodStartDate,
  type SearchMatches,
  sanitizeSearch,
} from './paymentFilters';
import type { PaymentScreenStats } from './paymentStats';

export const PAYMENT_PAGE_SIZE = 50;

const COLUMNS: string = `id, transaction_number, transaction_type, transaction_subtype, amount, payment_method, status,
  transaction_date, reference_number, description, notes, attachments, invoice_id, sales_order_id, customer_id, supplier_id,
  created_at, customer:customers!transactions_customer_id_fkey(id, name), supplier:suppliers!transactions_supplier_id_fkey(id, name),
  invoice:invoices!transactions_invoice_id_fkey(invoice_number), account:accounts!transactions_account_id_fkey(account_name)`;

export async function fetchPaymentPage(companyId: string, page: number, filters: PaymentListFilters) {
  const found = await searchEntityIds(companyId, sanitizeSearch(filters.search));
  const transactions = supabase.from('transactions').select(COLUMNS).eq('company_id', companyId);
  return readNewest(applyPaymentListFilters(transactions, filters, found), {
    page,
    size: PAYMENT_PAGE_SIZE,
    label: 'fetchPaymentPage',
    what: 'payments',
  });
}

/** The most ids of one kind: with all three kinds, a search still fits into one request. */
const MOST_IDS = 60;

/**
 * Finds the customers and suppliers by name and the invoices by number that contain the search text, among those with receipts or payments.
 * Where many match, they are those of the newest ones.
 */
async function searchEntityIds(companyId: string, text: string): Promise<SearchMatches> {
  const find = async (column: keyof SearchMatches, table: string, named: string) => {
    if (!text) return [];
    const request = supabase
      .from('transactions')
      .select(`${column}, found:${table}!transactions_${column}_fkey!inner(id)`)
      .eq('company_id', companyId)
      .in('transaction_type', ['receipt', 'payment'])
      .ilike(`found.${named}`, `%${text}%`)
      .order('created_at', { ascending: false })
      .limit(1000);
    const rows = await dataOf<Record<typeof column, string>[]>(
      request,
      `searchEntityIds ${table}`,
      'payments',
    );
    return [...new Set(rows.map((row) => row[column]))].slice(0, MOST_IDS);
  };
  const [customer_id, supplier_id, invoice_id] = await Promise.all([
    find('customer_id', 'customers', 'name'),
    find('supplier_id', 'suppliers', 'name'),
    find('invoice_id', 'invoices', 'invoice_number'),
  ]);
  return { customer_id, supplier_id, invoice_id };
}

export const fetchPaymentStats = (companyId: string, period: PaymentPeriod) =>
  dataOf<PaymentScreenStats>(
    supabase.rpc('payment_screen_stats', { p_company_id: companyId, p_start: periodStartDate(period) }),
    'fetchPaymentStats',
    'payment stats',
  );
