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

/**
 * Both are replaced before each test, so nothing held in memory passes from one test to the next.
 * A test that needs a restart creates a second store itself.
 */
let at: Awaited<ReturnType<typeof openTestShowroom>>;
let store: ReturnType<typeof createSessionStore>;
beforeAll(hurryRetries);
beforeEach(async () => {
  // The store logs in ordinary cases too, such as a check that finds no session, so the console is
  // silenced for each test.
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  at = await openTestShowroom();
  store = createSessionStore();
});
// This undoes the console spies only. A test that assigns globalThis.fetch has to put the old one
// back itself.
afterEach(() => jest.restoreAllMocks());

/**
 * Starts a session behind the store's back, as the front desk would: neither sessionChanges nor
 * servedOn moves, and the store learns of it at its next read. Without a customer id it is a
 * walk-in.
 */
const start = async (customerId?: string) => (await createSalesSession({ customerId })).session_id ?? '';

test('the chosen session stays current while it is active, with its own customer', async () => {
  const walkIn = await start();
  const ana = await start(at.ana);
  // A new store has an empty servedOn, so no session counts as served and afterCheck takes the one
  // that the backend names, here the newest.
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa', isActive: true });
  expect(store.get().activeSessions).toHaveLength(2);

  store.switchSession(walkIn);
  // An id that is not in activeSessions returns before serve, so the walk-in chosen above stays
  // current.
  store.switchSession('unknown');
  await store.refreshSession();
  // sessionOfEntry sets every customer field, so the nulls prove that nothing of the previous
  // customer is left on the walk-in.
  expect(store.get()).toMatchObject({
    sessionId: walkIn,
    customerId: null,
    customerName: null,
    customerPhone: null,
  });

  // The served id is now missing from the list, so afterCheck falls back to the session that the
  // backend names.
  await endSalesSession({ sessionId: walkIn });
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });
});

test('a customer sent by the front desk does not take the place of the one being served', async () => {
  const ana = await start(at.ana);
  // This check sets servedOn to the day the session started, which is today. The next check
  // therefore passes ana as the served session, and afterCheck looks for it before the newer one.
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
  // Not awaited on purpose: the session is started while this check may already have asked the
  // backend. The start bypasses the store and doesn't raise sessionChanges, so the second refresh
  // has to bring the newer answer.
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
  // A failed end is returned before withoutSession runs, so the session stays current and listed,
  // and the salesperson can try again.
  expect(await store.endSession({ outcome: 'quoted' })).toMatchObject({ success: false });
  // Fetch is put back before the expectations, so that a failing one doesn't leave the next tests
  // offline.
  globalThis.fetch = online;
  expect(store.get()).toMatchObject({ sessionId: ana, isLoading: false });
  expect(store.get().activeSessions).toHaveLength(1);
});

test("the next employee gets their own check, not the last one's answer", async () => {
  await start(at.ana);
  store.userChanged(at.sara);
  // The context has to change before userChanged, since the new check reads the user from it. The
  // check begun for at.sara then finds that stillMine is false and leaves the state alone.
  setUserContext(at.omar);
  store.userChanged(at.omar);
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: null, isActive: false, activeSessions: [] });
});

test('a session started here is current, and ending another one by its id leaves it so', async () => {
  const ben = await start(at.ben);
  await store.refreshSession();
  const { session_id: ana } = await store.startSession({ customerId: at.ana, customerName: 'Ana Costa' });
  // The state is filled from the start's answer and the name passed in, neither of which gives a
  // phone number. The refresh below takes it from the list of active sessions.
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa', customerPhone: null });
  await store.refreshSession();
  await store.endSession({ sessionId: ben, outcome: 'quoted' });
  expect(store.get()).toMatchObject({ sessionId: ana, customerPhone: '+971 50 1' });
  expect(store.get().activeSessions).toHaveLength(1);
  await store.endSession({ outcome: 'quoted' });
  expect(store.get()).toMatchObject({ sessionId: null, isActive: false });
  // With neither an id in the input nor a current session, endSession answers at once without
  // asking the backend.
  expect(await store.endSession({})).toEqual({ success: false, error: 'No active session' });
});

test('what was scanned before there was a customer stays in front when the desk sends one', async () => {
  // This line belongs to no session. While it is there and no session is current, a check updates
  // activeSessions only, even though the backend names a session.
  await addToBucketV2({ productId: at.sofa, quantity: 1 });
  const ana = await assignCustomerToSalesman({ customerId: at.ana, salesmanId: at.sara });
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: null, activeSessions: [{ id: ana.sessionId }] });
  store.switchSession(ana.sessionId ?? '');

  // Without reception the tab leads back, and the others stay.
  const online = globalThis.fetch;
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  store.switchSession(null);
  // Without a current session the check also looks at what is kept on the phone. Switching to null
  // has kept a state without a session id, so the customer's session isn't brought back.
  await store.refreshSession();
  globalThis.fetch = online;
  expect(store.get()).toMatchObject({ sessionId: null, activeSessions: [{ id: ana.sessionId }] });
});

test('after a restart the customer being served is still in front', async () => {
  const ana = await start(at.ana);
  await store.refreshSession();
  await start(at.ben);
  // The two stores share no memory. Only the value kept on the phone tells the new one which
  // session was served, as the backend would name the newer one.
  const restarted = createSessionStore();
  await restarted.refreshSession();
  expect(restarted.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });

  // Also before the backend has answered, or what is scanned meanwhile would go into no customer's cart.
  const online = globalThis.fetch;
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
  const offline = createSessionStore();
  await offline.refreshSession();
  // The kept value carries the user id. For another employee it doesn't match, so neither the
  // session nor the remembered visits are restored.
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
  // The session isn't in activeSessions, so openSession reads the list again with this id as the
  // wanted one. Later checks pass it as the served id, which keeps it listed: five walk-ins and
  // this one make 6.
  expect(await store.openSession(ana)).toBe(true);
  await store.refreshSession();
  expect(store.get()).toMatchObject({ sessionId: ana, customerName: 'Ana Costa' });
  expect(store.get().activeSessions).toHaveLength(6);
  const omar = await createSalesSession({ salesmanUserId: at.omar });
  expect(await store.openSession(omar.session_id ?? '')).toBe(false);

  // The desk sends her to a customer whom he serves too. The notice may name the session or the customer.
  await createSalesSession({ customerId: at.ben, salesmanUserId: at.omar });
  const { sessionId: ben = '' } = await assignCustomerToSalesman({ customerId: at.ben, salesmanId: at.sara });
  // The first pass finds the session by its id. The second passes a customer id, which the search
  // in activeSessions doesn't compare, so the list is read again and matched by customer_id.
  for (const named of [ben, at.ben]) expect(await store.openSession(named)).toBe(true);
  expect(store.get()).toMatchObject({ sessionId: ben, customerName: 'Ben Haddad' });
});

/**
 * Adds up the quantities of all lines, whatever the product: a sofa and a lamp give 2. Null stands
 * for the cart without a session.
 */
const sofas = async (sessionId?: string | null) =>
  (await getBucketV2(sessionId)).items.reduce((sum, { quantity }) => sum + quantity, 0);
const addSofa = (sessionId: string | null) => addToBucketV2({ productId: at.sofa, quantity: 1, sessionId });
/**
 * Shifts every session and cart line by the same day, so their order stays. The store's servedOn
 * and the value kept on the phone are untouched: what was served before the shift still counts as
 * served today.
 */
const moveToYesterday = async () => {
  await sql("update sales_sessions set started_at = started_at - interval '1 day'");
  await sql("update sales_bucket set created_at = created_at - interval '1 day'");
};

test('what was scanned without a session goes into the first one that is started from its cart, also after a lost answer', async () => {
  const { bucketId = '' } = await addSofa(null);
  const reconnect = loseFrom('POST rpc/commit_writes');
  // The connection returns in finally, whether the start answers or throws. The same line is then
  // offered to another customer's session.
  await store.startSession({ customerId: at.ana, lines: [bucketId] }).finally(reconnect);
  const { session_id: ben } = await store.startSession({ customerId: at.ben, lines: [bucketId] });
  const { session_id: ana = '' } = await store.startSession({ customerId: at.ana });
  // There is one sofa in all, so the sum shows that it was neither doubled nor lost.
  expect([await sofas(null), await sofas(ana), await sofas(ben)]).toEqual([0, 0, 1]);
});

test('a customer whose session a colleague has ended is chosen again with the whole cart, also after a restart', async () => {
  const { session_id: ana = '' } = await store.startSession({ customerId: at.ana });
  await addSofa(ana);
  // Ended without the store, so visits.forget isn't called and the customer's visit stays
  // remembered. That is what lets the cart come along later.
  await endSalesSession({ sessionId: ana });
  const restarted = createSessionStore();
  // The check restores the remembered visits. Without it, startSession would have no earlier
  // session to pass as the one it continues.
  await restarted.refreshSession();
  const { session_id: ben } = await restarted.startSession({ customerId: at.ben });
  expect([await sofas(ana), await sofas(ben)]).toEqual([1, 0]);
  const { session_id: again } = await restarted.startSession({ customerId: at.ana });
  expect(await sofas(again)).toBe(1);
});

test('of several customers whose sessions were ended each gets their cart again, also after a restart, and when the desk sends them again', async () => {
  for (const customerId of [at.ana, at.ben]) {
    const { session_id = null } = await store.startSession({ customerId });
    await addSofa(session_id);
  }
  await store.refreshSession();
  for (const { id } of store.get().activeSessions) await endSalesSession({ sessionId: id });
  await store.refreshSession();
  const ana = await start(at.ana);
  // openSession reads the list through readSessions, and visits.follow brings the cart along
  // before the session becomes current.
  await store.openSession(ana);
  expect(await sofas(ana)).toBe(1);
  const ben = await start(at.ben);
  const restarted = createSessionStore();
  await restarted.refreshSession();
  expect(await sofas(ben)).toBe(1);
  for (const customerId of [at.ana, at.ben])
    expect(await sofas((await restarted.startSession({ customerId })).session_id)).toBe(1);
});

test('what a customer has left in an earlier visit stays there when the next one starts', async () => {
  const again = () => store.startSession({ customerId: at.ana });
  const { session_id: declined = '' } = await again();
  await addSofa(declined);
  // Ending through the store forgets the visit, so the next start continues nothing and the sofa
  // stays in the declined session.
  await store.endSession({ sessionId: declined, outcome: 'not_interested' });
  const { session_id: open } = await again();
  await addSofa(open ?? null);
  // With forceNew the store forgets the customer's earlier sessions before it remembers the new
  // one. When the earlier one ends below, its cart stays where it is.
  await store.startSession({ customerId: at.ana, forceNew: true, revisitReason: 'With her husband' });
  const { session_id: second } = await again();
  await endSalesSession({ sessionId: open ?? '' });
  await store.refreshSession();
  expect(await Promise.all([declined, open, second].map(sofas))).toEqual([1, 1, 0]);
});

test('a second visit takes nothing from the cart of the first, which is open behind five newer sessions', async () => {
  const { session_id: first = '' } = await store.startSession({ customerId: at.ana });
  await addSofa(first);
  await store.startSession({ customerId: at.ben });
  for (let walkIns = 0; walkIns < 4; walkIns++) await start();
  const visit = { customerId: at.ana, forceNew: true, revisitReason: 'With her husband' };
  // Created without the store, so the first visit is still remembered for this customer. That it
  // is missing among the newest sessions must not be taken for its end.
  const { session_id: second } = await createSalesSession(visit);
  await store.refreshSession();
  expect([await sofas(first), await sofas(second)]).toEqual([1, 0]);
});

test('the cart of a customer who is sent again waits for the new session, and goes into none that was left open yesterday', async () => {
  await start(at.ana);
  await sql("update sales_sessions set started_at = started_at - interval '1 day'");
  const { session_id: ended = '' } = await store.startSession({ customerId: at.ana });
  await addSofa(ended);
  await endSalesSession({ sessionId: ended });
  // Only yesterday's session is open for the customer at this check. The cart must not go there,
  // and must still be remembered when the next session appears.
  await store.refreshSession();
  const sentAgain = await start(at.ana);
  await store.refreshSession();
  expect(await sofas(sentAgain)).toBe(1);
});

test('a session ended with its cart is empty when it is reopened, and other carts are not', async () => {
  const [ana, ben] = [await start(at.ana), await start(at.ben)];
  await Promise.all([addSofa(ana), addSofa(ben)]);
  // The store has not read any sessions here and has no current one, so the id has to be given.
  const end = () => store.endSession({ sessionId: ana, outcome: 'not_interested', emptiesCart: true });
  const reconnect = loseFrom('POST rpc/commit_writes');
  expect(await end().finally(reconnect)).toMatchObject({ success: false });
  // The failed attempt has left the store as it was, so the same end can be repeated.
  expect(await end()).toMatchObject({ success: true });
  expect([await sofas(ana), await sofas(ben)]).toEqual([0, 1]);
  expect(await store.endSession({ sessionId: ana, emptiesCart: true })).toMatchObject({ success: true });
});

test('what was left open yesterday gives way to the customer of today, also without a restart', async () => {
  const walkIn = await start();
  await start(at.ana);
  await sql("update sales_sessions set started_at = started_at - interval '1 day'");
  await addSofa(null);
  await sql("update sales_bucket set created_at = now() - interval '1 day'");
  // In the morning nobody else is there.
  await store.refreshSession();
  expect(store.get()).toMatchObject({ customerName: 'Ana Costa' });
  // Ending another session doesn't touch servedOn, so it doesn't count as serving the current
  // customer today.
  await store.endSession({ sessionId: walkIn });
  const ben = await start(at.ben);
  for (const opened of [store, createSessionStore()]) {
    await opened.refreshSession();
    expect(opened.get()).toMatchObject({ sessionId: ben });
  }
});

test('whoever is served again today stays in front, also after a restart', async () => {
  const ana = await start(at.ana);
  await sql("update sales_sessions set started_at = now() - interval '1 day' where id = $1", [ana]);
  await store.refreshSession();
  // A scan sets servedOn to today, although the session itself started yesterday. This alone keeps
  // it in front of the newer one.
  store.incrementProductsScanned();
  await start(at.ben);
  for (const opened of [store, createSessionStore()]) {
    await opened.refreshSession();
    expect(opened.get()).toMatchObject({ sessionId: ana });
  }
});

test('a visit that was left open yesterday and goes on today is followed by its whole cart', async () => {
  const { session_id: first = '' } = await store.startSession({ customerId: at.ana });
  await addSofa(first);
  await moveToYesterday();
  await addToBucketV2({ productId: at.lamp, quantity: 1, sessionId: first });
  await endSalesSession({ sessionId: first });
  const sentAgain = await start(at.ana);
  await store.refreshSession();
  // Yesterday's sofa and today's lamp both follow: 1 + 1 = 2.
  expect(await sofas(sentAgain)).toBe(2);
});

test("the cart of today's visit follows the customer although yesterday's is still open, also after a restart", async () => {
  await start(at.ana);
  await moveToYesterday();
  await store.refreshSession();
  const ended = await start(at.ana);
  await store.refreshSession();
  await addSofa(ended);
  await endSalesSession({ sessionId: ended });
  // Only yesterday's is left for the screen.
  await store.refreshSession();
  // The new store knows today's ended visit only from the kept visits, which must still hold it
  // although yesterday's session was the last on the screen.
  const restarted = createSessionStore();
  await restarted.refreshSession();
  const sentAgain = await start(at.ana);
  await restarted.refreshSession();
  expect(await sofas(sentAgain)).toBe(1);
});

test("customers who are served in yesterday's visits again keep these carts while today's are open, and take them along when they end", async () => {
  const visits = [await start(at.ben), await start(at.ana)];
  const [ben = '', ana = ''] = visits;
  await moveToYesterday();
  const benAgain = await start(at.ben);
  await store.refreshSession();
  // Choosing yesterday's session sets servedOn to today and remembers it for its customer, after
  // the newer one.
  store.switchSession(ben);
  await addSofa(ben);
  store.switchSession(ana);
  const anaAgain = await start(at.ana);
  await store.refreshSession();
  await addSofa(ana);
  // Today's sessions are open as well, but a cart moves only once its own session has ended.
  expect(await Promise.all(visits.map(sofas))).toEqual([1, 1]);
  for (const sessionId of visits) await endSalesSession({ sessionId });
  await store.refreshSession();
  expect(await Promise.all([benAgain, anaAgain].map(sofas))).toEqual([1, 1]);
});

test("a look into yesterday's visit doesn't keep the cart of today's from following the customer, however often they are sent again", async () => {
  const yesterdays = await start(at.ana);
  await moveToYesterday();
  let today = await start(at.ana);
  await store.refreshSession();
  await addSofa(today);
  // This makes yesterday's session the one remembered last. The cart must still be found through
  // today's session when that one ends.
  store.switchSession(yesterdays);
  // The second round ends a session whose cart had itself come from an earlier one, so the cart
  // has to follow twice in a row.
  for (let times = 0; times < 2; times++) {
    await endSalesSession({ sessionId: today });
    today = await start(at.ana);
    await store.refreshSession();
    expect(await sofas(today)).toBe(1);
  }
});
