import type { LeaveBalanceRecord } from '../../records';
import { balanceFigure, balanceSummaries, balanceWarning, workingDays, workingDaysIn } from './leaveRules';

test.each([
  ['2025-03-08', '2025-03-09', 0],
  ['2025-03-07', '2025-03-10', 2],
  ['2025-03-10', '2025-03-10', 1],
  ['2025-03-10', '2025-03-07', 0],
  ['2025-01-01', '2025-12-31', 261],
])('%s to %s are %i working days', (start, end, days) => {
  expect(workingDays(start, end)).toBe(days);
});

test.each([
  ['2026-12-30', '2027-01-08', 2],
  ['2027-01-04', '2027-01-08', 0],
  ['2026-12-21', '2026-12-22', 2],
])('from %s to %s the balances of 2026 pay for %i days', (start, end, days) => {
  expect(workingDaysIn('2026', start, end)).toBe(days);
});

test.each([
  ['a leave that nothing is granted for', 0, 3, 3, 'taken'],
  ['the same, untouched', 0, 0, 0, 'remaining'],
  ['a leave that is used up', 5, 6, 0, 'remaining'],
])('the figure of %s', (_, opening_balance, used, days, word) => {
  const row = { leave_type_id: 'u', opening_balance, used, current_balance: opening_balance - used };
  expect(balanceSummaries([], [row as LeaveBalanceRecord]).map(balanceFigure)).toEqual([{ days, word }]);
});

test.each([
  [true, 12, 3, 'You have 3 days remaining for Annual. Submit anyway?'],
  [null, 12, 1, 'You have 1 day remaining for Annual. Submit anyway?'],
  [true, 12, 5, null],
  [false, 12, 3, null],
  [true, 0, 0, null],
])(
  'five days of a type that is paid: %s, with %i granted and %i left',
  (is_paid, entitled, remaining, warning) => {
    expect(
      balanceWarning({ name: 'Annual', is_paid }, { leave_type_id: 'a', entitled, remaining, used: 0 }, 5),
    ).toBe(warning);
  },
);
