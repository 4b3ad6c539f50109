/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { cleanSearchText, holdsText } from '@/app/backend/searchText';
import { roundToCents } from '@/ui/amounts/money';
import type { CustomerWithRep, CustomerWithStats } from '../records';
import { SEARCHED_COLUMNS } from '../records';
import { fetchCustomerLedgerBalances } from './customerBalances';
import { readCountedOrders } from './customerOrders';
import { fetchAllCustomers, readCustomer, WITH_SALES_REP } from './customers';

interface CustomerPage {
  data: CustomerWithStats[];
  total: number;
  /** Counts from 1. */
  page: number;
  pageSize: number;
  totalPages: number;
}

interface CustomerStats {
  total_customers: number;
  active_customers: number;
  leads: number;
  prospects: number;
  inactive_customers: number;
  churned_customers: number;
}

/** Reads the figures of these customers, or of all, and answers what adds them to a row. */
async function readFigures(companyId: string, ids?: string[]) {
  const [orders, balances] = await Promise.all([
    readCountedOrders(companyId, ids),
    fetchCustomerLedgerBalances(companyId, ids),
  ]);
  const sums = new Map<string | null, { count: number; spent: number }>();
  for (const { customer_id, grand_total } of orders) {
    const { count = 0, spent = 0 } = sums.get(customer_id) ?? {};
    sums.set(customer_id, { count: count + 1, spent: spent + (grand_total ?? 0) });
  }
  return (customer: CustomerWithRep): CustomerWithStats => ({
    ...customer,
    total_orders: sums.get(customer.id)?.count ?? 0,
    total_spent: roundToCents(sums.get(customer.id)?.spent ?? 0),
    outstanding_balance: balances.get(customer.id) ?? 0,
  });
}

interface PageQuestion {
  companyId: string;
  page?: number;
  pageSize?: number;
  search?: string;
  status?: string;
}

/** One page of the customers that are not deleted, newest first. */
export async function fetchCustomers({
  companyId,
  page = 1,
  pageSize = 20,
  search = '',
  status,
}: PageQuestion): Promise<CustomerPage> {
  const text = cleanSearchText(search);
  const matching = (columns: string, options?: { count: 'exact'; head: true }) => {
    let query = supabase
      .from('customers')
      .select(columns, options)
      .match({ company_id: companyId, is_deleted: false });
    if (status && status !== 'all') query = query.eq('status', status);
    return text ? query.or(holdsText(SEARCHED_COLUMNS, text)) : query;
  };
  const counting = matching('id', { count: 'exact', head: true }).throwOnError();
  const total = (await trying('fetch customers', () => counting, 'Error counting customers:')).count ?? 0;
  const answer = { total, page, pageSize, totalPages: Math.ceil(total / pageSize) };
  const from = (page - 1) * pageSize;
  if (from >= total) return { ...answer, data: [] };

  const reading = matching(WITH_SALES_REP)
    .order('created_at', { ascending: false })
    .order('id')
    .range(from, Math.min(from + pageSize, total) - 1)
    .throwOnError();
  const rows = (await trying('fetch customers', () => reading, 'Error fetching customers:'))
    .data as unknown as CustomerWithRep[];
  return {
    ...answer,
    data: rows.map(
      await readFigures(
        companyId,
        rows.map(({ id }) => id),
      ),
    ),
  };
}

export async function fetchAllCustomersWithBalance(companyId: string): Promise<CustomerWithStats[]> {
  const [customers, withFigures] = await Promise.all([fetchAllCustomers(companyId), readFigures(companyId)]);
  return customers.map(withFigures);
}

export async function fetchCustomerById(id: string): Promise<CustomerWithStats | null> {
  const customer = await readCustomer(id);
  return customer && (await readFigures(customer.company_id, [id]))(customer);
}

export async function fetchCustomerStats(companyId: string): Promise<CustomerStats> {
  const rows = await trying(
    'fetch customer stats',
    () =>
      readAll<{ id: string; status: string | null }>(() =>
        supabase.from('customers').select('id, status').match({ company_id: companyId, is_deleted: false }),
      ),
    'Error fetching customer stats:',
  );
  const count = (wanted: string) => rows.filter(({ status }) => status === wanted).length;
  return {
    total_customers: rows.length,
    active_customers: count('active'),
    leads: count('lead'),
    prospects: count('prospect'),
    inactive_customers: count('inactive'),
    churned_customers: count('churned'),
  };
}

/** How many customers were added from one instant on, and before another. */
export async function countCustomersAdded(companyId: string, from: string, before?: string): Promise<number> {
  let query = supabase
    .from('customers')
    .select('id', { count: 'exact', head: true })
    .eq('company_id', companyId)
    .gte('created_at', from);
  if (before) query = query.lt('created_at', before);
  return (
    (await trying('count customers', () => query.throwOnError(), 'Error counting customers:')).count ?? 0
  );
}
