/*
 * Checks the role filter and the recent list by exact ids and order.
 */
import { availableActions, withRecent } from './quickActions';

// "Sales Manager" differs from the key "sales_manager", so it gets just the shortcuts for
// everybody.
test.each([
  ['Sales Manager', 'check-in leave-request'],
  ['guest', 'check-in leave-request'],
  ['salesman', 'new-order new-lead quick-quote collect-payment check-in leave-request'],
])('the shortcuts of "%s"', (role, ids) => {
  const offered = availableActions(role).map(({ id }) => id);
  expect(offered.join(' ')).toBe(ids);
});

test('an administrator is offered every shortcut', () => {
  expect(availableActions('admin')).toHaveLength(13);
});

test('the last five actions are remembered, each once', () => {
  // A repeated id moves to the front; a new one pushes out the oldest.
  expect(withRecent(['a', 'b', 'c', 'd', 'e'], 'c')).toEqual(['c', 'a', 'b', 'd', 'e']);
  expect(withRecent(['a', 'b', 'c', 'd', 'e'], 'f')).toEqual(['f', 'a', 'b', 'c', 'd']);
});
