/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { insert } from '@/app/backend/commit/writes';
import { failedTo, isNoRow } from '@/app/backend/failures';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { cleanSearchText, holdsText } from '@/app/backend/searchText';
import { sumBy } from '@/ui/amounts/sums';
import type { CashBankAccountRecord, ChartAccountRecord, TransactionRecord } from '../records';
import { type NumberedPage, type PageNumber, readNumberedPage } from './numberedPages';

/**
 * Without `isActive`, active and inactive accounts come together. An `accountType` of 'all'
 * likewise sets no filter.
 */
interface AccountFilters extends PageNumber {
  companyId: string;
  search?: string;
  accountType?: 'all' | CashBankAccountRecord['account_type'];
  isActive?: boolean;
}

/** The company's cash and bank accounts by name. */
export async function fetchAccounts({
  companyId,
  page = 1,
  pageSize = 20,
  search = '',
  accountType = 'all',
  isActive,
}: AccountFilters): Promise<NumberedPage<CashBankAccountRecord>> {
  console.log('Fetching accounts for company:', companyId);
  // The check further down looks at the cleaned text, so a search of which nothing is left after
  // cleaning filters nothing.
  const text = cleanSearchText(search);
  return readNumberedPage(
    'accounts',
    page,
    pageSize,
    (columns, options) => {
      // Accounts may share a name, so the id comes second in the order and keeps the pages from
      // overlapping.
      let query = supabase
        .from('accounts')
        .select(columns, options)
        .eq('company_id', companyId)
        .order('account_name')
        .order('id');
      if (accountType !== 'all') query = query.eq('account_type', accountType);
      // Compared with undefined because false is a filter too: it asks for the inactive accounts
      // alone.
      if (isActive !== undefined) query = query.eq('is_active', isActive);
      if (!text) return query;
      const names = ['account_name', 'account_number', 'bank_name'];
      // One of the three columns is enough for a match, while the company, type and activity
      // filters must still hold.
      return query.or(holdsText(names, text));
    },
    '*',
  );
}

/**
 * Answers null when the company has no such account, which includes an id that belongs to another
 * company. Other failures are thrown.
 */
export async function fetchAccountById(
  companyId: string,
  accountId: string,
): Promise<(CashBankAccountRecord & { coa: ChartAccountRecord | null }) | null> {
  const { data, error } = await supabase
    .from('accounts')
    .select('*, coa:chart_of_accounts(*)')
    .match({ id: accountId, company_id: companyId })
    .single();
  // `single()` reports an error when no row matches. That case passes through here, and `data` is
  // then null.
  if (error && !isNoRow(error)) throw failedTo('fetch account', error);
  return data;
}

export const createAccount = (account: Partial<CashBankAccountRecord>): Promise<CashBankAccountRecord> =>
  trying('create account', async () => {
    const press = { on: ['new', 'account'], typed: account, counts: always } as const;
    // One write goes in, so the answer is a tuple of one row, the account as it was created.
    const [created] = await commit<[CashBankAccountRecord]>(press, [insert('accounts', account)]);
    return created;
  });

export const updateAccount = (id: string, changes: Partial<CashBankAccountRecord>) =>
  trying('update account', () =>
    commitEdits<CashBankAccountRecord>({ table: 'accounts', match: { id }, edits: changes }),
  );

/** Deactivates the account. Its row stays, since transactions name it. */
export async function deleteAccount(id: string): Promise<void> {
  // The account stays in `fetchAccounts` unless the caller asks for active ones, and
  // `fetchAccountStats` still counts it and its balance.
  await trying('delete account', () =>
    commitEdits({ table: 'accounts', match: { id }, edits: { is_active: false } }),
  );
}

/** Counts and sums over all accounts, inactive ones too, and what completed receipts and payments come to. */
export async function fetchAccountStats(companyId: string) {
  type Account = Pick<CashBankAccountRecord, 'id' | 'account_type' | 'is_active' | 'current_balance'>;
  // Without the accounts there are no stats, so a failure here is thrown, unlike one in the read
  // of the transactions below.
  const accounts = await trying('fetch account stats', () =>
    readAll<Account>(() =>
      supabase
        .from('accounts')
        .select('id, account_type, is_active, current_balance')
        .eq('company_id', companyId),
    ),
  );
  type Posted = Pick<TransactionRecord, 'id' | 'transaction_type' | 'amount'>;
  // A failure here becomes an empty list, so the account figures still arrive. Totals of 0 for
  // debits and credits can therefore mean that nothing was posted or that this read failed.
  const posted = await readAll<Posted>(() =>
    supabase
      .from('transactions')
      .select('id, transaction_type, amount')
      .match({ company_id: companyId, status: 'completed' }),
  ).catch((): Posted[] => []);

  const ofType = (type: string) => accounts.filter((account) => account.account_type === type).length;
  // Rows of other types add 0. With completed receipts of 300 and 200 and a payment of 100,
  // credits come to 500 and debits to 100; a transfer changes neither.
  const sum = (type: string) =>
    sumBy(posted, ({ transaction_type, amount }) => (transaction_type === type ? amount : 0));
  // The total balance adds up the balances stored on the accounts. It is not worked out from the
  // transactions, so it need not equal credits less debits.
  return {
    total_accounts: accounts.length,
    active_accounts: accounts.filter((account) => account.is_active).length,
    bank_accounts: ofType('bank'),
    cash_accounts: ofType('cash'),
    total_balance: sumBy(accounts, (account) => account.current_balance),
    total_debits: sum('payment'),
    total_credits: sum('receipt'),
  };
}
