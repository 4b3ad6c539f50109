/*
 * Runs the position hook against a phone whose location is switched off, then on, with fake timers
 * in place of the half-minute waits.
 */
import { act, renderHook } from '@testing-library/react-native';
import { getCurrentPositionAsync } from 'expo-location';
import { useDriverPosition } from './usePositions';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/app/signin/useAuth', () => ({}));
jest.mock('@/ui/read/useRead', () => ({}));

test('a driver whose location is off is asked once to switch it on, and seen once he has done so', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'log').mockImplementation(() => {});
  const ask = jest.fn();
  const here = { coords: { latitude: 25, longitude: 55, accuracy: 10 } };
  let isOn = false;
  // Like the real call, this one may show the dialog unless told otherwise, so the hook has to
  // pass false on later readings to keep it away.
  jest
    .mocked(getCurrentPositionAsync)
    .mockImplementation(async ({ mayShowUserSettingsDialog = true } = {}) => {
      if (isOn) return here as never;
      if (mayShowUserSettingsDialog) ask();
      throw new Error('Location request failed due to unsatisfied device settings');
    });
  const { result } = renderHook(useDriverPosition);
  await act(() => jest.advanceTimersByTimeAsync(100_000));
  // Readings fall at 0, 30, 60 and 90 seconds, so a failed one doesn't stop the next.
  expect(getCurrentPositionAsync).toHaveBeenCalledTimes(4);
  expect(ask).toHaveBeenCalledTimes(1);
  isOn = true;
  // Moves the clock from 100 to 130 seconds, past the fifth reading at 120.
  await act(() => jest.advanceTimersByTimeAsync(30_000));
  expect(result.current).toMatchObject({ latitude: 25 });
});
