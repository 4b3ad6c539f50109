/** @jest-environment ./backend/testing/environment.ts */
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { fetchJournalDetail, fetchLedgerEntryPage, fetchLedgerScreenStats } from '../ledger/ledgerEntries';
import { getLedgerDateRange, transformLedgerRow } from '../ledger/ledgerRows';
import { createTransaction } from '../posting/posting';
import { openBooks } from '../testRows';
import { fetchAccountTransactions, fetchAllAccountTransactions } from './accountLedger';
import { fetchAccountById, fetchAccountStats, fetchAccounts } from './accounts';
import { fetchGeneralLedger } from './generalLedger';
import { fetchCustomerLedger } from './partyLedgers';

// fetchCustomerLedger logs every call, so the log is silenced for the whole file to keep the test
// output readable.
beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
});

// One receipt is followed through four readings: the page of ledger lines, the sums above it, an
// empty neighbouring day, and the journal behind a line.
test('the ledger shows both sides of a receipt, its sums, and its journal', async () => {
  const books = await openBooks();
  // Only 60 of the order's 100 is paid, so a ledger that showed the order's amount instead of the
  // receipt's would fail. The date is fixed because the filters below are set to that very day.
  const receipt = { ...books.receipt(await books.order(100), 60), transaction_date: '2025-03-31' };
  const { transaction_number } = await createTransaction(receipt);

  // Start and end are the same day, the receipt's own, so both bounds must be inclusive for
  // anything to be found.
  const everything = {
    direction: 'all',
    status: 'all',
    accountId: 'all',
    startDate: '2025-03-31',
    endDate: '2025-03-31',
  } as const;
  // The stray parenthesis has a meaning in the backend's filter syntax and the name is in lower
  // case; both lines of Noor Haddad's receipt must come back all the same.
  const page = await fetchLedgerEntryPage(books.companyId, 0, { ...everything, search: '(noor' });
  expect(page.hasMore).toBe(false);
  // Sorting by debit puts the cash line (60) before the receivable line, whatever order the page
  // came in. The journal lookup further down relies on rows[0] being there.
  const rows = page.rows.map(transformLedgerRow).sort((a, b) => b.debit_amount - a.debit_amount);
  expect(rows).toMatchObject([
    {
      debit_amount: 60,
      account_name: 'Cash on Hand',
      journal_number: `SJ-${transaction_number}`,
      party_name: 'Noor Haddad',
    },
    {
      credit_amount: 60,
      account_name: 'Receivable',
      sourceDocument: expect.stringMatching(/^invoice · INV-/),
    },
  ]);
  // Filtering by cash narrows the count and the sums to the single debit of 60, but the list of
  // accounts still names the receivable, so it must be built without regard to the account filter.
  const ofCash = { ...everything, accountId: books.cash };
  expect(await fetchLedgerScreenStats(books.companyId, ofCash)).toEqual({
    total_count: 1,
    total_debit: 60,
    total_credit: 0,
    status_counts: { posted: 1 },
    accounts: [
      { id: books.cash, code: '1010', name: 'Cash on Hand', entry_count: 1 },
      { id: books.receivable, code: '1200', name: 'Receivable', entry_count: 1 },
    ],
  });
  // Each range misses the receipt by one day, on one side or the other. The page and the sums must
  // agree that nothing is there, so both have to apply the dates.
  for (const otherDays of [{ startDate: '2025-04-01' }, { endDate: '2025-03-30' }]) {
    const filters = { ...everything, ...otherDays, search: '' };
    expect((await fetchLedgerEntryPage(books.companyId, 0, filters)).rows).toEqual([]);
    expect(await fetchLedgerScreenStats(books.companyId, filters)).toMatchObject({ total_count: 0 });
  }
  const journal = await fetchJournalDetail(books.companyId, rows[0]?.journal_id ?? '');
  expect(journal.lines.map(({ direction }) => direction)).toEqual(['debit', 'credit']);
  // The journal's id is right but the company is a fresh one, so the read must be bound to the
  // company and throw rather than answer with another company's journal.
  await expect(fetchJournalDetail(newId(), journal.id)).rejects.toThrow('Failed to fetch journal');
});

// Weeks begin on Sunday: 2024-06-15 is a Saturday and reaches back to the 9th, while the 16th is
// itself a Sunday and begins its own week. The first of a month is likewise the start of its
// month.
test.each([
  ['week', '2024-06-15', '2024-06-09'],
  ['week', '2024-06-16', '2024-06-16'],
  ['month', '2024-03-01', '2024-03-01'],
  ['today', '2024-03-31', '2024-03-31'],
] as const)('the %s up to %s begins on %s', (period, end, start) => {
  // Noon without an offset is read as local time, which keeps the day the same in whatever time
  // zone the test runs.
  expect(getLedgerDateRange(period, new Date(`${end}T12:00`))).toEqual({ start, end });
});

describe('with more transactions than one answer holds', () => {
  let books: Awaited<ReturnType<typeof openBooks>>;
  // The ids are made up front because the transactions inserted below must point to both accounts.
  const [till, bank] = [newId(), newId()];

  beforeAll(async () => {
    books = await openBooks();
    const account = { company_id: books.companyId, coa_id: books.cash, current_balance: 10 };
    await insert('accounts', [
      { ...account, id: till, account_name: 'Till', account_type: 'cash', is_active: true },
      { ...account, id: bank, account_name: 'Emirates, current', account_type: 'bank', is_active: false },
    ]);
    // The 1100 receipts of 1 share a date, so their order among themselves may vary without
    // changing any expected balance.
    await sql(
      `insert into transactions (company_id, customer_id, account_id, coa_id, transaction_number, transaction_type, amount, status, transaction_date)
      select $1, $2, $3, $4, 'RCT-' || n, 'receipt', 1, 'completed', '2025-01-01' from generate_series(1, 1100) n`,
      [books.companyId, books.customerId, till, books.cash],
    );
    // Dated a day after the receipts, so that these come last in a ledger sorted by date.
    const other = {
      company_id: books.companyId,
      amount: 50,
      transaction_date: '2025-01-02',
      account_id: till,
    };
    // PMT-2 differs from PMT-1 only in its number and its cancelled status, so counting it would
    // shift the totals by 50. TRF-1 names no customer and must stay off the customer's ledger.
    await insert('transactions', [
      {
        ...other,
        transaction_number: 'PMT-1',
        transaction_type: 'payment',
        customer_id: books.customerId,
        status: 'completed',
      },
      {
        ...other,
        transaction_number: 'PMT-2',
        transaction_type: 'payment',
        customer_id: books.customerId,
        status: 'cancelled',
      },
      {
        ...other,
        transaction_number: 'TRF-1',
        transaction_type: 'transfer',
        to_account_id: bank,
        status: 'completed',
      },
    ]);
  });

  test("a customer's balance counts them all, but for cancelled ones", async () => {
    const { companyId, customerId } = books;
    // 1100 receipts and PMT-1 make 1101 entries, or 23 pages of 50. Page 23 starts at offset 1100
    // and holds just the last entry, whose balance is -1100 + 50 = -1050.
    const { data, ...numbers } = await fetchCustomerLedger({ companyId, customerId, page: 23 });
    expect(numbers).toEqual({ total: 1101, page: 23, pageSize: 50, totalPages: 23 });
    expect(data).toMatchObject([
      { entry_number: 'PMT-1', balance: -1050, account_name: 'Till', description: 'Payment' },
    ]);
  });

  test("an account's balance runs through its whole ledger, and from 0 on each page", async () => {
    const { companyId } = books;
    const ledger = await fetchAllAccountTransactions(companyId, till);
    // The till has 1100 receipts, PMT-1 and TRF-1, hence 1102 rows, and ends at 1100 - 50 - 50 =
    // 1000.
    expect([ledger.length, ledger.at(-1)?.running_balance]).toEqual([1102, 1000]);
    const page = await fetchAccountTransactions({ companyId, accountId: till, page: 2 });
    // A single page sums from 0 again, so the first receipt on page 2 shows 1 and not the sum
    // carried over from page 1.
    expect([page.total, page.data[0]?.running_balance]).toEqual([1102, 1]);
    // The bank is named only as the transfer's to_account_id, so its ledger must look there too
    // and show the money as coming in.
    const ofBank = await fetchAccountTransactions({ companyId, accountId: bank });
    expect(ofBank.data).toMatchObject([{ credit: 50, transaction_number: 'TRF-1' }]);
  });

  test('the general ledger and the accounts are found by name, and counted whole', async () => {
    const { companyId, cash } = books;
    // Of the numbers 1 to 1100, only RCT-110 and RCT-1100 begin this way, and the case of the
    // letters must not matter.
    const ledger = await fetchGeneralLedger({ companyId, coaId: cash, search: 'rct-110' });
    expect(ledger).toMatchObject({
      total: 2,
      data: [{ coa_code: '1010', credit: 1 }, { account_name: 'Till' }],
    });
    // A comma separates conditions in the backend's filter syntax, so this search works only if it
    // is passed on as plain text.
    expect((await fetchAccounts({ companyId, search: 'emirates,' })).data).toMatchObject([{ id: bank }]);
    expect((await fetchAccounts({ companyId, isActive: true })).total).toBe(1);
    expect(await fetchAccountById(companyId, till)).toMatchObject({ coa: { account_code: '1010' } });
    // The balance agrees with the 10 held by each of the two accounts plus credits less debits: 20
    // + 1100 - 50 = 1070.
    expect(await fetchAccountStats(companyId)).toEqual({
      total_accounts: 2,
      active_accounts: 1,
      bank_accounts: 1,
      cash_accounts: 1,
      total_balance: 1070,
      total_debits: 50,
      total_credits: 1100,
    });
  });
});
