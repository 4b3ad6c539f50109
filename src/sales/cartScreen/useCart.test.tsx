/*
 * Runs the hook over the real cart store, with only the backend read, session, sign-in and
 * navigation replaced. It first lets the reads fail, then succeed, then fail again out of focus,
 * and counts the reads and session refreshes after reconnecting.
 */
import { onlineManager } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { getBucketV2 } from '../cart/cart';
import { useCart } from './useCart';

const mockNavigation = { isFocused: jest.fn(() => true) };
jest.mock('@react-navigation/native', () => ({
  useFocusEffect: (effect: () => void) => require('react').useEffect(effect, [effect]),
  useNavigation: () => mockNavigation,
}));
jest.mock('@/app/backend/client', () => ({ hasCompanyAccess: () => true }));
jest.mock('@/app/notifications/useNoticeArrival', () => ({ useNoticeArrival: () => {} }));
jest.mock('@/app/signin/useAuth', () => ({
  useAuth: () => ({ isAuthenticated: true, user: { id: 'sara' } }),
}));
jest.mock('../cart/cart', () => ({ getBucketV2: jest.fn() }));
const mockSession = { sessionId: 'visit', refreshSession: jest.fn() };
jest.mock('../sessions/SessionContext', () => ({ useSession: () => mockSession }));

const reconnect = () =>
  act(async () => {
    // Going offline first makes the second call a real change, since `onlineManager` tells its
    // listeners only when the value changes.
    for (const isOnline of [false, true]) onlineManager.setOnline(isOnline);
  });

test("once the network is back, the visit's cart and the one without a visit are read again", async () => {
  const read = jest.mocked(getBucketV2).mockResolvedValue({ success: false, items: [] } as never);
  const { result } = renderHook(useCart);
  await act(async () => {});
  expect(result.current.unread).toBe(true);

  // The line's id carries the session it was read for, which shows that neither cart got the
  // other's answer.
  read.mockImplementation(async (visit) => ({ success: true, items: [{ id: `line ${visit}` }] }) as never);
  await reconnect();
  expect(result.current).toMatchObject({
    state: { status: 'ready', items: [{ id: 'line visit' }] },
    hasLinesWithoutSession: true,
  });
  await reconnect();
  // Two reads failed on opening and two followed the first reconnect. The second reconnect adds
  // none, as both carts are ready by then.
  expect(read).toHaveBeenCalledTimes(4);
  // A phone that has read no visit yet shows the cart of nobody.
  expect(mockSession.refreshSession).toHaveBeenCalledTimes(2);

  // Under an open scanner the customer stays the one whose goods are being scanned.
  read.mockResolvedValue({ success: false, items: [] } as never);
  // This failed read leaves the cart marked as failed, without which the reconnect below would
  // read nothing.
  await act(result.current.refresh);
  mockNavigation.isFocused.mockReturnValue(false);
  read.mockClear();
  await reconnect();
  expect(mockSession.refreshSession).toHaveBeenCalledTimes(2);
  expect(read).toHaveBeenCalled();
});
