/** @jest-environment ./backend/testing/environment.ts */

import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { clearUserContext, setUserContext } from '@/app/backend/client';
import { addToBucketV2 } from '../cart/addToCart';
import { getBucketV2 } from '../cart/cart';
import { getSessionEnquiries, logProductEnquiry } from '../cart/enquiries';
import { assignCustomerToSalesman, getMyOpportunities, updateOpportunityStage } from '../cart/opportunities';
import { openTestShowroom } from '../testRows';
import { getActiveSession, getMyActiveSessions } from './activeSessions';
import {
  createSalesSession,
  endSalesSession,
  getMySessions,
  getSalesmanDailyStats,
  getSessionSummary,
} from './sessions';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
beforeAll(hurryRetries);
beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  at = await openTestShowroom();
});

test('a session opens for oneself, shows up as active and ends', async () => {
  const started = await createSalesSession({ customerId: at.ana });
  expect(started).toMatchObject({ success: true, joined: false, customer_id: at.ana });
  expect(await getActiveSession()).toMatchObject({
    has_active_session: true,
    session_id: started.session_id,
    duration_minutes: 0,
  });
  expect(await getMyActiveSessions()).toMatchObject([
    { id: started.session_id, customer_name: 'Ana Costa', customer_phone: '+971 50 1', products_scanned: 0 },
  ]);
  expect(await getMySessions({ status: 'active' })).toMatchObject([
    { assigned_by: null, salesman_worker_id: at.saraWorker, location_type: 'showroom', visit_number: 1 },
  ]);

  const end = { sessionId: started.session_id ?? '', outcome: 'quoted', outcomeNotes: 'Quote QT-1 created' };
  expect(await endSalesSession(end)).toMatchObject({ success: true });
  // The answer may have got lost: ending it again is no failure and changes nothing.
  expect(await endSalesSession({ ...end, outcome: 'not_interested' })).toMatchObject({ success: true });
  expect(await getMySessions()).toMatchObject([{ status: 'completed', outcome: 'quoted' }]);
  expect(await getActiveSession()).toEqual({ has_active_session: false });
});

test('who was registered a minute ago is new, and who comes again today or later is not', async () => {
  const visit = async () => {
    const { session_id: sessionId = '' } = await createSalesSession({ customerId: at.ana });
    await endSalesSession({ sessionId });
    const [latest] = await getMySessions();
    return [latest?.is_revisit, latest?.visit_number, latest?.days_since_last_visit];
  };
  await sql(
    'insert into customer_visits (company_id, customer_id, visit_date) select $1, $2, internal.company_day($1, now())',
    [at.company, at.ana],
  );
  expect(await visit()).toEqual([false, 1, null]);
  expect(await visit()).toEqual([true, 1, 0]);
  await sql("update sales_sessions set started_at = started_at - interval '2 days'");
  expect(await visit()).toEqual([true, 2, 2]);
});

test('in a company without a time zone, a visitor after midnight in Dubai belongs to the new day', async () => {
  await sql('update companies set timezone = null where id = $1', [at.company]);
  await createSalesSession({ customerId: at.ana });
  await sql("update sales_sessions set started_at = '2026-03-10 20:30+00' where company_id = $1", [
    at.company,
  ]);
  expect(await getSalesmanDailyStats({ date: '2026-03-11' })).toMatchObject([{ sessions: 1 }]);
});

test("one's own open session goes on, and a second visit needs a reason; with a colleague the customer is no second visit", async () => {
  const first = await createSalesSession({ customerId: at.ana });
  const again = { customerId: at.ana, forceNew: true };
  expect(await createSalesSession({ customerId: at.ana })).toMatchObject({
    joined: true,
    session_id: first.session_id,
  });
  expect(await createSalesSession({ ...again, revisitReason: ' ' })).toMatchObject({ success: false });

  setUserContext(at.omar);
  const { session_id: withOmar = '' } = await createSalesSession({ customerId: at.ana });
  expect(await getMyActiveSessions()).toMatchObject([{ id: withOmar, customer_id: at.ana }]);
  expect(await getSessionSummary(withOmar)).toMatchObject({
    session: { is_revisit: false, visit_number: 1 },
  });

  setUserContext(at.sara);
  const second = await createSalesSession({ ...again, revisitReason: 'Came back' });
  expect(second).toMatchObject({ success: true, joined: false });
  expect(await getMySessions()).toMatchObject([
    { id: second.session_id, is_revisit: true, days_since_last_visit: 0 },
    { id: first.session_id },
  ]);
});

test('one customer chosen on two phones at the same moment has one session', async () => {
  const started = await Promise.all([1, 2, 3].map(() => createSalesSession({ customerId: at.ben })));
  expect(new Set(started.map(({ session_id }) => session_id)).size).toBe(1);
});

test.each(['herself', 'a colleague'])(
  'a walk-in for %s whose answer got lost is started once; the next visitor gets a session of their own',
  async (who) => {
    const input = who === 'herself' ? {} : { salesmanUserId: at.omar };
    const restore = loseFrom('POST rpc/commit_writes');
    expect(await createSalesSession(input).finally(restore)).toMatchObject({ success: false });
    const { session_id } = await createSalesSession(input);
    const open = async () =>
      (await sql<{ id: string }>('select id from sales_sessions where company_id = $1', [at.company])).map(
        ({ id }) => id,
      );
    expect(await open()).toEqual([session_id]);
    await createSalesSession(input);
    expect(await open()).toHaveLength(2);
  },
);

test('a start that breaks off keeps nobody from starting the next session', async () => {
  const network = cutNetwork('before it is sent', (request) => request === 'POST rpc/create_sales_session');
  await createSalesSession({ customerId: at.ana });
  network.restore();
  expect(await createSalesSession({ customerId: at.ben })).toMatchObject({ success: true });
});

test('a session that was found and used after its answer got lost is not given to the next walk-in', async () => {
  const restore = loseFrom('POST rpc/commit_writes');
  await createSalesSession().finally(restore);
  const [lost] = await getMyActiveSessions();
  await logProductEnquiry({ productId: at.sofa, action: 'scanned', sessionId: lost?.id });
  expect((await createSalesSession()).session_id).not.toBe(lost?.id);
});

describe('a session for another salesperson', () => {
  test.each([
    ['by worker', () => ({ salesmanWorkerId: at.omarWorker })],
    ['by user', () => ({ salesmanUserId: at.omar })],
  ])('%s is assigned by the caller', async (_by, salesman) => {
    await createSalesSession(salesman());
    setUserContext(at.omar);
    expect(await getMySessions()).toMatchObject([
      { assigned_by: at.sara, salesman_id: at.omar, salesman_worker_id: at.omarWorker, customer_id: null },
    ]);
  });

  test('is refused for a worker without a user account', async () => {
    await sql('update wos_workers set user_id = null where id = $1', [at.omarWorker]);
    expect(await createSalesSession({ salesmanWorkerId: at.omarWorker })).toMatchObject({
      success: false,
      error: 'That salesperson has no linked user account, so the session cannot be assigned to them.',
    });
  });
});

test('a cart line that the backend refuses keeps nobody from choosing the customer, and the others go along', async () => {
  const add = (productId: string) => addToBucketV2({ productId, quantity: 1 });
  const lines = [await add(at.sofa), await add(at.lamp)].map(({ bucketId = '' }) => bucketId);
  await sql(
    "create function refuse() returns trigger language plpgsql as $$ begin raise exception 'Reserved'; end $$",
  );
  await sql(`create trigger refuse before update on sales_bucket for each row when (old.id = '${lines[0]}')
    execute function refuse()`);
  const started = await createSalesSession({ customerId: at.ana, lines });
  await sql('drop function refuse cascade');
  expect(started).toMatchObject({ success: true });
  expect((await getBucketV2(started.session_id)).items).toMatchObject([{ product_id: at.lamp }]);
});

test('the list comes from the table when its procedure is missing, also by the worker profile', async () => {
  const own = await createSalesSession({ customerId: at.ana });
  const byWorker = await createSalesSession({ salesmanUserId: at.omar });
  await sql('update sales_sessions set salesman_worker_id = $1 where id = $2', [
    at.saraWorker,
    byWorker.session_id,
  ]);
  await sql('alter function get_my_active_sessions(uuid, uuid, integer) rename to put_aside');
  const listed = await getMyActiveSessions();
  await sql('alter function put_aside(uuid, uuid, integer) rename to get_my_active_sessions');
  expect(listed).toMatchObject([
    { id: byWorker.session_id, customer_name: null },
    { id: own.session_id, customer_name: 'Ana Costa' },
  ]);
});

test('enquiries count for the session and its customer', async () => {
  const { session_id: other = '' } = await createSalesSession({ customerId: at.ben });
  const { session_id: sessionId = '' } = await createSalesSession({ customerId: at.ana });
  await logProductEnquiry({ productId: at.sofa, action: 'scanned', sessionId, unitPrice: 1000, quantity: 0 });
  expect(await getSessionEnquiries(sessionId)).toMatchObject([
    { quantity_enquired: 1, customer_id: at.ana, product: { name: 'Corner Sofa' } },
  ]);
  expect(await getSessionSummary(sessionId)).toMatchObject({
    session: { products_scanned: 1, total_enquiry_value: 1000 },
    customer: { name: 'Ana Costa' },
    enquiries: { total_scans: 1 },
  });
  expect(await getSessionSummary(other)).toMatchObject({ session: { products_scanned: 0 } });
  expect(await getSessionSummary(at.ana)).toBeNull();
});

test('the front desk hands over a customer with an opportunity, a session, a notice and a logged visit', async () => {
  await insert('customer_visits', [
    { company_id: at.company, customer_id: at.ana, visit_date: '2024-04-01' },
  ]);
  const answer = await assignCustomerToSalesman({ customerId: at.ana, salesmanId: at.omar });
  expect(answer.success).toBe(true);
  setUserContext(at.omar);
  expect(await getMySessions()).toMatchObject([{ id: answer.sessionId, is_revisit: true, visit_number: 2 }]);
  expect(await sql('select type, entity_id from inbox_items where user_id = $1', [at.omar])).toEqual([
    { type: 'customer_assigned', entity_id: answer.sessionId },
  ]);

  await updateOpportunityStage({ opportunityId: answer.opportunityId ?? '', probability: 60 });
  await updateOpportunityStage({ opportunityId: answer.opportunityId ?? '', stage: 'proposal' });
  expect(await getMyOpportunities()).toMatchObject([
    {
      stage: 'proposal',
      probability: 60,
      customer: { name: 'Ana Costa' },
      sessions: [{ id: answer.sessionId }],
    },
  ]);
});

test('without a signed-in employee nothing is asked', async () => {
  clearUserContext();
  expect(await createSalesSession()).toMatchObject({ success: false, error: 'Not authenticated' });
  expect(await getMyActiveSessions()).toEqual([]);
});
