/*
 * Reads the newest receipts and payments of a company and shapes them for the activity list. The
 * fetch returns raw rows, and the transform, applied by the caller, settles each missing value so
 * that the list needs few checks.
 */
import { supabase } from '@/app/backend/client';
import { oneOf } from '@/app/backend/joinedRow';
import { numberOrZero } from '@/app/backend/looseValues';
import { dataOf } from '@/app/backend/requests';
import { humanizeSubtype, knownStatus, type ListedTransaction } from '../transactionRows';

/**
 * Each join names its foreign key, which tells the backend which relation to follow, and gets a
 * short alias that the transform reads.
 */
const COLUMNS = `id, transaction_number, transaction_type, transaction_subtype, amount, status, transaction_date, description,
  created_at, customer:customers!transactions_customer_id_fkey(name), supplier:suppliers!transactions_supplier_id_fkey(name)`;

/** The receipts and payments entered last, whatever their status and date. */
export async function fetchRecentTransactions(companyId: string, limit = 8) {
  // The id breaks ties between rows created at the same moment, so the limit cuts at a settled
  // place.
  const request = supabase
    .from('transactions')
    .select(COLUMNS)
    .eq('company_id', companyId)
    .in('transaction_type', ['receipt', 'payment'])
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(limit);
  return (
    (await dataOf<ListedTransaction[] | null>(request, 'fetchRecentTransactions', 'recent transactions')) ??
    []
  );
}

export type RecentTransactionItem = ReturnType<typeof transformRecentTransaction>;

/**
 * The title takes the first text that isn't empty: customer, supplier, description, subtype, then
 * a fixed word. `||` is used so that an empty string falls through too. A missing date becomes the
 * first ten characters of `created_at`, its date part.
 */
export const transformRecentTransaction = (row: ListedTransaction) =>
  ({
    id: row.id,
    direction: row.transaction_type === 'receipt' ? 'in' : 'out',
    title:
      oneOf(row.customer)?.name ||
      oneOf(row.supplier)?.name ||
      row.description ||
      humanizeSubtype(row.transaction_subtype) ||
      'Transaction',
    transaction_number: row.transaction_number || '—',
    amount: numberOrZero(row.amount),
    status: knownStatus(row.status),
    date: row.transaction_date || row.created_at?.slice(0, 10) || null,
  }) as const;
