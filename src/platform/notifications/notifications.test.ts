import { readPushToken } from './notifications';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('expo-device', () => ({}));
jest.mock('expo-notifications', () => ({ getExpoPushTokenAsync: () => new Promise(() => {}) }));

test('a push token that never comes is given up, so that it can be asked for again', async () => {
  jest.useFakeTimers();
  const failed = jest.fn();
  readPushToken('project').catch(failed);
  await jest.advanceTimersByTimeAsync(15_000);
  expect(failed).toHaveBeenCalled();
});
