/*
 * Tests the card with sign-in, the route read and the sending of proofs mocked, which leaves the
 * card's choice of what to show and when to read again. `showCard` renders it under a hand-made
 * navigation object and returns `comeBack`, which plays leaving the screen and returning to it.
 * The query cache is shared between the tests, so it is emptied before each one.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { queryClient } from '@/app/backend/queryCache';
import { sendWaitingProofs } from '../proof/sendWaitingProofs';
import { fetchDriverTodayMission } from '../route/openStops';
import { DeliveryMissionCard } from './DeliveryMissionCard';

/**
 * Jest lifts the mock factories above the imports and lets them use outer variables only if their
 * names start with "mock". The value is read when `useAuth` is called, so `showCard` must set it
 * before rendering.
 */
let mockRole = 'Driver';
jest.mock('@/app/store', () => ({ useAppSelector: () => 'bilal' }));
jest.mock('@/app/signin/useAuth', () => ({
  useAuth: () => ({ user: { id: 'bilal', role: mockRole }, companyId: 'oasis' }),
}));
jest.mock('../proof/sendWaitingProofs', () => ({ sendWaitingProofs: jest.fn() }));
jest.mock('../route/openStops', () => ({ fetchDriverTodayMission: jest.fn() }));

const read = jest.mocked(fetchDriverTodayMission);
const ROUTE = { totalStops: 1, firstStopCustomerName: 'Noor', codToCollect: 1500 };

function showCard(role = 'Driver') {
  mockRole = role;
  const listeners: Record<string, () => void> = {};
  const navigation = {
    navigate: jest.fn(),
    isFocused: () => true,
    addListener(event: string, listener: () => void) {
      // A later listener for the same event replaces the earlier one.
      listeners[event] = listener;
      return () => {};
    },
  };
  render(
    <NavigationContext value={navigation as never}>
      <DeliveryMissionCard />
    </NavigationContext>,
  );
  const comeBack = () =>
    act(async () => {
      listeners.blur?.();
      listeners.focus?.();
    });
  return { navigation, comeBack };
}

beforeEach(() => {
  queryClient.clear();
  // Without garbage collection no cache timer outlives a test, and without a delay the card's
  // retries of a failed read follow at once.
  queryClient.setDefaultOptions({ queries: { gcTime: Infinity, retryDelay: 0 } });
  jest.restoreAllMocks();
  read.mockReset();
});

test('somebody who does not drive sees nothing, but sends the proofs that a driver has left on the phone', () => {
  showCard('Sales Executive');
  expect(screen.toJSON()).toBeNull();
  expect(read).not.toHaveBeenCalled();
  expect(sendWaitingProofs).toHaveBeenCalledTimes(1);
});

test('the card opens the route, and reads again on return once it is a minute old', async () => {
  // The first read finds a stop and later ones none, so the text on the screen tells which answer
  // is shown.
  read.mockResolvedValueOnce(ROUTE).mockResolvedValue({ ...ROUTE, totalStops: 0 });
  const { navigation, comeBack } = showCard();
  await screen.findByText('1 stop today · first: Noor');
  screen.getByText('AED\u00A01,500.00 COD to collect');
  fireEvent.press(screen.getByText('START MY ROUTE'));
  expect(navigation.navigate).toHaveBeenCalledWith('DriverRoute');

  await comeBack();
  expect(read).toHaveBeenCalledTimes(1);
  // One second past the card's stale time of 60 seconds.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000);
  await comeBack();
  await screen.findByText('No deliveries assigned today');
});

test('a failed read is no empty day', async () => {
  // Rejects each attempt, so the error still comes after the retries.
  read.mockRejectedValue(new Error('Network request failed'));
  showCard();
  await screen.findByText("Couldn't load your route");
  read.mockResolvedValue(ROUTE);
  fireEvent.press(screen.getByText('Retry'));
  await screen.findByText("Today's Route");
});
