/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { cleanSearchText, holdsText } from '@/app/backend/searchText';
import type { CashBankAccountRecord, ChartAccountRecord, TransactionRecord } from '../records';
import { generalColumns } from './ledgerColumns';
import { type NumberedPage, type PageNumber, readNumberedPage } from './numberedPages';
import { partyOf, type WithParty } from './transactionParty';

/**
 * Filters add up: a transaction must pass each one that is set. Empty dates, an empty `coaId` and
 * the type 'all' set none.
 */
interface GeneralLedgerFilters extends PageNumber {
  companyId: string;
  search?: string;
  transactionType?: 'all' | TransactionRecord['transaction_type'];
  startDate?: string | null;
  endDate?: string | null;
  /** Keeps the transactions that have this chart account as their main or their contra account. */
  coaId?: string | null;
}

/**
 * The joined rows are null where a transaction names no account, chart account or order, so
 * readers need a fallback for each.
 */
interface Transaction extends TransactionRecord, WithParty {
  account: Pick<CashBankAccountRecord, 'account_name' | 'account_type'> | null;
  coa: Pick<ChartAccountRecord, 'account_code' | 'account_name' | 'account_type' | 'account_subtype'> | null;
  sales_order: { order_number: string; grand_total: number | null } | null;
}

/**
 * A transaction carries two cash or bank account ids and two chart account ids, so the hint after
 * `!` says which one the join follows. The names before the colons must match the fields of
 * `Transaction`. `generalColumns` needs the order's `grand_total`.
 */
const COLUMNS = `*,
  account:accounts!transactions_account_id_fkey(account_name, account_type),
  coa:chart_of_accounts!coa_id(account_code, account_name, account_type, account_subtype),
  customer:customers(name), supplier:suppliers(name), sales_order:sales_orders(order_number, grand_total)`;

/** All transactions of the company with their debit and credit columns, newest first. */
export async function fetchGeneralLedger({
  companyId,
  page = 1,
  pageSize = 50,
  search = '',
  transactionType = 'all',
  startDate,
  endDate,
  coaId,
}: GeneralLedgerFilters): Promise<NumberedPage<GeneralLedgerEntry>> {
  console.log('Fetching general ledger for company:', companyId);
  const text = cleanSearchText(search);
  const { data, ...numbers } = await readNumberedPage<Transaction>(
    'transactions',
    page,
    pageSize,
    (columns, options) => {
      // Newest first, with the id last so that rows of the same date and creation time keep their
      // place from page to page.
      let query = supabase
        .from('transactions')
        .select(columns, options)
        .eq('company_id', companyId)
        .neq('status', 'cancelled')
        .order('transaction_date', { ascending: false })
        .order('created_at', { ascending: false })
        .order('id', { ascending: false });
      if (transactionType !== 'all') query = query.eq('transaction_type', transactionType);
      if (startDate) query = query.gte('transaction_date', startDate);
      if (endDate) query = query.lte('transaction_date', endDate);
      // This `or` and the one for the search stay separate conditions. A row must have the chart
      // account on one of its two sides and also match the text.
      if (coaId) query = query.or(`coa_id.eq.${coaId},contra_coa_id.eq.${coaId}`);
      if (!text) return query;
      // The search covers the transaction's own columns. A customer's, supplier's or account's
      // name finds nothing here.
      const names = ['transaction_number', 'description', 'reference_number'];
      return query.or(holdsText(names, text));
    },
    COLUMNS,
  );
  // Each row becomes an entry by itself. There is no running balance, so neither the order nor the
  // page affects an entry's figures.
  return { ...numbers, data: data.map(generalLedgerEntry) };
}

type GeneralLedgerEntry = ReturnType<typeof generalLedgerEntry>;

/**
 * A missing account shows as 'Unknown' of type 'other', while a missing chart account leaves its
 * fields null. An empty description gives way to the narration. The debit and credit come from
 * `generalColumns`, which can look into the joined order: a journal with amount 0 and an order
 * total of 900 shows a debit of 900. `originalEntry` is the same object that was read, so changing
 * it changes the row itself.
 */
function generalLedgerEntry(transaction: Transaction) {
  const { account, coa } = transaction;
  return {
    id: transaction.id,
    date: transaction.transaction_date,
    transaction_number: transaction.transaction_number,
    transaction_type: transaction.transaction_type,
    transaction_subtype: transaction.transaction_subtype,
    account_id: transaction.account_id,
    account_name: account?.account_name ?? 'Unknown',
    account_type: account?.account_type ?? 'other',
    coa_id: transaction.coa_id,
    coa_code: coa?.account_code ?? null,
    coa_name: coa?.account_name ?? null,
    coa_type: coa?.account_type ?? null,
    coa_subtype: coa?.account_subtype ?? null,
    contra_coa_id: transaction.contra_coa_id,
    reference: transaction.reference_number,
    description: transaction.description || transaction.narration,
    ...partyOf(transaction),
    customer_id: transaction.customer_id,
    supplier_id: transaction.supplier_id,
    employee_id: transaction.employee_id,
    sales_order_id: transaction.sales_order_id,
    expense_category_id: transaction.expense_category_id,
    ...generalColumns(transaction),
    status: transaction.status,
    payment_method: transaction.payment_method,
    originalEntry: transaction,
  };
}
