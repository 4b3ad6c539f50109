import { availableActions, withRecent } from './quickActions';

test.each([
  ['Sales Manager', 'check-in leave-request'],
  ['guest', 'check-in leave-request'],
  ['salesman', 'new-order new-lead quick-quote collect-payment check-in leave-request'],
])('the shortcuts of "%s"', (role, ids) => {
  expect(
    availableActions(role, () => true)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids);
});

test('nobody is offered a screen that the role may not open', () => {
  expect(availableActions('admin', () => true)).toHaveLength(13);
  expect(availableActions('admin', (route) => route === 'Expenses').map(({ id }) => id)).toEqual([
    'new-expense',
    'petty-cash',
  ]);
});

test('the last five actions are remembered, each once', () => {
  expect(withRecent(['a', 'b', 'c', 'd', 'e'], 'c')).toEqual(['c', 'a', 'b', 'd', 'e']);
  expect(withRecent(['a', 'b', 'c', 'd', 'e'], 'f')).toEqual(['f', 'a', 'b', 'c', 'd']);
});
