/*
 * Checks that the filter's dates follow the clock on a rerender, without the period being chosen
 * again.
 */
import { renderHook } from '@testing-library/react-native';
import { useLedgerFilters } from './useLedgerFilters';

test('a ledger that was left open overnight reaches to the new day', () => {
  // Months count from 0, so this is 31 March, an hour before midnight.
  jest.useFakeTimers({ now: new Date(2025, 2, 31, 23) });
  const { result, rerender } = renderHook(useLedgerFilters);
  expect(result.current).toMatchObject({ startDate: '2025-03-01', endDate: '2025-03-31' });
  jest.setSystemTime(new Date(2025, 3, 1, 8));
  rerender({});
  jest.useRealTimers();
  expect(result.current).toMatchObject({ startDate: '2025-04-01', endDate: '2025-04-01' });
});
