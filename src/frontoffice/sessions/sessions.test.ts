/** @jest-environment ./backend/testing/environment.ts */

import { hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { getBucketV2 } from '@/sales/cart/cart';
import { getMyActiveSessions } from '@/sales/sessions/activeSessions';
import { endSalesSession } from '@/sales/sessions/sessions';
import { openTestShowroom } from '@/sales/testRows';
import { loadSession, maySee } from '../detail/sessionDetail';
import { type QueueFilter, withFilters } from '../queue/queueFilter';
import { type HandedOn, linkCustomer, reopenSession, transferSession } from './sessionChanges';
import { loadOwnerIds, loadSessions, type SessionQuestion } from './sessionLists';

/**
 * Both are set afresh by `beforeEach`, so the helpers below are functions that read them when
 * called.
 */
let at: Awaited<ReturnType<typeof openTestShowroom>>;
let sessionId: string;

beforeAll(hurryRetries);
// The showroom comes first, since the session's row needs its company and salesman. The row names
// Sara by her user id alone and gives no status or start, so the column defaults apply.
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

/**
 * Oldest first, so a session that was handed on comes before its successor in the expectations
 * below.
 */
const sessions = () =>
  sql('select * from sales_sessions where company_id = $1 order by started_at', [at.company]);
const opened = async () => {
  const session = await loadSession(at.company, sessionId);
  if (!session) throw new Error('No session');
  return session;
};
/**
 * Without an argument the session is read as it stands now. A test that sends the same transfer
 * twice passes the session it read before the first try.
 */
const toOmar = async (session?: HandedOn) =>
  transferSession(at.company, session ?? (await opened()), { id: at.omarWorker, user_id: at.omar });
/**
 * What exactly one transfer leaves behind: the old session with a line added to its notes, then
 * Omar's. `toMatchObject` also compares the length of an array, so a second successor would fail
 * the test.
 */
const handedOn = () => [
  { status: 'transferred', notes: 'Likes oak\nTransferred to another salesman' },
  { status: 'active', salesman_worker_id: at.omarWorker },
];

describe('a transfer', () => {
  // Who assigned it, the customer and the cart are all in place before the transfer, so that the
  // successor has something to inherit. Its `visit_number` of 1 shows that handing on isn't
  // counted as another visit.
  test('takes along the customer, the cart and who assigned it, and is no second visit', async () => {
    await sql('update sales_sessions set assigned_by = $1 where id = $2', [at.omar, sessionId]);
    await linkCustomer([sessionId], at.ana);
    await addToBucketV2({ productId: at.sofa, quantity: 2, sessionId });
    const successor = await toOmar();
    expect(await sessions()).toMatchObject([
      { customer_id: at.ana },
      { id: successor, customer_id: at.ana, assigned_by: at.omar, is_revisit: false, visit_number: 1 },
    ]);
    // Changes the current user before reading, so the two calls below are awaited in turn and not
    // run together. `current` may be undefined where the user has no active session.
    const cartOf = async (user: string) => {
      setUserContext(user);
      const [current] = await getMyActiveSessions();
      return (await getBucketV2(current?.id)).items.map(({ product_id, quantity }) => [product_id, quantity]);
    };
    expect(await cartOf(at.omar)).toEqual([[at.sofa, 2]]);
    expect(await cartOf(at.sara)).toEqual([]);
  });

  // Without a role, Sara gives the discount of 200 with no approval, while the same line needs one
  // once it is Omar's. The flag going from false to true shows that it is worked out again and not
  // copied.
  test("takes a walk-in's cart along, and asks the new salesman's limits about its discounts", async () => {
    await sql('update users set role_id = null where id = $1', [at.sara]);
    const line = { productId: at.sofa, quantity: 1, discountAmount: 200, sessionId };
    expect(await addToBucketV2(line)).toMatchObject({ requiresApproval: false });
    const successor = await toOmar();
    expect(
      await sql('select user_id, requires_approval from sales_bucket where company_id = $1', [at.company]),
    ).toEqual([{ user_id: at.omar, requires_approval: true }]);

    // Whoever handed it on learns the name, and has the old session still on the screen.
    await linkCustomer([sessionId, successor ?? ''], at.ana);
    expect(await sessions()).toMatchObject([{ customer_id: at.ana }, { customer_id: at.ana }]);
  });

  // Both tries pass the same `session`, as a screen that never heard the answer would. By the
  // second try the row is already transferred, and there must still be two rows, not three.
  test('is one, sent again after its answer got lost', async () => {
    const session = await opened();
    await pressUnheard(() => toOmar(session));
    await toOmar(session);
    expect(await sessions()).toMatchObject(handedOn());
  });

  test('is refused, and changes nothing, where there is nobody to take over or nothing left to hand on', async () => {
    // Whole rows are kept in `before`, so that `toEqual` notices a change in any column. `session`
    // is read before the visit ends, so the last transfer is asked for with an outdated copy and
    // has to be refused by what the row says by then.
    const [before, session] = [await sessions(), await opened()];
    const toNobody = transferSession(at.company, session, { id: newId(), user_id: newId() });
    await expect(toNobody).rejects.toThrow('not found');
    expect(await sessions()).toEqual(before);
    await endSalesSession({ sessionId, outcome: 'quoted' });
    await expect(toOmar(session)).rejects.toThrow('it was already completed');
    expect(await sessions()).toMatchObject([{ status: 'completed', notes: 'Likes oak' }]);
  });
});

// The second call finds the session active already and must pass as the same reopening. After the
// transfer the status is neither completed nor the result of a reopening, so the third call throws
// and both rows stay as they were.
test('only a completed session is reopened, also after a lost answer', async () => {
  await endSalesSession({ sessionId, outcome: 'quoted' });
  await pressUnheard(() => reopenSession(at.company, sessionId));
  await reopenSession(at.company, sessionId);
  expect(await sessions()).toMatchObject([{ status: 'active', ended_at: null, notes: 'Likes oak' }]);
  await toOmar();
  await expect(reopenSession(at.company, sessionId)).rejects.toThrow(ChangedMeanwhile);
  expect(await sessions()).toMatchObject(handedOn());
});

test('a visit that is reopened and ends again keeps its earlier note, also after a lost answer', async () => {
  // `endSalesSession` reports a failure in its result. Throwing the cause keeps a failed ending
  // from passing unnoticed.
  const end = async (outcomeNotes?: string) => {
    const { success, cause } = await endSalesSession({ sessionId, outcome: 'quoted', outcomeNotes });
    if (!success) throw cause;
  };
  const noted = async () => (await sessions()).map(({ notes }) => notes);
  await end('Wants a swatch');
  expect(await noted()).toEqual(['Likes oak\nWants a swatch']);
  await reopenSession(at.company, sessionId);
  await end();
  expect(await noted()).toEqual(['Likes oak\nWants a swatch']);

  // Three tries to end one visit, with the words changed after the first. Only the last wording
  // stays, in place of the unheard one, and the line from the earlier ending isn't touched.
  await reopenSession(at.company, sessionId);
  await pressUnheard(() => end('Took a sofa'));
  await pressUnheard(() => end('Took the sofa'), 1);
  await end('Took the sofa');
  expect(await noted()).toEqual(['Likes oak\nWants a swatch\nTook the sofa']);

  // A colleague reopens it meanwhile, and the second time ends it too.
  for (const [status, last] of [
    ['active', 'Paid\nCame back'],
    ['completed', 'Paid'],
  ]) {
    // Each round loses the answer to an ending, then writes the colleague's line straight into the
    // row. If the row is active again, 'Came back' is added after 'Paid'. If the colleague has
    // completed it, ending again succeeds but adds nothing, so the notes still finish with 'Paid'.
    await reopenSession(at.company, sessionId);
    await pressUnheard(() => end('Comes back'));
    await sql(
      "update sales_sessions set status = $2, ended_at = now(), notes = notes || '\nPaid' where id = $1",
      [sessionId, status],
    );
    await end('Came back');
    // The `s` flag lets `.*` run across line breaks, as the notes of the first round are still
    // there in the second.
    expect(await noted()).toEqual([expect.stringMatching(new RegExp(`Took the sofa\\n.*${last}$`, 's'))]);
  }
});

// One earlier visit makes this session number 2 of 2. The second link to Ana must not raise either
// count, and the join gives one row only while the cart holds a single line, which was added
// before the customer was known.
test("a linked walk-in's cart and visit become the customer's, once, and nobody else's", async () => {
  await insert('customer_visits', [
    { company_id: at.company, customer_id: at.ana, visit_date: '2024-04-01' },
  ]);
  await addToBucketV2({ productId: at.sofa, quantity: 1, sessionId });
  await linkCustomer([sessionId], at.ana);
  await linkCustomer([sessionId], at.ana);
  await expect(linkCustomer([sessionId], at.ben)).rejects.toThrow('another customer');
  expect(
    await sql(
      `select is_revisit, visit_number, total_visit_count, line.customer_id from sales_sessions s
       join customers c on c.id = s.customer_id join sales_bucket line on line.session_id = s.id where s.id = $1`,
      [sessionId],
    ),
  ).toEqual([{ is_revisit: true, visit_number: 2, total_visit_count: 2, customer_id: at.ana }]);
});

/**
 * Counts the first page only, which is enough for the few sessions a test creates.
 */
const listed = async (question: Partial<SessionQuestion>) =>
  (await loadSessions({ companyId: at.company, ...question }, { offset: 0, limit: 30 })).length;

// `salesman_id` stays Sara's throughout, so the worker id alone moves the result from 0 to 1. The
// list and the session's own page have to agree on who may see it.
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
  // Half past eleven in the evening of 4 March by local time, since months count from 0. A range
  // that ended at the start of its last day would miss it.
  await sql('update sales_sessions set customer_id = $1, started_at = $2 where id = $3', [
    at.ana,
    new Date(2024, 2, 4, 23, 30).toISOString(),
    sessionId,
  ]);
  // A hundred customers who match the search but have no session. They must neither add to the
  // result nor crowd out the one customer who has a session.
  await sql("insert into customers (company_id, name) select $1, 'A Costa' from generate_series(1, 100)", [
    at.company,
  ]);
  // 'a costa' finds the session and 'a_costa' doesn't, though as a wildcard the underscore would
  // match the space. Brackets and a trailing backslash must not break the filter.
  const searches = ['a costa', '(costa)', 'a_costa', 'haddad', 'ana\\'];
  expect(await Promise.all(searches.map((search) => listed({ search })))).toEqual([1, 1, 0, 0, 0]);
  // `to` becomes "before the next midnight": up to 4 March includes 23:30 that day, while up to 3
  // March stops before it began.
  const ranges = [{ from: '2024-03-04', to: '2024-03-04' }, { from: '2024-03-05' }, { to: '2024-03-03' }];
  expect(await Promise.all(ranges.map(listed))).toEqual([1, 0, 0]);
});

test("the desk's filters reach the backend without losing a session that passes them", async () => {
  // With no display name, 'omar al s' runs across the first and the last name, so neither column
  // holds the whole text.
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
  // Each filter with the session numbers it should bring, newest first. 'completed' takes in the
  // abandoned S-2. 'walk' brings S-2 too, though it has a customer: the backend may return more
  // than the filter passes, but must not leave out a match. The long text has 21,000 characters
  // and must give an empty list, not an error.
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
    const question = withFilters(
      { companyId: at.company, from: '2024-01-01' },
      { status: 'all', day: null, search: '', mode: 'customer', ...filter },
    );
    const sent = await loadSessions(question, { offset: 0, limit: 30 });
    // The filter stands on both sides so that a failing case shows which one it was.
    expect([filter, sent.map(({ session_number }) => session_number).join()]).toEqual([filter, expected]);
  }
});
