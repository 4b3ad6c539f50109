/*
 * Freezes the clock at 16:05 on 7 March 2025 and checks the wordings around the points where one
 * gives way to the next.
 */
import {
  formatDateTime,
  formatDueDate,
  formatFullDate,
  formatRelativeTime,
  formatShortDate,
  isToday,
} from './dates';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
/**
 * Months count from 0, so 2 is March. Local parts keep the results the same in every time zone.
 */
const now = new Date(2025, 2, 7, 16, 5);

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test.each([
  [-10 * MINUTE, 'just now'],
  [MINUTE - 1, 'just now'],
  [MINUTE, '1m ago'],
  [HOUR, '1h ago'],
  [24 * HOUR - 1, '23h ago'],
  [30 * HOUR, 'yesterday'],
  [48 * HOUR, '2d ago'],
  [7 * 24 * HOUR, 'Feb 28'],
])('%i ms ago reads %j', (elapsed, expected) => {
  expect(formatRelativeTime(now.getTime() - elapsed)).toBe(expected);
});

// 9:00 is already past at 16:05 but still reads 'today', since whole calendar days are compared.
test.each([
  ['2025-03-06', 'overdue'],
  [new Date(2025, 2, 7, 9), 'today'],
  ['2025-03-08', 'tomorrow'],
  ['2025-03-13', 'in 6 days'],
  ['2025-03-14', 'Mar 14'],
  ['no date', ''],
  [null, ''],
])('due %p reads %j', (due, expected) => {
  expect(formatDueDate(due)).toBe(expected);
});

// JavaScript itself reads such a text as midnight UTC, which is still 6 March in the Americas.
test('a plain date is the same calendar day everywhere', () => {
  expect(formatShortDate('2025-03-07')).toBe('Mar 7');
  expect(formatFullDate('2025-03-07')).toBe('March 7, 2025');
  expect(isToday('2025-03-07')).toBe(true);
  expect(isToday('2025-03-06')).toBe(false);
});

test('the time of day stands in the 12-hour clock', () => {
  expect(formatDateTime(now)).toBe('Mar 7, 4:05 PM');
  expect(formatDateTime(new Date(2025, 2, 7, 0, 30))).toBe('Mar 7, 12:30 AM');
  expect(formatDateTime(new Date(2025, 2, 7, 12))).toBe('Mar 7, 12:00 PM');
});
