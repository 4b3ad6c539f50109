/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { setUserContext } from '@/app/backend/client';
import { openTestShowroom } from '../testRows';
import { createSessionStore } from './sessionStore';
import { createSalesSession, endSalesSession } from './sessions';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let store: ReturnType<typeof createSessionStore>;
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

  expect([store.switchSession(walkIn), store.switchSession('unknown')]).toEqual([true, false]);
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

test.each(['herself', 'a colleague'])(
  'a walk-in for %s whose answer got lost in a long gap is not started twice',
  async (who) => {
    const input = who === 'herself' ? {} : { salesmanUserId: at.omar };
    const earlier = await createSalesSession(input);
    let down = false;
    const gap = cutNetwork('before its answer arrives', (request) => {
      down ||= request === 'POST rpc/create_sales_session';
      return down;
    });
    expect(await createSalesSession(input)).toMatchObject({ success: false });
    gap.restore();
    const again = await createSalesSession(input);
    const open = () =>
      sql('select id from sales_sessions where company_id = $1 order by started_at', [at.company]);
    expect(await open()).toEqual([{ id: earlier.session_id }, { id: again.session_id }]);
    await createSalesSession(input);
    expect(await open()).toHaveLength(3);
  },
);

test('a walk-in is not started twice when the app was ended before the answer came', async () => {
  const input = { salesmanUserId: at.omar };
  let storage: ReturnType<typeof AsyncStorage.multiGet> | undefined;
  const watch = cutNetwork('before it is sent', (request) => {
    if (request === 'POST rpc/create_sales_session')
      storage = AsyncStorage.getAllKeys().then(AsyncStorage.multiGet);
    return false;
  });
  const { session_id } = await createSalesSession(input);
  watch.restore();

  // The app starts anew, with the storage as it was while the request was on its way.
  jest.resetModules();
  await require('@react-native-async-storage/async-storage').multiSet(await storage);
  require('@/app/backend/client').setCompanyContext(at.company);
  require('@/app/backend/client').setUserContext(at.sara);
  expect(await require('./sessions').createSalesSession(input)).toMatchObject({ success: true, session_id });
});

test('a joined session is the current one, also behind five newer ones', async () => {
  const ana = await start(at.ana);
  for (let walkIns = 0; walkIns < 5; walkIns++) await start();
  await store.startSession({ customerId: at.ana });
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });
});
