/*
 * Pins down the arithmetic and date rules of bills with plain values and no backend: comparing
 * totals, deriving missing amounts, and deciding which bills count as overdue.
 */
import { filterBills, isLate, summarise } from '../list/billList';
import { matchLook } from '../list/billLooks';
import type { VendorBillRecord } from '../records';
import { extractedAmounts, receiptAmounts } from './amounts';
import { compareTotals } from './matchRules';

// The rows sit on the limits. A gap of 0.009 still agrees and 0.01 doesn't. Against an order of
// 1000, a variance of 50 is not above 5 percent and stays low, 100 is not above 10 percent and
// stays medium, and 100.01 is high. A null order agrees with everything, so it yields no
// discrepancy.
test.each([
  [1000, 1000, 1000.009, 'matched', undefined],
  [1000, 1000, 1000.01, 'partial', 'low'],
  [1000, 1050, 1050, 'partial', 'low'],
  [1000, 900, 900, 'partial', 'medium'],
  [1000, 950, 1100.01, 'mismatch', 'high'],
  [0, 1, 1, 'partial', 'high'],
  [null, 500, 500, 'matched', undefined],
  [null, 400, 500, 'partial', undefined],
])('order %s, receipt %s and bill %s are %s', (order, receipt, bill, status, severity) => {
  const match = compareTotals(order, receipt, bill);
  expect([match.status, match.discrepancies[0]?.severity]).toEqual([status, severity]);
});

test('a difference names the order as it reads, without traces of binary arithmetic', () => {
  const { discrepancies } = compareTotals(314.96849999999995, 314.97, 104.99);
  expect(discrepancies).toMatchObject([{ po_value: 314.97, variance: -209.98 }]);
});

// 3 × 33.335 is 100.005, rounded to 100.01 before the tax of 5 percent is taken from it.
test('missing amounts follow from the others, in cents', () => {
  const line = { accepted_qty: 3, unit_price: 33.335, tax_percent: 5, line_total: null };
  expect(receiptAmounts([line])).toEqual({ subtotal: 100.01, tax_amount: 5, total_amount: 105.01 });
  expect(extractedAmounts({ total_amount: 105, tax_amount: 5 })).toMatchObject({ subtotal: 100 });
  expect(extractedAmounts({ tax_amount: 5 })).toBeNull();
});

test('only a bill that is still to be paid is overdue, from the day after its due date', () => {
  const bills = [
    ['unpaid', '2026-05-10'],
    ['unpaid', '2026-05-09'],
    ['partial', '2026-05-09'],
    ['paid', '2026-05-09'],
    ['cancelled', '2026-05-09'],
    ['pending_approval', '2026-05-09'],
  ].map(
    ([status, due_date], n) =>
      ({ bill_number: `B-${n}`, status, due_date, total_amount: 100.1, amount_paid: 40 }) as VendorBillRecord,
  );
  // Today is the first bill's due date, so it isn't overdue yet. Two unpaid bills and the partly
  // paid one owe 60.10 each, 180.30 together.
  const { tabs, unpaid, due } = summarise(bills, '2026-05-10');
  expect([tabs.map(({ count }) => count), unpaid, due]).toEqual([[6, 1, 2, 1, 1], 3, 180.3]);
  expect(filterBills(bills, '2026-05-10', 'overdue', 'b-2')).toEqual([bills[2]]);
  // One that waits for approval is red, too.
  const late = bills.filter((bill) => isLate('2026-05-10', bill));
  expect(late.map(({ status }) => status)).toEqual(['unpaid', 'partial', 'pending_approval']);
});

test('a bill that has not been compared is no mismatch', () => {
  expect(matchLook({ match_status: 'pending' } as VendorBillRecord)).toBeNull();
});
