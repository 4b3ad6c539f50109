/*
 * Checks the wordings against a fixed noon handed in as `now`.
 */
import { dueText } from './dueText';

const now = new Date(2026, 2, 5, 12).getTime();
const at = (hours: number) => new Date(now + hours * 3_600_000).toISOString();

// Half an hour late is 30 minutes, and 30 / 60 rounds down to 0h.
test.each([
  [-0.5, '0h overdue'],
  [-72, '3d overdue'],
  [0.5, 'due in 30m'],
  [1.5, 'due in 1h'],
  [48, 'due 7 Mar'],
])('work due in %d hours', (hours, text) => {
  expect(dueText(at(hours), now)?.text).toBe(text);
});

test('work without a date says nothing of it', () => {
  expect([dueText(null), dueText('soon')]).toEqual([null, null]);
});
