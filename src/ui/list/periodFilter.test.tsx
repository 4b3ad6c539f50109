/*
 * Checks the period that `usePeriodFilter` takes from the route's parameters, and its text, with
 * `useRoute` mocked so that no navigator is needed.
 */
import { useRoute } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react-native';
import { formatRange, usePeriodFilter } from './periodFilter';

jest.mock('@react-navigation/native', () => ({ useRoute: jest.fn() }));

const openedWith = (params?: object) => {
  // The mocked value stays for later renders too, so the hook reads the same parameters again
  // after `clear`.
  jest.mocked(useRoute).mockReturnValue({ key: 'list', name: 'Invoices', params });
  return renderHook(usePeriodFilter).result;
};

test('a list opened for a period is bounded by its days until "Show all"', () => {
  const filter = openedWith({ from: '2025-03-01', to: '2025-03-31', periodLabel: 'This month' });
  // The expected moments are built from local date parts (month 2 is March), so the test holds in
  // whatever time zone it runs.
  expect(filter.current).toMatchObject({
    active: true,
    fromIso: new Date(2025, 2, 1).toISOString(),
    toIso: new Date(2025, 2, 31, 23, 59, 59, 999).toISOString(),
    rangeText: '1 Mar – 31 Mar',
  });
  act(() => filter.current.clear());
  expect(filter.current).toMatchObject({ active: false, from: undefined, fromIso: undefined, rangeText: '' });
  // The label comes straight from the parameters and outlives the period.
  expect(filter.current.label).toBe('This month');
});

test.each([
  [undefined],
  [{ from: '2025-03-01' }],
  [{ from: '2025-03-01', to: 'soon' }],
  [{ from: '2025-02-30', to: '2025-03-31' }],
])('%j is no period', (params) => {
  expect(openedWith(params).current).toMatchObject({
    active: false,
    label: 'Selected period',
    rangeText: '',
  });
});

test('one day stands alone, a whole year does not', () => {
  expect(formatRange('2025-03-07', '2025-03-07')).toBe('7 Mar');
  // The days are compared with their year, though the text leaves it out.
  expect(formatRange('2025-03-07', '2026-03-07')).toBe('7 Mar – 7 Mar');
});
