/*
 * Checks icon name translation with its fallbacks, and the greeting on both sides of noon and five
 * o'clock.
 */
import { getGreeting, safeIconName } from './display';

test('icon names are translated where the other set differs', () => {
  expect([
    safeIconName(''),
    safeIconName(null, 'star'),
    safeIconName('people'),
    safeIconName('chevron-back'),
  ]).toEqual(['flash', 'star', 'account-group', 'chevron-back']);
});

test.each([
  [11, 59, 'Good Morning'],
  [12, 0, 'Good Afternoon'],
  [16, 59, 'Good Afternoon'],
  [17, 0, 'Good Evening'],
])('at %i:%i the greeting is %j', (hour, minute, expected) => {
  // Built from local parts, as `getHours` reads them, so the time zone doesn't matter.
  jest.useFakeTimers({ now: new Date(2025, 2, 7, hour, minute) });
  expect(getGreeting()).toBe(expected);
  jest.useRealTimers();
});
