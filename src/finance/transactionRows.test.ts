/** @jest-environment ./backend/testing/environment.ts */
import { setTenantTimezone } from '@/app/company/tenantClock';
import { categoryVisual } from './expenses/categoryVisual';
import { transformExpenseRow } from './expenses/expenseRows';
import { periodAnchors, trendPct } from './hub/periods';
import { transformRecentTransaction } from './hub/recentTransactions';
import { periodStartDate } from './payments/paymentFilters';
import { transformTransactionRow } from './payments/paymentRows';

// Each of the three transforms must turn a row like this into a listable item, not throw or drop
// it.
test('a row that lacks nearly everything is still listed', () => {
  // 'abc' is no number and 'posted' is no key of TRANSACTION_STATUS_KEYS, so knownStatus falls
  // back to 'completed'. The empty lists are joins that found nothing.
  const row = {
    id: '1',
    amount: 'abc',
    status: 'posted',
    customer: [],
    expense_category: [],
    created_at: '2026-03-07T22:00:00Z',
  };
  const filledIn = { transaction_number: '—', amount: 0, status: 'completed' };
  expect(transformTransactionRow(row)).toMatchObject({
    ...filledIn,
    subtype: 'other_payment',
    entity_name: null,
  });
  expect(transformExpenseRow(row)).toMatchObject({
    ...filledIn,
    description: '',
    category_name: 'Uncategorized',
  });
  // Without a transaction_date the day is taken from created_at.
  expect(transformRecentTransaction(row)).toMatchObject({
    ...filledIn,
    title: 'Transaction',
    date: '2026-03-07',
  });
});

test('a row is called by its party, else by its own words', () => {
  // An empty description counts as none, so the words must come from the subtype.
  const row = { id: '1', amount: '12.50', transaction_subtype: 'expense_paid', description: '' };
  // One party comes as a list and the other alone, the two forms that Joined allows. With both
  // present the customer wins.
  const parties = { customer: [{ name: 'Noor' }], supplier: { name: 'Teak Ltd' } };
  expect(transformTransactionRow({ ...row, ...parties })).toMatchObject({
    amount: 12.5,
    entity_type: 'customer',
    entity_name: 'Noor',
  });
  expect(transformRecentTransaction(row).title).toBe('Expense Paid');
  // Spaces alone count as an empty description too. This list writes "Expense paid" where the
  // recent transactions write "Expense Paid".
  expect(transformExpenseRow({ ...row, description: '  ' }).description).toBe('Expense paid');
});

// The exact spelling matters: 'uncategorized' and 'Uncategorized' share an icon but not a colour.
test.each([
  ['Rent', '#A855F7', 'home'],
  ['Fuel Charges', '#A855F7', 'truck'],
  ['Bank Charges', '#10B981', 'credit-card'],
  ['uncategorized', '#6366F1', 'tag'],
  ['Uncategorized', '#6B7280', 'tag'],
])('the category %s keeps its look', (name, color, icon) =>
  expect(categoryVisual(name)).toMatchObject({ color, icon }),
);

test("periods are counted from the company's day, also when it is still yesterday elsewhere", () => {
  setTenantTimezone('Asia/Dubai');
  // This moment is 22:00 on 7 March in UTC, so days counted in UTC would start one too early.
  jest.useFakeTimers({ now: new Date('2026-03-08T02:00:00+04:00') });
  expect(periodAnchors('today')).toEqual({ start: '2026-03-08', prevStart: '2026-03-07' });
  expect(periodAnchors('week')).toEqual({ start: '2026-03-01', prevStart: '2026-02-22' });
  // Here a month is 30 days back from 8 March, which is 6 February, and 'all' has no start.
  expect(['today', 'month', 'all'].map(periodStartDate)).toEqual(['2026-03-08', '2026-02-06', null]);
  // Otherwise the faked clock would stay on for the test below.
  jest.useRealTimers();
});

test('a trend has the sign of the change, and there is none from zero', () => {
  // The change is divided by the size of the earlier figure: (150 + 100) / 100 is 250 %. Dividing
  // by -100 itself would turn that gain into a loss.
  expect([trendPct(150, -100), trendPct(-50, 100), trendPct(5, 0)]).toEqual([250, -150, null]);
});
