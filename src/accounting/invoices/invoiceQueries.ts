import { applyOwnershipFilter } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { dataOf, withTimeout } from '@/app/backend/requests';
import { cleanSearchText, holdsTextOrPointsAt } from '@/app/backend/searchText';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { findCustomerIds } from '@/customers/service/customerSearch';
import type { PageResult } from '@/ui/list/readPages';
import type { PageNumber } from '../accounts/numberedPages';
import type { InvoiceRecord, InvoiceStatus } from '../records';
import type { AgingBucket, InvoiceRow } from './invoiceRows';

export const INVOICE_PAGE_SIZE = 50;

export const INVOICE_LIST_COLUMNS = `id, invoice_number, customer_id, customer_name, status, invoice_date, due_date,
  subtotal, tax_amount, total, paid_amount, waived_amount, balance_due, created_at, sales_order_id,
  parent_sales_order_id, operating_company_id, created_by, customer:customers!invoices_customer_id_fkey(id, name, phone)`;

export interface InvoicePageFilters {
  status: 'all' | InvoiceStatus;
  aging: 'all' | AgingBucket;
  search: string;
  dateFrom?: string | null;
  dateTo?: string | null;
  /** The user who may see only their own invoices. */
  scopeUserId?: string | null;
}

/** Sums and counts over all invoices that the user may see. */
export interface InvoiceScreenStats {
  total_count: number;
  total_outstanding: number;
  overdue_count: number;
  overdue_amount: number;
  status_counts: Partial<Record<InvoiceStatus, number>>;
  aging: Partial<Record<AgingBucket, { count: number; amount: number }>>;
}

/** Each age's due dates in days before today: from the first up to, not including, the second. */
const AGES: Readonly<Record<Exclude<AgingBucket, 'current'>, [from: number | null, before: number]>> = {
  '0-30': [30, 0],
  '30-60': [60, 30],
  '60-90': [90, 60],
  '90+': [null, 90],
};

/** The newest invoices first, from page 0. */
export async function fetchInvoicePage(
  companyId: string,
  page: number,
  { status, aging, search, dateFrom, dateTo, scopeUserId }: InvoicePageFilters,
): Promise<PageResult<InvoiceRow>> {
  const label = `fetchInvoicePage ${page + 1}`;
  const today = tenantToday();
  const notLate = `due_date.is.null,due_date.gte.${today}`;
  let query = supabase.from('invoices').select(INVOICE_LIST_COLUMNS).eq('company_id', companyId);

  if (status === 'overdue') {
    query = query.or(`status.eq.overdue,and(status.in.(unpaid,partial),due_date.lt.${today})`);
  } else if (status !== 'all') {
    query = query.eq('status', status);
    if (status === 'unpaid' || status === 'partial') query = query.or(notLate);
  }
  if (aging !== 'all') query = query.in('status', ['unpaid', 'partial', 'overdue']);
  if (aging === 'current') query = query.or(notLate);
  else if (aging !== 'all') {
    const [from, before] = AGES[aging];
    query = query.lt('due_date', shiftIsoDate(today, -before));
    if (from !== null) query = query.gte('due_date', shiftIsoDate(today, -from));
  }
  if (dateFrom) query = query.gte('invoice_date', dateFrom);
  if (dateTo) query = query.lte('invoice_date', dateTo);
  if (scopeUserId) query = applyOwnershipFilter(query, 'invoices', { userId: scopeUserId });
  const text = cleanSearchText(search);
  if (text) {
    const naming = findCustomerIds(companyId, 'invoices', ['name'], text);
    const customer_id = await withTimeout(naming, 15_000, label);
    query = query.or(holdsTextOrPointsAt(['invoice_number', 'customer_name'], text, { customer_id }));
  }

  const request = query
    .order('invoice_date', { ascending: false, nullsFirst: false })
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .range(page * INVOICE_PAGE_SIZE, (page + 1) * INVOICE_PAGE_SIZE - 1);
  const rows = await dataOf<InvoiceRow[]>(request, label, 'invoices');
  return { rows, hasMore: rows.length === INVOICE_PAGE_SIZE };
}

export async function fetchInvoiceStats(
  companyId: string,
  scopeUserId?: string | null,
): Promise<InvoiceScreenStats> {
  const request = supabase.rpc('invoice_screen_stats', {
    p_company_id: companyId,
    p_scope_created_by: scopeUserId ?? null,
  });
  const stats = await dataOf<InvoiceScreenStats>(request, 'fetchInvoiceStats', 'invoice stats');
  // A sum over no rows may be null.
  return { ...stats, aging: stats.aging ?? {} };
}

/** No screen uses it yet. Whole invoices, the last created first, with their number in all. Pages count from 1. */
export async function fetchInvoices(
  companyId: string,
  {
    page = 1,
    pageSize = 50,
    status = 'all',
    customerId,
  }: PageNumber & { status?: 'all' | InvoiceStatus; customerId?: string } = {},
): Promise<{ data: InvoiceRecord[]; total: number }> {
  let query = supabase.from('invoices').select('*', { count: 'exact' }).eq('company_id', companyId);
  if (status !== 'all') query = query.eq('status', status);
  if (customerId) query = query.eq('customer_id', customerId);
  const { data, count, error } = await query
    .order('created_at', { ascending: false })
    .order('id')
    .range((page - 1) * pageSize, page * pageSize - 1);
  if (error) throw failedTo('fetch invoices', error);
  return { data, total: count ?? 0 };
}
