/*
 * Checks the due and overdue texts against a fixed clock, so the results do not depend on the day
 * of the run.
 */
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { dueLine, overdueLine } from './inboxCardTexts';

const now = new Date(2026, 2, 5, 12).getTime();
const HOUR = 3_600_000;
const at = (hours: number) => new Date(now + hours * HOUR).toISOString();

// Days are rounded up: 12 hours ahead is 0.5, so 1, tomorrow; 12 hours ago is -0.5, so 0, today;
// 30 hours ago is -1.25, so -1, yesterday.
test.each([
  [12, 'Due tomorrow'],
  [-12, 'Due today'],
  [-30, 'Due yesterday'],
  [24 * 5, 'Due Mar 10'],
])('a card due in %i hours', (hours, line) => {
  expect(dueLine(at(hours), now)).toBe(line);
});

const approval = (rest: Partial<InboxItem>) => ({ type: 'approval', ...rest }) as InboxItem;

// Overdue days are rounded down: 60 hours make 2, and 12 hours make 0, which gives no line.
test.each([
  [approval({ runtime: { band: 'high', why: ['Large amount', 'Overdue by a day'] } }), 'Overdue by a day'],
  [approval({ context: { dueDate: at(-60) } }), '2d overdue'],
  [approval({ context: { dueDate: at(-12) } }), null],
  [approval({}), null],
  [{ ...approval({ context: { dueDate: at(-60) } }), type: 'task' }, null],
])('why an approval is late, case %#', (item, line) => {
  expect(overdueLine(item, now)).toBe(line);
});
