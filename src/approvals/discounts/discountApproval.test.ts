/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { insert as insertRows, sql } from '@backend/testing/rows';
import { send } from '@/app/backend/commit/send';
import { answerOf, insert } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import {
  addCompany,
  companyId,
  khalid,
  layla,
  managers,
  omar,
  quoteId,
  reem,
  request,
  ruleId,
  sara,
  startOver,
} from '../testRows';
import { discountApprovalWrites, submitDiscountApproval } from './discountApproval';

beforeAll(() => {
  hurryRetries();
  return addCompany();
});
beforeEach(() => startOver());

const instances = () => sql('select * from approval_instances');
/**
 * Takes whatever row comes first, which is enough because a submitted request writes a single
 * step. It is undefined when nothing was written.
 */
const firstStep = async () => (await sql('select * from approval_steps'))[0];
const notices = () => sql('select * from inbox_items order by user_id');

test('a request opens the first level of its rule and tells every approver', async () => {
  const answer = await submitDiscountApproval(request);
  expect(answer).toMatchObject({ success: true, message: 'Discount approval submitted successfully' });
  expect(await instances()).toMatchObject([
    {
      id: answer.instanceId,
      source_type: 'sales_discount',
      source_id: quoteId,
      rule_id: ruleId,
      status: 'in_progress',
      total_levels: 1,
      submitted_by: sara,
      summary: {
        title: 'Discount Approval - Quote QT-1',
        amount: 12_500,
        currency: 'AED',
        description: 'Sofa (12% off)',
        document_number: 'QT-1',
      },
      metadata: { items: [{ id: 'sofa', sku: 'SF-1', discount: 12 }], quote_id: quoteId },
    },
  ]);
  const step = await firstStep();
  expect(step).toMatchObject({ level: 1, level_name: 'Manager', required_approvals: 1 });
  // The order of a role's holders is not fixed, so only membership is checked.
  expect(step?.assigned_to).toEqual(expect.arrayContaining([khalid, reem]));
  // Both times derive from the instance's `submitted_at`, so the gap is exactly 24 hours, or
  // 86,400,000 ms, however long the test takes.
  expect(Date.parse(String(step?.due_at)) - Date.parse(String(step?.assigned_at))).toBe(24 * 3_600_000);
  expect((await notices()).map(({ user_id }) => user_id)).toEqual([khalid, reem].sort());
  // The prefix appears twice because the notice puts its own before the summary's title, which
  // already has one. The amount is joined to its currency by a no-break space.
  expect((await notices())[0]).toMatchObject({
    title: 'Discount Approval: Discount Approval - Quote QT-1',
    message: 'Sara requested discount approval for AED\u00A012,500.00',
    entity_id: answer.instanceId,
    status: 'unread',
  });
});

test('without a rule the administrators decide, and without anybody nothing is written', async () => {
  // With no rule no approver is named, so the list falls short of the one approval needed and is
  // filled up with the only administrator.
  await startOver([]);
  expect(await submitDiscountApproval(request)).toMatchObject({ success: true });
  expect(await instances()).toMatchObject([{ rule_id: null, rule_name: 'Discount Approval (Default)' }]);
  expect(await firstStep()).toMatchObject({ level_name: 'Manager Approval', assigned_to: [layla] });

  // The named role has no holders, and renaming the admin role empties the fallback too. The
  // submission then throws before it has any writes to send.
  await startOver([{ level: 1, approvers: [{ type: 'role', role_name: 'nobody' }] }]);
  await sql(`update user_roles set role_name = 'owner' where role_name = 'admin'`);
  expect(await submitDiscountApproval(request)).toMatchObject({
    success: false,
    message: 'No approvers found. Please configure approval rules in Settings.',
  });
  expect(await instances()).toEqual([]);
  // Later tests count on Layla being an administrator again.
  await sql(`update user_roles set role_name = 'admin' where role_name = 'owner'`);
});

test('levels name users, roles, the manager and the head of the department, each once', async () => {
  const [department, boss] = [crypto.randomUUID(), crypto.randomUUID()];
  await insertRows('wos_departments', [
    { id: department, company_id: companyId, name: 'Sales', head_user_id: omar },
  ]);
  // The manager's row goes in first because the requester's row below refers to its id.
  await insertRows('wos_workers', [{ id: boss, company_id: companyId, user_id: layla, employee_code: 'E1' }]);
  // She was hired again.
  await insertRows('wos_workers', [
    { company_id: companyId, user_id: sara, employee_code: 'E0', is_active: false },
  ]);
  await insertRows('wos_workers', [
    {
      company_id: companyId,
      user_id: sara,
      employee_code: 'E2',
      department_id: department,
      reporting_manager_id: boss,
    },
  ]);
  // The last two entries name nobody: a user entry without an id yields null, which is filtered
  // out, and an unknown type yields an empty list. Neither may break the others.
  const approvers = [
    { type: 'user', user_id: khalid },
    { type: 'role', role_name: 'manager' },
    { type: 'reporting_manager' },
    { type: 'department_head' },
    { type: 'user' },
    { type: 'oracle' },
  ];
  // No level is numbered 1, so the rule's first entry is used, and its step is still stored as
  // level 1.
  await startOver([{ level: 2, name: 'All', approvers }]);
  await submitDiscountApproval(request);
  // The order follows the entries: Khalid by id, Reem by role, Layla as manager, Omar as head.
  // Khalid also holds the role, but his repeat is dropped.
  expect(await firstStep()).toMatchObject({ level: 1, assigned_to: [khalid, reem, layla, omar] });
});

test('a rule can keep employees from deciding on their own requests', async () => {
  const own = [{ level: 1, approvers: [{ type: 'user', user_id: khalid }] }];
  // Khalid is the only approver named and also the requester. Leaving him out gives 0 of 1
  // approvers, so Layla is asked as administrator.
  await startOver(own, { allow_self_approval: false });
  await submitDiscountApproval({ ...request, userId: khalid });
  expect(await firstStep()).toMatchObject({ assigned_to: [layla] });

  await startOver(own, { allow_self_approval: false });
  await sql(`update user_roles set role_name = 'owner' where role_name = 'admin'`);
  // Now Khalid is the sole administrator as well, so the fallback leaves him out too and nobody
  // remains.
  await insertRows('user_roles', [{ company_id: companyId, user_id: khalid, role_name: 'admin' }]);
  expect(await submitDiscountApproval({ ...request, userId: khalid })).toMatchObject({ success: false });
  // Khalid's row must go before the old name is restored. The other way round, this would delete
  // Layla's admin row too.
  await sql(`delete from user_roles where role_name = 'admin'`);
  await sql(`update user_roles set role_name = 'admin' where role_name = 'owner'`);
});

test('a request without its first step is not written; one without notices stands', async () => {
  // A check of `false` refuses every new row, while `not valid` lets the constraint be added
  // without testing rows that are already there.
  const refuseRows = (table: string) =>
    sql(`alter table ${table} add constraint shut check (false) not valid`);
  const acceptRows = (table: string) => sql(`alter table ${table} drop constraint shut`);

  // The step is a required write, so its refusal also undoes the instance, and the message is
  // chosen by the table that refused.
  await refuseRows('approval_steps');
  expect(await submitDiscountApproval(request)).toMatchObject({ message: 'Failed to create approval step' });
  expect(await instances()).toEqual([]);
  await acceptRows('approval_steps');

  // The notices are wrapped in `mayFail`, so their refusal leaves the instance and its step in
  // place.
  await refuseRows('inbox_items');
  expect(await submitDiscountApproval(request)).toMatchObject({ success: true });
  expect(await instances()).toHaveLength(1);
  await acceptRows('inbox_items');
});

// Each case gives a change to all users, the required approvals, the requester and who is asked.
// In the third, Khalid can't approve his own request, so Reem is 1 of 2 and Layla is added. In the
// last, Khalid, Reem and Layla make 3 of 4, so no step is written. `is_deleted = name = 'Reem'`
// stores the result of the comparison.
test.each([
  ['one manager has left', `is_deleted = name = 'Reem'`, 1, sara, [khalid]],
  [
    'both cannot sign in',
    `is_deleted = name = 'Reem', status = case name when 'Khalid' then 'inactive' else 'active' end`,
    1,
    sara,
    [layla],
  ],
  ['one of two who must both approve asks', 'is_deleted = false', 2, khalid, [reem, layla]],
  ['even they are too few', 'is_deleted = false', 4, sara, undefined],
])('the administrators step in as needed: %s', async (_name, change, required_approvals, userId, asked) => {
  await startOver([{ ...managers, required_approvals }], { allow_self_approval: false });
  await sql(`update users set ${change}`);
  await submitDiscountApproval({ ...request, userId });
  // Undone before the assertion, so that a failing case does not leave users disabled for the next
  // one.
  await sql(`update users set is_deleted = false, status = 'active'`);
  expect((await firstStep())?.assigned_to).toEqual(asked);
});

test('asked again without an answer it is one request, and a quote that is written with it names it', async () => {
  const id = newId();
  const restore = loseFrom('POST rpc/commit_writes');
  // The caller sees a failure and repeats with the same id. That id is what keeps it to one
  // instance and two notices instead of two and four.
  expect(await submitDiscountApproval({ ...request, id })).toMatchObject({ success: false });
  restore();
  expect(await submitDiscountApproval({ ...request, id })).toMatchObject({ success: true, instanceId: id });
  expect([(await instances()).length, (await notices()).length]).toEqual([1, 2]);

  const quote = insert('quotes', { id: newId(), company_id: companyId, quote_number: 'QT-2' });
  // These values refer to the quote's own insert, so that write must stand before the approval's
  // writes in the list.
  const named = { ...request, quoteId: answerOf(quote, 'id'), quoteNumber: answerOf(quote, 'quote_number') };
  await send(newId(), [quote, ...(await discountApprovalWrites(named))]);
  expect((await notices())[3]).toMatchObject({ title: 'Discount Approval: Discount Approval - Quote QT-2' });
});

test('cancelling a quote closes its request and the notices of it', async () => {
  await submitDiscountApproval(request);
  // Only the quote's row is changed, by plain SQL, so the closing is done by the database and not
  // by app code.
  await sql(`update quotes set status = 'cancelled'`);
  expect([...(await instances()), await firstStep(), ...(await notices())].map((row) => row?.status)).toEqual(
    ['cancelled', 'cancelled', 'acted', 'acted'],
  );
});
