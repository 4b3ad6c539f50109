/** @jest-environment ./backend/testing/environment.ts */

import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { Refusal } from '@/app/waiting/refusal';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { getBucketV2 } from '@/sales/cart/cart';
import { getMyActiveSessions } from '@/sales/sessions/activeSessions';
import { createSalesSession, endSalesSession } from '@/sales/sessions/sessions';
import { openTestShowroom } from '@/sales/testRows';
import { loadSession, maySee } from '../detail/sessionDetail';
import { narrowed, type QueueFilter } from '../queue/queueFilter';
import { linkCustomer, reopenSession } from './sessionChanges';
import { loadOwnerIds, loadSessions, type SessionQuestion } from './sessionLists';
import { transferSession } from './transfer';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let sessionId: string;
let network: ReturnType<typeof cutNetwork> | undefined;

beforeAll(hurryRetries);
beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation();
  at = await openTestShowroom();
  sessionId = newId();
  await insert('sales_sessions', [
    {
      id: sessionId,
      company_id: at.company,
      session_number: 'S-1',
      salesman_id: at.sara,
      notes: 'Likes oak',
    },
  ]);
});
afterEach(() => network?.restore());

const sessions = () =>
  sql('select * from sales_sessions where company_id = $1 order by created_at', [at.company]);
const toOmar = () => transferSession(at.company, sessionId, { id: at.omarWorker, user_id: at.omar });
const handedOn = () => [
  { status: 'transferred', notes: 'Likes oak\nTransferred to another salesman' },
  { status: 'active', salesman_worker_id: at.omarWorker },
];

describe('a transfer', () => {
  test('takes along the carts, who else takes part, the desk and how often the customer came', async () => {
    await linkCustomer(sessionId, at.ana);
    await sql(
      'update sales_sessions set assigned_by = $1, visit_number = 3, is_revisit = true where id = $2',
      [at.sara, sessionId],
    );
    await addToBucketV2({ productId: at.sofa, quantity: 2, sessionId });
    const kim = newId();
    await insert('users', [{ id: kim, company_id: at.company, email: 'kim@test.example', name: 'Kim' }]);
    setUserContext(kim);
    const joined = await createSalesSession({ customerId: at.ana });
    expect(joined).toMatchObject({ joined: true, session_id: sessionId });
    await addToBucketV2({ productId: at.lamp, quantity: 1, sessionId });

    await toOmar();
    expect(await sessions()).toMatchObject([
      { customer_id: at.ana },
      { customer_id: at.ana, assigned_by: at.sara, is_revisit: true, visit_number: 3 },
    ]);
    const cartOf = async (user: string) => {
      setUserContext(user);
      const [current] = await getMyActiveSessions();
      return (await getBucketV2(current?.id)).items.map(({ product_id, quantity }) => [product_id, quantity]);
    };
    expect(await cartOf(at.omar)).toEqual([[at.sofa, 2]]);
    expect(await cartOf(kim)).toEqual([[at.lamp, 1]]);
    expect(await cartOf(at.sara)).toEqual([]);
  });

  test("takes a walk-in's cart along, and asks the new salesman's limits about its discounts", async () => {
    await sql('update users set role_id = null where id = $1', [at.sara]);
    const line = { productId: at.sofa, quantity: 1, discountAmount: 200, sessionId };
    expect(await addToBucketV2(line)).toMatchObject({ requiresApproval: false });
    await toOmar();
    expect(
      await sql('select user_id, requires_approval from sales_bucket where company_id = $1', [at.company]),
    ).toEqual([{ user_id: at.omar, requires_approval: true }]);
  });

  test.each(['before it is sent', 'before its answer arrives'] as const)(
    'is one, sent again after the network went %s, whoever else walks in meanwhile',
    async (when) => {
      network = cutNetwork(when, () => true);
      await expect(toOmar()).rejects.not.toBeInstanceOf(Refusal);
      network.restore();
      await createSalesSession({ salesmanUserId: at.omar });
      await toOmar();
      await toOmar();
      expect(
        await sql('select id from sales_sessions where transferred_from = $1', [sessionId]),
      ).toHaveLength(1);
    },
  );

  test('is refused, and changes nothing, where there is nobody to take over or nothing left to hand on', async () => {
    const before = await sessions();
    const toNobody = transferSession(at.company, sessionId, { id: at.omarWorker, user_id: newId() });
    await expect(toNobody).rejects.toThrow('not found');
    expect(await sessions()).toEqual(before);
    await endSalesSession({ sessionId, outcome: 'quoted' });
    await expect(toOmar()).rejects.toThrow('it is completed now');
    expect(await sessions()).toMatchObject([{ status: 'completed', notes: 'Likes oak' }]);
  });
});

test('only a completed session is reopened, and once more after a lost answer', async () => {
  await endSalesSession({ sessionId, outcome: 'quoted' });
  await reopenSession(at.company, sessionId);
  await reopenSession(at.company, sessionId);
  expect(await sessions()).toMatchObject([{ status: 'active', ended_at: null, notes: 'Likes oak' }]);
  await toOmar();
  await expect(reopenSession(at.company, sessionId)).rejects.toThrow('it is transferred now');
  expect(await sessions()).toMatchObject(handedOn());
});

test("a linked walk-in's cart and visit become the customer's, once, and nobody else's", async () => {
  await insert('customer_visits', [
    { company_id: at.company, customer_id: at.ana, visit_date: '2024-04-01' },
  ]);
  await addToBucketV2({ productId: at.sofa, quantity: 1, sessionId });
  await linkCustomer(sessionId, at.ana);
  await linkCustomer(sessionId, at.ana);
  await expect(linkCustomer(sessionId, at.ben)).rejects.toThrow('another customer');
  expect(
    await sql(
      `select is_revisit, visit_number, total_visit_count, line.customer_id from sales_sessions s
       join customers c on c.id = s.customer_id join sales_bucket line on line.session_id = s.id where s.id = $1`,
      [sessionId],
    ),
  ).toEqual([{ is_revisit: true, visit_number: 2, total_visit_count: 2, customer_id: at.ana }]);
});

const listed = async (question: Partial<SessionQuestion>) =>
  (await loadSessions({ companyId: at.company, ...question }, { offset: 0, limit: 30 })).length;

test('a session that is his by the worker alone is listed for a salesman, and opens', async () => {
  const servedBy = await loadOwnerIds(at.company, at.omar);
  const sees = async () => {
    const session = await loadSession(at.company, sessionId);
    return [await listed({ servedBy }), session && maySee(session, servedBy, () => 'own')];
  };
  expect(await sees()).toEqual([0, false]);
  await sql('update sales_sessions set salesman_worker_id = $1 where id = $2', [at.omarWorker, sessionId]);
  expect(await sees()).toEqual([1, true]);
});

test('the history is searched by customer, with an underscore as itself, and by whole days', async () => {
  await sql('update sales_sessions set customer_id = $1, started_at = $2 where id = $3', [
    at.ana,
    new Date(2024, 2, 4, 23, 30).toISOString(),
    sessionId,
  ]);
  const searches = ['a costa', '(costa)', 'a_costa', 'haddad', 'ana\\'];
  expect(await Promise.all(searches.map((search) => listed({ search })))).toEqual([1, 1, 0, 0, 0]);
  const ranges = [{ from: '2024-03-04', to: '2024-03-04' }, { from: '2024-03-05' }, { to: '2024-03-03' }];
  expect(await Promise.all(ranges.map(listed))).toEqual([1, 0, 0]);
});

test("the desk's filters reach the backend without losing a session that passes them", async () => {
  await sql(
    "update wos_workers set display_name = null, first_name = 'Omar', last_name = 'Al Said' where id = $1",
    [at.omarWorker],
  );
  await insert('sales_sessions', [
    {
      company_id: at.company,
      session_number: 'S-2',
      salesman_id: at.omar,
      salesman_worker_id: at.omarWorker,
      customer_id: at.ana,
      status: 'abandoned',
      started_at: new Date(2024, 2, 4, 23, 30).toISOString(),
    },
  ]);
  const cases: [Partial<QueueFilter>, string][] = [
    [{ status: 'completed' }, 'S-2'],
    [{ status: 'pending' }, ''],
    [{ day: '2024-03-04' }, 'S-2'],
    [{ search: 'a cos' }, 'S-2'],
    [{ search: 'walk' }, 'S-1,S-2'],
    [{ search: 'x),("%' }, ''],
    [{ search: 'a\0cos' }, 'S-2'],
    [{ search: 'endless'.repeat(3000) }, ''],
    [{ search: 'omar al s', mode: 'employee' }, 'S-2'],
  ];
  for (const [filter, expected] of cases) {
    const question = narrowed(
      { companyId: at.company, from: '2024-01-01' },
      { status: 'all', day: null, search: '', mode: 'customer', ...filter },
    );
    const sent = await loadSessions(question, { offset: 0, limit: 30 });
    expect([filter, sent.map(({ session_number }) => session_number).join()]).toEqual([filter, expected]);
  }
});
