/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openTestCompany, type TestCompany } from '../testRows';
import {
  applyForLeave,
  approveLeaveApplication,
  getLeaveApplications,
  getLeaveBalances,
  rejectLeaveApplication,
} from './leave';

let at: TestCompany;
beforeAll(hurryRetries);
beforeEach(async () => {
  at = await openTestCompany();
});

const asked = (start_date = '2025-03-07', end_date = '2025-03-10', total_days = 2) => ({
  id: newId(),
  ...at.hers,
  leave_type_id: at.annual,
  start_date,
  end_date,
  total_days,
  reason: 'A trip',
});
const approve = (id: string, login = 'hana') =>
  approveLeaveApplication(at.company, id, `${login}@test.example`);
const used = async (year = 2025) => (await getLeaveBalances(at.worker, year))[0]?.used ?? 0;
const applications = () => getLeaveApplications(at.company);

test('of two overlapping applications at once, one is refused', async () => {
  const tries = await Promise.allSettled([
    applyForLeave(asked()),
    applyForLeave(asked('2025-03-10', '2025-03-11')),
  ]);
  expect(tries.filter(({ status }) => status === 'rejected')).toMatchObject([
    { reason: { message: 'These dates overlap another leave request' } },
  ]);
});

test('an approval is charged once, to the years that it lies in, and given back when it is cancelled', async () => {
  const { id } = await applyForLeave(asked('2025-12-30', '2026-01-05', 5));
  // She works on the first of the five days after all.
  await insert('wos_attendance_daily', [{ ...at.hers, work_date: '2025-12-30', status: 'present' }]);
  await pressUnheard(() => approve(id));
  await approve(id);
  await expect(approve(id, 'layla')).rejects.toThrow('This leave request has already been approved');
  await expect(rejectLeaveApplication(id, 'Too late')).rejects.toThrow('already been approved');
  expect([await used(), await used(2026)]).toEqual([2, 3]);
  const leaveDays = () =>
    sql("select from wos_attendance_daily where worker_id = $1 and status = 'leave'", [at.worker]);
  expect(await leaveDays()).toHaveLength(4);

  await sql("update wos_leave_applications set status = 'cancelled' where id = $1", [id]);
  expect([await used(), await used(2026), await leaveDays()]).toEqual([0, 0, []]);
});

test('a weekend that somebody works can be taken off', async () => {
  const { id } = await applyForLeave(asked('2025-03-08', '2025-03-09'));
  await approve(id);
  expect(await used()).toBe(2);
});

test('an approval and a rejection at once leave one decision, and the balance follows it', async () => {
  const { id } = await applyForLeave(asked());
  const [approval, rejection] = await Promise.allSettled([
    approve(id, 'layla'),
    rejectLeaveApplication(id, 'No'),
  ]);
  expect([approval.status, rejection.status].sort()).toEqual(['fulfilled', 'rejected']);
  const approved = approval.status === 'fulfilled';
  expect(await applications()).toMatchObject([
    approved ? { status: 'approved', approver_id: at.layla } : { status: 'rejected', approver_id: at.hana },
  ]);
  expect(await used()).toBe(approved ? 2 : 0);
});

test('a rejection whose answer got lost is a rejection, and stays one', async () => {
  const { id } = await applyForLeave(asked());
  await pressUnheard(() => rejectLeaveApplication(id, 'No'));
  expect(await rejectLeaveApplication(id, 'Too busy')).toMatchObject({ rejection_reason: 'Too busy' });
  await expect(approve(id, 'layla')).rejects.toThrow('already been rejected');
});

test('nobody decides without the right, or their own leave', async () => {
  const { id } = await applyForLeave(asked());
  const seller = newId();
  await insert('roles', [{ id: seller, company_id: at.company, name: 'seller' }]);
  const sellers = { company_id: at.company, role_id: seller };
  await insert('mobile_screen_permissions', [
    { ...sellers, screen_name: 'leavelist', can_view: true },
    { ...sellers, screen_name: 'quotelist', can_approve: true },
  ]);
  await sql('update users set role_id = $1 where id = $2', [seller, at.sara]);
  for (const login of ['sara', 'nobody']) await expect(approve(id, login)).rejects.toThrow('not allowed');
  await sql('update users set role_id = $1 where id = $2', [at.role, at.sara]);
  await expect(approve(id, 'sara')).rejects.toThrow('your own');
});

describe('a leave that also waits in the work queue', () => {
  async function queuedLeave() {
    const { id } = await applyForLeave(asked());
    const [step] = await sql<{ id: string; approver: string }>(
      `with request as (
         insert into approval_instances (company_id, source_type, source_id) values ($1, 'leave', $2) returning id)
       insert into approval_steps (instance_id, level, assigned_to)
       select request.id, 1, array[users.id] from request, users where company_id = $1 and email = 'hana@test.example'
       returning id, assigned_to[1] as approver`,
      [at.company, id],
    );
    const decide = (action: string) =>
      sql(
        `select approval_take_action_atomic($1, $2, $3, '{"comment": "Stock-taking"}') ->> 'message' as message`,
        [step?.id, step?.approver, action],
      );
    return { id, decide };
  }

  test.each([
    ['approve', { status: 'approved', rejection_reason: null }, 2],
    ['reject', { status: 'rejected', rejection_reason: 'Stock-taking' }, 0],
  ])('follows the decision there: %s', async (action, application, days) => {
    await (await queuedLeave()).decide(action);
    expect(await applications()).toMatchObject([application]);
    expect(await used()).toBe(days);
  });

  test('is no longer asked there once the leave list has decided it', async () => {
    const { id, decide } = await queuedLeave();
    await approve(id);
    expect(await decide('reject')).toEqual([{ message: 'This approval step is no longer pending' }]);
  });
});
