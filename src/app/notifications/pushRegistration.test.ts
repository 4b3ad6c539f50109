/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';

const mockPhone = { token: 'phone-1', permitted: true, asked: 0, ready: Promise.resolve() };
jest.mock('@/platform/notifications/notifications', () => ({
  canReceivePushes: true,
  deviceName: 'Test phone',
  noticesAllowed: async ({ ask }: { ask: boolean }) => {
    if (ask) mockPhone.asked += 1;
    await mockPhone.ready;
    return mockPhone.permitted;
  },
  readPushToken: async () => mockPhone.token,
}));
jest.mock('@/platform/build', () => ({ isDevelopmentClient: false, appVersion: null }));

const company = demoId('company:oasis');
const [sara, omar] = [demoId('user:sara'), demoId('user:omar')];

/** The app on another phone, or after a restart. */
function startPhone(token: string): typeof import('./pushRegistration') {
  Object.assign(mockPhone, { token, permitted: true, asked: 0 });
  jest.resetModules();
  return require('./pushRegistration');
}

const active = async () =>
  (
    await sql<{ entry: string }>(
      `select split_part(email, '@', 1) || ' ' || expo_push_token as entry
       from push_tokens join users on users.id = user_id where is_active order by 1`,
    )
  ).map(({ entry }) => entry);

const tick = (ms = 0) => new Promise((resolve) => setTimeout(resolve, ms));

beforeEach(() => sql('delete from push_tokens'));

test('a phone gets the pushes of the employee who uses it now', async () => {
  const phone = startPhone('phone-1');
  expect(await phone.registerForPushNotifications(sara, company)).toBe('phone-1');
  expect(await active()).toEqual(['sara phone-1']);
  await phone.registerForPushNotifications(omar, company);
  expect(await active()).toEqual(['omar phone-1']);
  await phone.deactivatePushToken(omar);
  expect(await active()).toEqual([]);
});

test('signing out on the old phone leaves the newer one alone', async () => {
  const old = startPhone('old');
  await old.registerForPushNotifications(sara, company);
  await startPhone('new').registerForPushNotifications(sara, company);
  expect(await active()).toEqual(['sara new']);
  // Also after a restart that has registered nothing yet, and without asking for a permission.
  const restarted = startPhone('old');
  await restarted.deactivatePushToken(sara);
  expect(await active()).toEqual(['sara new']);
  expect(mockPhone.asked).toBe(0);
});

test('a registration under way ends with the sign-out', async () => {
  const phone = startPhone('phone-1');
  let answer = () => {};
  mockPhone.ready = new Promise((resolve) => {
    answer = resolve;
  });
  const late = phone.registerForPushNotifications(sara, company);
  const signedOut = phone.deactivatePushToken(sara);
  answer();
  expect(await late).toBeNull();
  await signedOut;
  const writing = phone.registerForPushNotifications(sara, company);
  await tick();
  await phone.deactivatePushToken(sara);
  await writing;
  expect(await active()).toEqual([]);
});

test('a registration that got stuck does not come after that of the next user', async () => {
  const phone = startPhone('phone-1');
  const { fetch } = globalThis;
  let release = () => {};
  const stuck = jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await new Promise<void>((resolve) => {
      release = resolve;
    });
    return fetch(...request);
  });
  const late = phone.registerForPushNotifications(sara, company);
  while (!stuck.mock.calls.length) await tick();
  const signedOut = phone.deactivatePushToken(sara);
  const next = phone.registerForPushNotifications(omar, company);
  await tick(200);
  release();
  await Promise.all([late, signedOut, next]);
  expect(await active()).toEqual(['omar phone-1']);
});

test('a lost request only delays the pushes, and a sign-out meanwhile ends them', async () => {
  const phone = startPhone('phone-1');
  const lose = () => Promise.reject(new TypeError('Network request failed'));
  const asked = jest.spyOn(globalThis, 'fetch').mockImplementationOnce(lose).mockImplementationOnce(lose);
  expect(await phone.registerForPushNotifications(sara, company)).toBe('phone-1');
  expect(await active()).toEqual(['sara phone-1']);

  asked.mockImplementation(lose);
  const late = phone.registerForPushNotifications(omar, company);
  await tick(100);
  asked.mockRestore();
  await phone.deactivatePushToken();
  expect(await late).toBeNull();
  expect(await active()).toEqual([]);
});

test('without the permission nothing is registered', async () => {
  const phone = startPhone('phone-1');
  mockPhone.permitted = false;
  expect(await phone.registerForPushNotifications(sara, company)).toBeNull();
  expect(await active()).toEqual([]);
});
