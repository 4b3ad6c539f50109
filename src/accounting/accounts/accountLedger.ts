/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { readAll } from '@/app/backend/readAll';
import type { TransactionRecord } from '../records';
import { accountColumns } from './ledgerColumns';
import { type NumberedPage, type PageNumber, readNumberedPage } from './numberedPages';
import { partyOf, type WithParty } from './transactionParty';

/**
 * Both days are included in the range. A bound that is undefined, null or an empty string leaves
 * that side open.
 */
interface Period {
  startDate?: string | null;
  endDate?: string | null;
}

interface AccountFilters extends PageNumber, Period {
  companyId: string;
  accountId: string;
  transactionType?: 'all' | TransactionRecord['transaction_type'];
}

type Transaction = TransactionRecord & WithParty;

const COLUMNS = '*, customer:customers(name), supplier:suppliers(name)';

/** A page of one cash or bank account's ledger, oldest first. The running balance starts at 0 with every page. */
export async function fetchAccountTransactions({
  companyId,
  accountId,
  page = 1,
  pageSize = 50,
  transactionType = 'all',
  ...period
}: AccountFilters): Promise<NumberedPage<AccountLedgerEntry>> {
  console.log('Fetching transactions for account:', accountId);
  // The paging numbers go back to the caller as they came. The rows alone are exchanged for ledger
  // entries.
  const { data, ...numbers } = await readNumberedPage<Transaction>(
    'transactions',
    page,
    pageSize,
    (columns, options) => {
      // `matching` already sorts by date and creation time. The id decides between rows that share
      // both, so that an entry can't be on two pages or on none.
      const query = matching(companyId, accountId, period, columns, options).order('id');
      // The filter works in the query, so the running balance adds up the chosen type alone and
      // not all that moved through the account.
      return transactionType === 'all' ? query : query.eq('transaction_type', transactionType);
    },
    COLUMNS,
  );
  return { ...numbers, data: ledger(data, accountId) };
}

/** The account's whole ledger, with its running balance from the first entry on. */
export async function fetchAllAccountTransactions(
  companyId: string,
  accountId: string,
  startDate?: string | null,
  endDate?: string | null,
): Promise<AccountLedgerEntry[]> {
  try {
    const transactions = await readAll<Transaction>(() =>
      matching(companyId, accountId, { startDate, endDate }, COLUMNS),
    );
    return ledger(transactions, accountId);
  } catch (error) {
    throw failedTo('fetch transactions', error);
  }
}

/**
 * Both fetchers build their query here, so they agree on what belongs to an account: cancelled
 * transactions are left out, and a transfer counts for the account it leaves as well as for the
 * one it reaches.
 */
function matching(
  companyId: string,
  accountId: string,
  { startDate, endDate }: Period,
  columns: string,
  options?: { count: 'exact'; head: true },
) {
  let query = supabase
    .from('transactions')
    .select(columns, options)
    .eq('company_id', companyId)
    .neq('status', 'cancelled')
    .or(`account_id.eq.${accountId},to_account_id.eq.${accountId}`);
  if (startDate) query = query.gte('transaction_date', startDate);
  if (endDate) query = query.lte('transaction_date', endDate);
  // `ledger` adds up in the order in which the rows arrive, so oldest first is needed for a
  // balance that makes sense.
  return query.order('transaction_date').order('created_at');
}

/** One transaction seen from one cash or bank account. */
type AccountLedgerEntry = ReturnType<typeof ledger>[number];

/**
 * Expects rows in ledger order, and begins at 0 with each call. A receipt of 300 and then a
 * payment of 100 give running balances of 300 and 200.
 */
function ledger(transactions: Transaction[], accountId: string) {
  let balance = 0;
  return transactions.map((transaction) => {
    const columns = accountColumns(transaction, accountId);
    // Credit is money that came into the account, so it raises the balance, and debit lowers it.
    balance += columns.credit - columns.debit;
    return {
      id: transaction.id,
      date: transaction.transaction_date,
      transaction_number: transaction.transaction_number,
      transaction_type: transaction.transaction_type,
      transaction_subtype: transaction.transaction_subtype,
      reference: transaction.reference_number,
      description: transaction.description || transaction.narration,
      ...partyOf(transaction),
      ...columns,
      running_balance: balance,
      status: transaction.status,
      payment_method: transaction.payment_method,
    };
  });
}
