import { priorityOf } from './approvalPriority';

const hours = (count: number) => new Date(count * 3_600_000).toISOString();
test.each([
  [25_000, null, 'high'],
  [10_000, null, 'medium'],
  [undefined, null, 'medium'],
  [25_000, hours(48), 'medium'],
  [1, hours(10), 'high'],
  [1, hours(-5), 'high'],
  [25_000, hours(100), 'high'],
])('an amount of %p, due %p, is %s', (amount, dueAt, priority) => {
  expect(priorityOf(amount, dueAt, 0)).toBe(priority);
});
