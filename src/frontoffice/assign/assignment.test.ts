/** @jest-environment ./backend/testing/environment.ts */

import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { AlreadyRecorded, NoAnswer } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { endSalesSession } from '@/sales/sessions/sessions';
import { openTestShowroom } from '@/sales/testRows';
import { getCustomerVisitProfile } from '../revisit/visitProfile';
import { transferSession } from '../sessions/sessionChanges';
import { loadSessions } from '../sessions/sessionLists';
import { loadVisits, logVisit } from '../visits/visitLog';
import { assignToSalesman } from './assignment';
import { loadSalesmen } from './team';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let network: ReturnType<typeof cutNetwork> | undefined;
beforeAll(hurryRetries);
// A hosted procedure may have no default for whether the visit is logged. This one fails where that is left out.
beforeAll(() =>
  sql(`do $do$ begin
    execute replace(pg_get_functiondef('assign_customer_to_salesman'::regproc),
      'p_log_visit boolean DEFAULT false', 'p_log_visit boolean DEFAULT 1 / 0 = 1');
  end $do$`),
);
beforeEach(async () => {
  at = await openTestShowroom();
});
afterEach(() => network?.restore());

const omar = () => ({ worker_id: at.omarWorker, user_id: at.omar });
const assign = (customerId: string | null, salesman = omar(), id = newId()) =>
  assignToSalesman(id, { companyId: at.company, customerId, salesman, assignedBy: at.sara });
const handedOut = (assignedBy: string) =>
  loadSessions({ companyId: at.company, assignedBy }, { offset: 0, limit: 30 });

test("a customer and a walk-in are both the desk's own, and only the customer is in the visit log", async () => {
  await assign(at.ana);
  await assign(null);
  expect(await handedOut(at.sara)).toMatchObject([
    { customer_name: 'Walk-in', salesman_name: 'Omar' },
    { customer_name: 'Ana Costa' },
  ]);
  expect(await handedOut(at.omar)).toEqual([]);
  const own = await sql('select name from customers where assigned_sales_rep_id = $1', [at.omar]);
  expect(own).toEqual([{ name: 'Ana Costa' }]);
  expect(await loadVisits(at.company, null)).toMatchObject([
    { customer: { name: 'Ana Costa' }, logger: { name: 'Sara' }, session: { session_number: 'SS-00001' } },
  ]);
  expect(await getCustomerVisitProfile(at.company, at.ana)).toMatchObject({
    is_revisit: true,
    prior_active_session_today: true,
    previous_salesman_name: 'Omar',
  });
});

test('a salesman without an account is refused', async () => {
  const [worker_id, user_id] = [newId(), ''];
  await insert('wos_workers', [{ id: worker_id, company_id: at.company }]);
  await expect(assign(null, { worker_id, user_id })).rejects.toThrow('no linked user');
});

test('sent again after a lost answer, a customer is assigned once, and a walk-in is not taken for the next one', async () => {
  const lose = (customerId: string | null, id: string) => {
    const restore = loseFrom('POST rpc/commit_writes');
    return expect(assign(customerId, omar(), id).finally(restore)).rejects.toBeInstanceOf(NoAnswer);
  };
  const [ana, walkIn] = [newId(), newId()];
  await lose(at.ana, ana);
  // The board has been read again, and shows him as busy.
  const busy = Object.assign(omar(), { is_available: false });
  expect(await assign(at.ana, busy, ana)).toBe((await handedOut(at.sara))[0]?.id);
  expect(await loadVisits(at.company, null)).toHaveLength(1);
  expect(await sql('select id from inbox_items where user_id = $1', [at.omar])).toHaveLength(1);

  await lose(null, walkIn);
  await expect(assign(null, omar(), walkIn)).rejects.toBeInstanceOf(AlreadyRecorded);
  expect(await handedOut(at.sara)).toHaveLength(2);
});

test('an open session of any date makes a salesman busy; without an answer nobody is free or new', async () => {
  await assign(null);
  await sql("update sales_sessions set started_at = now() - interval '2 days' where company_id = $1", [
    at.company,
  ]);
  await insert('wos_workers', [{ company_id: at.company, first_name: 'Left', status: 'resigned' }]);
  expect(await loadSalesmen(at.company, null)).toMatchObject([
    { name: 'Sara', is_available: true },
    { name: 'Omar', is_available: false, active_sessions: 1, today_sessions: 0 },
  ]);
  network = cutNetwork('before it is sent', (request) => /sales_sessions/.test(request));
  await expect(loadSalesmen(at.company, null)).rejects.toBeDefined();
  await expect(getCustomerVisitProfile(at.company, at.ana)).rejects.toBeDefined();
});

test("the notice of a visit closes when the visit ends or is handed on, and no other's does", async () => {
  const sara = { worker_id: at.saraWorker, user_id: at.sara };
  const [withSara, withOmar] = [await assign(at.ana, sara), await assign(at.ana)];
  const waiting = () =>
    sql("select entity_id from inbox_items where company_id = $1 and status <> 'acted'", [at.company]);
  await sql("update inbox_items set status = 'read' where entity_id = $1", [withOmar]);
  const visit = { id: withSara ?? '', notes: null, customer_id: at.ana, assigned_by: at.sara };
  await transferSession(at.company, visit, { id: at.omarWorker, user_id: at.omar });
  expect(await waiting()).toEqual([{ entity_id: withOmar }]);
  await endSalesSession({ sessionId: withOmar ?? '' });
  expect(await waiting()).toEqual([]);
});

test('a colleague who is sent to a customer being served has a session of his own, and it is one visit', async () => {
  await assign(at.ana, { worker_id: at.saraWorker, user_id: at.sara });
  await assign(at.ana);
  expect(await loadVisits(at.company, null)).toHaveLength(1);
  expect(await handedOut(at.sara)).toMatchObject([
    { salesman_name: 'Omar', is_revisit: false },
    { salesman_name: 'Sara', is_revisit: false },
  ]);
});

test('a visit that is sent again with another day is one visit, on that day', async () => {
  const visit = {
    id: newId(),
    company_id: at.company,
    customer_id: at.ana,
    purpose: 'other',
    logged_by: at.sara,
  };
  const restore = loseFrom('POST rpc/commit_writes');
  const lost = logVisit({ ...visit, visit_date: '2024-05-03' });
  await expect(lost.finally(restore)).rejects.toBeInstanceOf(NoAnswer);
  await logVisit({ ...visit, visit_date: '2024-05-02' });
  expect(await loadVisits(at.company, '2024-05-03')).toEqual([]);
  expect(
    await sql('select total_visit_count, last_visit_date::text from customers where id = $1', [at.ana]),
  ).toEqual([{ total_visit_count: 1, last_visit_date: '2024-05-02' }]);
});
