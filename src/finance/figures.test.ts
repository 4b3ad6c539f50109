/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { fetchInvoiceStats } from '@/accounting/invoices/invoiceQueries';
import { fetchLedgerScreenStats } from '@/accounting/ledger/ledgerEntries';
import { moveOffUtc } from '@/accounting/testRows';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import type { PageResult } from '@/ui/list/readPages';
import { type ExpenseListFilters, fetchExpensePage, fetchExpenseStats } from './expenses/expenseQueries';
import { summarizeExpenses, transformExpenseRow } from './expenses/expenseRows';
import { computeReferenceFinanceStats, fetchFinanceStats } from './hub/financeStats';
import { FINANCE_PERIOD_OPTIONS, periodAnchors } from './hub/periods';
import { type PaymentListFilters, periodStartDate } from './payments/paymentFilters';
import { fetchPaymentPage, fetchPaymentStats } from './payments/paymentQueries';
import { computeReferenceStats } from './payments/paymentStats';
import type { ListedTransaction } from './transactionRows';

/**
 * All tests share this company and the rows added to it, so a row inserted by one test is there
 * for those after it.
 */
const company_id = demoId('company:oasis');
/**
 * Reads the table directly, past the app's queries, to give the reference figures an independent
 * source.
 */
const rowsOf = <Row>(table: string) => sql<Row>(`select * from ${table} where company_id = $1`, [company_id]);

/**
 * Fetches page after page until none is left, in order, so that a test sees the whole list as a
 * user would who scrolls to its end.
 */
async function allPages(
  fetchPage: (page: number) => Promise<PageResult<ListedTransaction>>,
  page = 0,
): Promise<ListedTransaction[]> {
  const { rows, hasMore } = await fetchPage(page);
  return hasMore ? [...rows, ...(await allPages(fetchPage, page + 1))] : rows;
}

/**
 * The filters come last and so override the neutral defaults.
 */
const payments = (filters: Partial<PaymentListFilters>) =>
  allPages((page) =>
    fetchPaymentPage(company_id, page, {
      direction: 'all',
      status: 'all',
      subtype: 'all',
      period: 'all',
      search: '',
      ...filters,
    }),
  );

/**
 * Date.UTC carries over days and months out of range. On 2024-03-15, (-1, 0) gives 2024-01-31 and
 * (0, 0) gives 2024-02-29; in January, one month back leads to December of the year before.
 */
const dayOfMonth = (months: number, day: number) => {
  const [year = 0, month = 0] = tenantToday().split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 + months, day)).toISOString().slice(0, 10);
};
/**
 * The first and last day of last month with their neighbours outside it, so that a bound that is
 * off by one shows.
 */
const lastMonth = () => ({
  before: dayOfMonth(-1, 0),
  first: dayOfMonth(-1, 1),
  last: dayOfMonth(0, 0),
  after: dayOfMonth(0, 1),
});

/** What the demo company lacks: rows on the first and last day of each period, loans, rows without a subtype, and bills. */
beforeAll(async () => {
  await moveOffUtc(company_id);
  const spent = { transaction_type: 'payment', status: 'completed', is_expense: true };
  // An offset of -1 is tomorrow. The others lie on both sides of a limit: 6 days back is still
  // within the seven-day week, 7 no longer is.
  const rows = [
    ...[-1, 0, 1, 2, 6, 7, 8, 14, 15, 30, 31, 60, 61].map((days) => ({
      ...spent,
      transaction_date: shiftIsoDate(tenantToday(), -days),
    })),
    ...Object.values(lastMonth()).flatMap((transaction_date) => [
      { ...spent, transaction_date },
      { ...spent, transaction_date, status: 'cancelled' },
    ]),
    { ...spent, status: 'reversed' },
    { ...spent, status: 'pending' },
    { transaction_type: 'receipt', transaction_subtype: 'loan_received', status: 'completed', amount: 900 },
    { transaction_type: 'payment', transaction_subtype: 'loan_repayment', status: 'completed' },
    { transaction_type: 'journal', transaction_subtype: 'loan_received', status: 'completed' },
  ];
  // The numbering follows the order above: 13 single days, then 8 rows around last month, so
  // EDGE-21 is the reversed one. A test below searches for it, and a row put in before it would
  // shift the number. The differing amounts make a missed or doubled row show in the sums; a row's
  // own amount overrides them.
  await insert(
    'transactions',
    rows.map((row, n) => ({ company_id, transaction_number: `EDGE-${n}`, amount: 10.1 + n, ...row })),
  );
  // Ten bills, one due today and one due yesterday for each of the five statuses, each with 100
  // paid of 500.5.
  await sql(
    `insert into vendor_bills (company_id, bill_number, supplier_id, status, due_date, total_amount, amount_paid)
     select $1, status || days, (select id from suppliers where company_id = $1 limit 1), status, $2::date - days, 500.5, 100
     from unnest(array['unpaid', 'partial', 'overdue', 'paid', 'pending_approval']) status, generate_series(0, 1) days`,
    [company_id, tenantToday()],
  );
});

test.each(FINANCE_PERIOD_OPTIONS.map(({ key }) => key))(
  "the hub's figures are those of the rows: %s",
  async (period) => {
    const transactions = await rowsOf<ListedTransaction & { is_expense: boolean }>('transactions');
    // Counted here because the reference function takes the number of pending expenses as an
    // argument.
    const pending = transactions.filter(
      ({ is_expense, status }) => is_expense && status === 'pending',
    ).length;
    const { start, prevStart } = periodAnchors(period);
    expect(await fetchFinanceStats(company_id, period)).toEqual(
      computeReferenceFinanceStats(
        transactions,
        await rowsOf('invoices'),
        await rowsOf('vendor_bills'),
        pending,
        start,
        prevStart,
      ),
    );
  },
);

test.each(['all', 'today', 'week', 'month'] as const)(
  'the totals are those of the listed payments: %s',
  async (period) => {
    const stats = await fetchPaymentStats(company_id, period);
    // Two checks: against the rows that the list returns for the period, and against the whole
    // table cut at the period's start. The first ties the totals to the list, the second keeps
    // both from being wrong in the same way.
    expect(stats).toEqual(computeReferenceStats(await payments({ period })));
    expect(stats).toEqual(computeReferenceStats(await rowsOf('transactions'), periodStartDate(period)));
  },
);

test('each filter lists as many payments as the totals count', async () => {
  const stats = await fetchPaymentStats(company_id, 'month');
  const count = async (filters: Partial<PaymentListFilters>) =>
    (await payments({ period: 'month', ...filters })).length;
  // Covers each subtype that the stats report, whatever the data holds.
  for (const [subtype, tally] of Object.entries(stats.subtype_stats))
    expect(await count({ subtype })).toBe(tally.count);
  expect(await count({ direction: 'received', status: 'completed' })).toBe(stats.received_count);
  // Receipts without a subtype must not turn up among the other payments.
  expect(await count({ direction: 'received', subtype: 'other_payment' })).toBe(0);
  // Nothing is left of this search once it is cleaned, so it must act like no search at all.
  expect(await count({ search: ' (%,) ' })).toBe(stats.total_count);
  // The brackets and the comma are dropped and case is ignored; what remains finds EDGE-21, which
  // has no subtype and so belongs to "other_payment".
  expect(await count({ search: '(edge-21),', subtype: 'other_payment' })).toBe(1);
});

test("a search finds a party's or an invoice's payments, and fails rather than leave them out", async () => {
  // Made up front, so that the payments below can refer to the rows.
  const [customer_id, invoice_id, supplier_id] = [newId(), newId(), newId()];
  await insert('customers', [{ id: customer_id, company_id, name: 'Ziad Zogheib' }]);
  await insert('suppliers', [{ id: supplier_id, company_id, name: 'Zinc Works' }]);
  await insert('invoices', [{ id: invoice_id, company_id, invoice_number: 'INV-ZERO' }]);
  // Namesakes who never paid stand before them by name.
  await sql(
    "insert into customers (company_id, name) select $1, 'Ahmed Zogheib' from generate_series(1, 20)",
    [company_id],
  );
  const paid = { company_id, transaction_type: 'receipt', status: 'completed', amount: 5 };
  await insert('transactions', [
    { ...paid, transaction_number: 'A', customer_id },
    { ...paid, transaction_number: 'B', invoice_id },
    { ...paid, transaction_number: 'C', supplier_id, transaction_type: 'payment' },
  ]);
  // Gives the numbers of the payments found, so that the expectation shows exactly which ones came
  // back.
  const found = async (search: string) =>
    (await payments({ search })).map(({ transaction_number }) => transaction_number);
  expect(await Promise.all(['zogheib', 'inv-zero', 'zinc'].map(found))).toEqual([['A'], ['B'], ['C']]);

  // The counter goes up only for requests for transactions, so just the first of them is cut and
  // later ones go through. The search must still fail as a whole, since a list without the lost
  // part would look complete.
  let asked = 0;
  const network = cutNetwork('before it is sent', (request) => request === 'GET transactions' && !asked++);
  await expect(payments({ search: 'zinc' }).finally(network.restore)).rejects.toThrow(
    'Failed to fetch payments',
  );
});

test('what was booked last stands first, also among what bears the same day', async () => {
  // Joins the day and the time of booking into one text that sorts by day first, then by time.
  const booked = (await payments({})).map(
    ({ transaction_date, created_at }) => `${transaction_date} ${Date.parse(String(created_at))}`,
  );
  // Sorts a copy, because sort works in place and the list would otherwise be compared with
  // itself.
  expect(booked).toEqual([...booked].sort().reverse());
});

test("today is the company's, whatever day it is in UTC", async () => {
  const spent = await fetchExpensePage(company_id, 0, {
    period: 'today',
    category: 'all',
    status: 'all',
    search: '',
  });
  expect(spent.rows[0]?.transaction_date).toBe(tenantToday());
  // The list runs from newest to oldest, so its last row has the earliest date; if that is today,
  // nothing older slipped in.
  expect((await payments({ period: 'today' })).at(-1)?.transaction_date).toBe(tenantToday());
  expect(periodAnchors('today').start).toBe(tenantToday());
});

test('sums by age, account, status and category are empty where the backend answers null for them', async () => {
  const { fetch } = globalThis;
  // Every request gets the same answer, which has the null fields of all three reads at once. The
  // real fetch comes back in finally, so that a failure here doesn't spoil later tests.
  globalThis.fetch = async () =>
    Response.json({ aging: null, accounts: null, status_counts: null, categories: null });
  const ledger = { startDate: null, endDate: null, accountId: 'all' };
  const [invoices, lines, expenses] = await Promise.all([
    fetchInvoiceStats(company_id),
    fetchLedgerScreenStats(company_id, ledger),
    fetchExpenseStats(company_id),
  ]).finally(() => {
    globalThis.fetch = fetch;
  });
  expect([invoices.aging, lines.accounts]).toEqual([{}, []]);
  expect([expenses.status_counts, expenses.categories]).toEqual([{}, []]);
});

test('the figures of the expenses are those of the list under each filter', async () => {
  const listed = async (filters: Partial<ExpenseListFilters>) => {
    const rows = await allPages((page) =>
      fetchExpensePage(company_id, page, {
        period: 'all',
        category: 'all',
        status: 'all',
        search: '',
        ...filters,
      }),
    );
    // Counts all rows but sums only those that aren't void, as the stats do.
    return { count: rows.length, amount: summarizeExpenses(rows.map(transformExpenseRow)).amount };
  };
  const stats = await fetchExpenseStats(company_id);
  expect(await listed({})).toEqual({ count: stats.total_count, amount: stats.total_amount });
  for (const period of ['today', 'week', 'month'] as const)
    expect(await listed({ period })).toEqual(stats[period]);
  // The list has no filter for last month, so its rows are read directly. Between includes both
  // end days.
  const ofLastMonth = await sql<ListedTransaction>(
    'select * from transactions where company_id = $1 and is_expense and transaction_date between $2 and $3',
    [company_id, lastMonth().first, lastMonth().last],
  );
  expect(stats.prev_month_amount).toBe(summarizeExpenses(ofLastMonth.map(transformExpenseRow)).amount);
  // Makes sure that the loop below meets named categories as well as expenses without one.
  expect(stats.categories.map(({ name }) => name)).toEqual(
    expect.arrayContaining(['Rent', 'Salaries', 'Uncategorized']),
  );
  // A null id is turned into the word that the list's filter expects, as the filter sheet does.
  for (const { id, count, amount } of stats.categories)
    expect(await listed({ category: id ?? 'uncategorized' })).toEqual({ count, amount });
  expect((await listed({ status: 'pending' })).count).toBe(stats.status_counts.pending);
});
