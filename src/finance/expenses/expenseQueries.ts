/*
 * Reads expenses from the backend: one filtered page of rows at a time, and figures that a
 * database function sums up. Both must agree on what a period, a category and an expense is, since
 * the screen shows them side by side.
 */
import type { TransactionStatus } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { readNewest } from '../newestTransactions';
import { buildSearchOr, sanitizeSearch } from '../payments/paymentFilters';
import type { Tally } from '../payments/paymentStats';

export const EXPENSE_PAGE_SIZE = 50;

export interface ExpenseListFilters {
  /** Today, the seven days up to today, or this calendar month. */
  period: 'all' | 'today' | 'week' | 'month';
  /** "all", "uncategorized" or a category's id. */
  category: string;
  status: 'all' | TransactionStatus;
  /** As typed. */
  search: string;
}

/** Figures over all of the company's expenses. The list's filters don't change them. */
export interface ExpenseScreenStats {
  /**
   * Counts include cancelled and reversed expenses, as the list shows them too; the amounts leave
   * them out. The same holds for the tallies below.
   */
  total_count: number;
  total_amount: number;
  today: Tally;
  week: Tally;
  month: Tally;
  prev_month_amount: number;
  status_counts: Record<string, number>;
  /** The one without an id stands for the expenses without a category. */
  categories: (Tally & { id: string | null; name: string })[];
}

/**
 * The aliases before the colons are the names that transformExpenseRow reads. The foreign keys are
 * spelled out so that the backend knows which relation to join.
 */
const COLUMNS: string = `id, transaction_number, transaction_date, transaction_subtype, amount, payment_method, status, description,
  notes, reference_number, attachments, expense_category_id, supplier_id, created_at,
  expense_category:expense_categories!transactions_expense_category_id_fkey(id, category_name, category_code),
  supplier:suppliers!transactions_supplier_id_fkey(id, name), account:accounts!transactions_account_id_fkey(id, account_name)`;

export function fetchExpensePage(
  companyId: string,
  page: number,
  { period, category, status, search }: ExpenseListFilters,
) {
  let query = supabase
    .from('transactions')
    .select(COLUMNS)
    .match({ company_id: companyId, is_expense: true });
  // The company's date, which can differ from the device's or from UTC.
  const today = tenantToday();
  if (period === 'today') query = query.eq('transaction_date', today);
  // Six days back plus today makes seven: on 2024-05-10 the week starts on 2024-05-04.
  if (period === 'week') query = query.gte('transaction_date', shiftIsoDate(today, -6));
  // The first eight characters keep year, month and both hyphens: "2024-05-17" becomes
  // "2024-05-01".
  if (period === 'month') query = query.gte('transaction_date', `${today.slice(0, 8)}01`);
  // In SQL nothing equals null, so rows without a category need "is" instead of "eq".
  if (category === 'uncategorized') query = query.is('expense_category_id', null);
  else if (category !== 'all') query = query.eq('expense_category_id', category);
  if (status !== 'all') query = query.eq('status', status);
  // The text becomes part of a filter expression in which commas and brackets have a meaning, so
  // it is cleaned first. If nothing is left, no search applies.
  const text = sanitizeSearch(search);
  if (text) query = query.or(buildSearchOr(text));
  return readNewest(query, { page, size: EXPENSE_PAGE_SIZE, label: 'fetchExpensePage', what: 'expenses' });
}

export async function fetchExpenseStats(companyId: string): Promise<ExpenseScreenStats> {
  const stats = await dataOf<ExpenseScreenStats>(
    supabase.rpc('expense_screen_stats', { p_company_id: companyId }),
    'fetchExpenseStats',
    'expense stats',
  );
  // Without expenses these may be null.
  return { ...stats, status_counts: stats.status_counts ?? {}, categories: stats.categories ?? [] };
}
