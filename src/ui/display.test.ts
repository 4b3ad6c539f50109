import { getGreeting, getInitials, normalizeRoute, safeIconName } from './display';

test('route names from outside lead to the app’s own routes', () => {
  const routes = ['Receivables', 'POSSessions', 'Invoices', 'receivables', 'constructor', ''].map(
    normalizeRoute,
  );
  expect(routes).toEqual(['Invoices', 'Invoices', 'Invoices', 'receivables', 'constructor', '']);
});

test('icon names are translated where the other set differs', () => {
  expect([
    safeIconName(''),
    safeIconName(null, 'star'),
    safeIconName('people'),
    safeIconName('chevron-back'),
  ]).toEqual(['flash', 'star', 'account-group', 'chevron-back']);
});

test('initials are the first letters of two words', () => {
  expect(['anna maria lopez', 'x', ' ravi  kumar', '𠮷田\tken'].map((name) => getInitials(name))).toEqual([
    'AM',
    'X',
    'RK',
    '𠮷K',
  ]);
});

test.each([
  [11, 59, 'Good Morning'],
  [12, 0, 'Good Afternoon'],
  [16, 59, 'Good Afternoon'],
  [17, 0, 'Good Evening'],
])('at %i:%i the greeting is %j', (hour, minute, expected) => {
  jest.useFakeTimers({ now: new Date(2025, 2, 7, hour, minute) });
  expect(getGreeting()).toBe(expected);
  jest.useRealTimers();
});
