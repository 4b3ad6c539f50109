/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { addToBucketV2 } from '../cart/addToCart';
import { getBucketV2 } from '../cart/cart';
import { assignCustomerToSalesman } from '../cart/opportunities';
import { openTestShowroom } from '../testRows';
import { createSessionStore } from './sessionStore';
import { createSalesSession, endSalesSession } from './sessions';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let store: ReturnType<typeof createSessionStore>;
beforeAll(hurryRetries);
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  at = await openTestShowroom();
  store = createSessionStore();
});
afterEach(() => jest.restoreAllMocks());

const start = async (customerId?: string) => (await createSalesSession({ customerId })).session_id ?? '';

test('the chosen session stays current while it is active, with its own customer', async () => {
  const walkIn = await start();
  const ana = await start(at.ana);
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa', isActive: true });
  expect(store.get().activeSessions).toHaveLength(2);

  store.switchSession(walkIn);
  store.switchSession('unknown');
  await store.refreshSession();
  expect(store.get()).toMatchObject({
    sessionId: walkIn,
    customerId: null,
    customerName: null,
    customerPhone: null,
  });

  await endSalesSession({ sessionId: walkIn });
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });
});

test('a customer sent by the front desk does not take the place of the one being served', async () => {
  const ana = await start(at.ana);
  await store.refreshSession();
  const ben = await start(at.ben);
  await store.refreshSession();
  expect(store.get()).toMatchObject({
    sessionId: ana,
    customerId: at.ana,
    activeSessions: [{ id: ben }, { id: ana }],
  });
});

test('a refresh asked for during a check sees what happened since', async () => {
  const first = store.refreshSession();
  const ana = await start(at.ana);
  await Promise.all([first, store.refreshSession()]);
  expect(store.get()).toMatchObject({ sessionId: ana, isLoading: false });
});

test('a lost network takes no session away', async () => {
  const ana = await start(at.ana);
  await store.refreshSession();
  const online = globalThis.fetch;
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  await store.refreshSession();
  expect(await store.endSession({ outcome: 'quoted' })).toMatchObject({ success: false });
  globalThis.fetch = online;
  expect(store.get()).toMatchObject({ sessionId: ana, isLoading: false });
  expect(store.get().activeSessions).toHaveLength(1);
});

test("the next employee gets their own check, not the last one's answer", async () => {
  await start(at.ana);
  store.userChanged(at.sara);
  setUserContext(at.omar);
  store.userChanged(at.omar);
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: null, isActive: false, activeSessions: [] });
});

test('a session started here is current, and ending another one by its id leaves it so', async () => {
  const ben = await start(at.ben);
  await store.refreshSession();
  const { session_id: ana } = await store.startSession({ customerId: at.ana, customerName: 'Ana Costa' });
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa', customerPhone: null });
  await store.refreshSession();
  await store.endSession({ sessionId: ben, outcome: 'quoted' });
  expect(store.get()).toMatchObject({ sessionId: ana, customerPhone: '+971 50 1' });
  expect(store.get().activeSessions).toHaveLength(1);
  await store.endSession({ outcome: 'quoted' });
  expect(store.get()).toMatchObject({ sessionId: null, isActive: false });
  expect(await store.endSession({})).toEqual({ success: false, error: 'No active session' });
});

test('what was scanned before there was a customer stays in front when the desk sends one', async () => {
  await addToBucketV2({ productId: at.sofa, quantity: 1 });
  const ana = await assignCustomerToSalesman({ customerId: at.ana, salesmanId: at.sara });
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: null, activeSessions: [{ id: ana.sessionId }] });
  store.switchSession(ana.sessionId ?? '');

  // Without reception the tab leads back, and the others stay.
  const online = globalThis.fetch;
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  store.switchSession(null);
  await store.refreshSession();
  globalThis.fetch = online;
  expect(store.get()).toMatchObject({ sessionId: null, activeSessions: [{ id: ana.sessionId }] });
});

test('after a restart the customer being served is still in front', async () => {
  const ana = await start(at.ana);
  await store.refreshSession();
  await start(at.ben);
  const restarted = createSessionStore();
  await restarted.refreshSession();
  expect(restarted.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });

  // Also before the backend has answered, or what is scanned meanwhile would go into no customer's cart.
  const online = globalThis.fetch;
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  const offline = createSessionStore();
  await offline.refreshSession();
  setUserContext(at.omar);
  const colleague = createSessionStore();
  await colleague.refreshSession();
  globalThis.fetch = online;
  expect(offline.get()).toMatchObject({
    sessionId: ana,
    customerId: at.ana,
    isActive: true,
    isLoading: false,
  });
  expect(colleague.get()).toMatchObject({ sessionId: null, activeSessions: [] });
});

test('a session behind five newer ones is in reach, and a colleague’s is not', async () => {
  const ana = await start(at.ana);
  for (let walkIns = 0; walkIns < 5; walkIns++) await start();
  await store.refreshSession();
  expect(await store.openSession(ana)).toBe(true);
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });
  expect(store.get().activeSessions).toHaveLength(6);
  const omar = await createSalesSession({ salesmanUserId: at.omar });
  expect(await store.openSession(omar.session_id ?? '')).toBe(false);
});

const sofas = async (sessionId?: string | null) =>
  (await getBucketV2(sessionId)).items.reduce((sum, { quantity }) => sum + quantity, 0);
const addSofa = (sessionId: string | null) => addToBucketV2({ productId: at.sofa, quantity: 1, sessionId });

test('what was scanned without a session goes into the first one, and stays there when the next customer comes', async () => {
  await addSofa(null);
  await createSalesSession({ salesmanUserId: at.omar });
  const { session_id: walkIn = '' } = await store.startSession({});
  expect([await sofas(null), await sofas(walkIn)]).toEqual([0, 1]);
  await store.endSession({ sessionId: walkIn });
  await store.refreshSession();
  const { session_id: ben } = await store.startSession({ customerId: at.ben });
  expect([await sofas(walkIn), await sofas(ben)]).toEqual([1, 0]);
});

test('a customer whose session a colleague has ended is chosen again with the whole cart', async () => {
  const { session_id: ana = '' } = await store.startSession({ customerId: at.ana });
  await addSofa(ana);
  await endSalesSession({ sessionId: ana });
  await store.refreshSession();
  await addSofa(null);
  const { session_id: ben } = await store.startSession({ customerId: at.ben });
  expect([await sofas(ana), await sofas(ben)]).toEqual([1, 1]);
  const { session_id: again } = await store.startSession({ customerId: at.ana });
  expect(await sofas(again)).toBe(1);
});

test.each([
  ['goes on to the right one', false, [0, 1]],
  ['stays there once that one is served', true, [2, 0]],
])('a cart that went to another customer without an answer %s', async (_, isServed, carts) => {
  await addSofa(null);
  const reconnect = loseFrom('POST rpc/commit_writes');
  await store.startSession({ customerId: at.ana }).finally(reconnect);
  if (isServed) {
    await store.refreshSession();
    await addSofa(store.get().sessionId);
    await store.endSession({});
  }
  const { session_id: ben } = await store.startSession({ customerId: at.ben });
  const [ana] = await sql<{ id: string }>('select id from sales_sessions where customer_id = $1', [at.ana]);
  expect([await sofas(ana?.id), await sofas(ben)]).toEqual(carts);
});
