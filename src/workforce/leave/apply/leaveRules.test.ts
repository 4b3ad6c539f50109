import type { LeaveBalanceRecord } from '../../records';
import { balanceFigure, balanceSummaries, balanceWarning, workingDays } from './leaveRules';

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
  ['a leave that nothing is granted for', 0, 3, 3, 'taken'],
  ['the same, untouched', 0, 0, 0, 'remaining'],
  ['a leave that is used up', 5, 6, 0, 'remaining'],
])('the figure of %s', (_, opening_balance, used, days, word) => {
  const row = { leave_type_id: 'u', opening_balance, used, current_balance: opening_balance - used };
  expect(balanceSummaries([], [row as LeaveBalanceRecord]).map(balanceFigure)).toEqual([{ days, word }]);
});

const balance = (year: number, opening_balance: number, current_balance: number) =>
  ({ leave_type_id: 'a', year, opening_balance, current_balance }) as LeaveBalanceRecord;

test.each<[string, string, boolean | null, LeaveBalanceRecord[], string | null]>([
  ['2026-03-02', '2026-03-06', true, [balance(2026, 12, 3)], '3 days remaining for Annual. '],
  ['2026-03-02', '2026-03-06', null, [balance(2026, 12, 1)], '1 day remaining for Annual. '],
  ['2026-03-02', '2026-03-06', true, [balance(2026, 12, 5)], null],
  ['2026-03-02', '2026-03-06', false, [balance(2026, 12, 3)], null],
  ['2026-03-02', '2026-03-06', true, [balance(2026, 0, 0)], null],
  ['2026-03-02', '2026-03-06', true, [], null],
  // Two days of the old year and six of the new one.
  ['2026-12-30', '2027-01-08', true, [balance(2026, 30, 2), balance(2027, 30, 6)], null],
  [
    '2026-12-30',
    '2027-01-08',
    true,
    [balance(2026, 30, 1), balance(2027, 30, 6)],
    '1 day remaining for Annual. ',
  ],
  [
    '2026-12-30',
    '2027-01-08',
    true,
    [balance(2026, 30, 2), balance(2027, 30, 5)],
    '5 days remaining for Annual in 2027. ',
  ],
  // Nothing is granted for the new year yet.
  ['2027-01-04', '2027-02-26', true, [balance(2026, 30, 27)], '27 days remaining for Annual. '],
  ['2026-12-30', '2027-01-08', true, [balance(2026, 30, 7)], '7 days remaining for Annual. '],
])('a leave from %s to %s, paid: %s, with the balances %j', (start, end, is_paid, balances, warning) => {
  const type = { id: 'a', name: 'Annual', is_paid };
  expect(balanceWarning({ type, start, end }, balances, 2026)).toBe(
    warning && `You have ${warning}Submit anyway?`,
  );
});
