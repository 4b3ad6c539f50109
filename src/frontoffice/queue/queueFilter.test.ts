/*
 * Checks which filters keep a session that was transferred late in the evening, and on which day
 * the queue begins.
 */
import type { SessionListItem } from '../sessions/sessionListItem';
import { passesFilter, type QueueFilter, queueStart } from './queueFilter';

/**
 * Months count from 0, so this is 4 March at 23:30 local time; in UTC it may already be the 5th,
 * yet the filter must go by the local day.
 */
const session = {
  status: 'transferred',
  started_at: new Date(2025, 2, 4, 23, 30).toISOString(),
  customer_name: 'Ana',
  customer_code: 'CUS-7',
  salesman_name: 'Omar',
  salesman_code: 'EMP-2',
} as SessionListItem;

test.each<[Partial<QueueFilter>, boolean]>([
  [{ status: 'completed', day: '2025-03-04', search: '  ' }, true],
  [{ status: 'active' }, false],
  [{ day: '2025-03-05' }, false],
  [{ search: 'cus-7' }, true],
  [{ search: 'omar' }, false],
  [{ search: 'emp-2', mode: 'employee' }, true],
])('%j keeps the session: %s', (filter, kept) => {
  expect(passesFilter(session, { status: 'all', day: null, search: '', mode: 'customer', ...filter })).toBe(
    kept,
  );
});

test('the queue reaches back two months, over the turn of the year', () => {
  // 30 April reaches back to 1 February, though February has no 30th.
  expect([new Date(2025, 0, 10), new Date(2025, 3, 30)].map(queueStart)).toEqual([
    '2024-11-01',
    '2025-02-01',
  ]);
});
