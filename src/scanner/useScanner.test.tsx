import { act, renderHook } from '@testing-library/react-native';
import { type EffectCallback, useEffect as mockEffect } from 'react';
import { useScanner } from './useScanner';

jest.mock('@react-navigation/native', () => ({
  // Runs the focus effect as a plain effect on mount, and again when its callback changes. Jest
  // lets a mock factory use an outside variable whose name starts with "mock".
  useFocusEffect: (effect: EffectCallback) => mockEffect(effect, [effect]),
}));
jest.mock('@/app/navigation/navigation', () => ({ useAppNavigation: () => ({ isFocused: () => true }) }));
jest.mock('@/app/notifications/useNoticeArrival', () => ({ useNoticeArrival() {} }));
jest.mock('@/app/access/navigationState', () => ({}));
// The selectors answer undefined, so without a company and role no permissions are fetched.
jest.mock('@/app/store', () => ({ useAppDispatch() {}, useAppSelector() {} }));
// The answer has no product id, so no enquiry is logged.
jest.mock('@/inventory/codes/resolveCode', () => ({
  scanQRCode: async ({ qrIdentifier }: { qrIdentifier: string }) => ({ success: true, name: qrIdentifier }),
}));
jest.mock('@/platform/vibrate', () => ({ vibrate() {} }));
jest.mock('@/sales/cart/enquiries', () => ({}));
jest.mock('@/sales/sessions/SessionContext', () => ({ useSession: () => ({}) }));
jest.mock('@/ui/read/useReturn', () => ({ useReturn() {} }));

test('a product whose sheet was closed comes back after two seconds before the camera, and another one at once', async () => {
  // The fake clock also drives Date.now, which the pause is measured with.
  jest.useFakeTimers();
  const { result } = renderHook(() => useScanner('sales'));
  /** What the sheet shows when the camera reads this code. */
  async function hold(code: string) {
    await act(async () => result.current.handleBarCodeScanned(code));
    return result.current.result?.name;
  }
  const close = () => act(() => result.current.closeSheet());

  expect(await hold('chair')).toBe('chair');
  close();
  expect(await hold('chair')).toBeUndefined();
  expect(await hold('lamp')).toBe('lamp');
  close();
  jest.advanceTimersByTime(1_900);
  expect(await hold('lamp')).toBeUndefined();
  // At exactly 2000 ms the pause is over, because the time must be below its end to count.
  jest.advanceTimersByTime(100);
  expect(await hold('lamp')).toBe('lamp');
});
