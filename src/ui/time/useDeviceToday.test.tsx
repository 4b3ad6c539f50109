/*
 * Starts the hook a minute before midnight and reads its day after each step.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useDeviceToday } from './useDeviceToday';

test('the day moves on at every midnight', () => {
  jest.useFakeTimers({ now: new Date(2025, 2, 12, 23, 59) });
  const { result } = renderHook(useDeviceToday);
  // The last step, a whole day, shows that the alarm was set again.
  const days = [59_000, 1_000, 86_400_000].map((ms) => {
    act(() => void jest.advanceTimersByTime(ms));
    return result.current;
  });
  jest.useRealTimers();
  expect(days).toEqual(['2025-03-12', '2025-03-13', '2025-03-14']);
});
