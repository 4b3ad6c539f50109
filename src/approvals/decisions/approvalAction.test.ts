/** @jest-environment ./backend/testing/environment.ts */

import { countRounds, cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { supabase } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { submitDiscountApproval } from '../discounts/discountApproval';
import {
  addCompany,
  khalid,
  layla,
  managers,
  omar,
  openStep,
  owner,
  quoteStatus,
  reem,
  request,
  sara,
  startOver,
  submit,
} from '../testRows';
import { type ApprovalActionRequest, takeApprovalAction } from './approvalAction';

beforeAll(() => {
  hurryRetries();
  return addCompany();
});
beforeEach(() => startOver());

type Decision = Partial<ApprovalActionRequest> & { stepId: string };
const decide = (decision: Decision) =>
  takeApprovalAction({ instanceId: '', action: 'approve', userId: khalid, ...decision });
/** Past the phone's own checks, as another phone with an older view would call. */
const callProcedure = async (stepId: string, userId: string, action = 'approve', nextStep: unknown = null) =>
  (
    await supabase.rpc('approval_take_action_atomic', {
      p_step_id: stepId,
      p_user_id: userId,
      p_action: action,
      p_action_record: { actor: userId, actorName: 'Somebody', action },
      p_next_step: nextStep,
    })
  ).data;
const steps = () => sql('select * from approval_steps order by level');
const instance = async () => (await sql('select * from approval_instances order by submitted_at'))[0];

test('a discount passes two levels, and only then its quote is released', async () => {
  await startOver([managers, owner]);
  const { instanceId, stepId } = await submit();
  expect(await decide({ stepId, comment: 'Old customer' })).toMatchObject({
    success: true,
    nextLevel: 2,
    workflowComplete: false,
  });
  expect(await quoteStatus()).toBe('pending_approval');
  expect(await steps()).toMatchObject([
    {
      status: 'approved',
      current_approvals: 1,
      actions: [{ actor: khalid, actorName: 'Khalid', action: 'approve', comment: 'Old customer' }],
    },
    { level: 2, level_name: 'Owner', assigned_to: [layla], status: 'pending' },
  ]);
  const waiting = await sql(`select user_id from inbox_items where status = 'unread'`);
  expect(waiting).toContainEqual({ user_id: layla });

  expect(await decide({ stepId: await openStep(instanceId), userId: layla })).toMatchObject({
    success: true,
    workflowComplete: true,
  });
  expect([await quoteStatus(), await quoteStatus('other')]).toEqual(['approved', 'pending_approval']);
  expect(await instance()).toMatchObject({ status: 'approved', current_level: 2, final_action: 'approve' });
  expect(await sql(`select user_id, type from inbox_items where status = 'unread'`)).toEqual([
    { user_id: sara, type: 'approval_approved' },
  ]);
});

test('request and decision take at most four rounds of requests', async () => {
  await startOver([managers, owner]);
  const id = newId();
  const asking = await countRounds(() => submitDiscountApproval({ ...request, id }));
  const stepId = await openStep(id);
  const deciding = await countRounds(() => decide({ stepId }));
  expect([asking, deciding]).toEqual([3, 4]);
});

test('a rejection on the second level ends the request', async () => {
  await startOver([managers, owner]);
  const { instanceId, stepId } = await submit();
  await decide({ stepId });
  const last = await openStep(instanceId);
  expect(await decide({ stepId: last, userId: layla, action: 'reject' })).toMatchObject({
    success: true,
    workflowComplete: true,
  });
  expect(await quoteStatus()).toBe('rejected');
  expect(await instance()).toMatchObject({ status: 'rejected' });
  expect(await decide({ stepId: last, userId: layla })).toMatchObject({
    success: false,
    message: 'This approval step is no longer pending',
  });
});

test('of two approvers at the same moment one decides', async () => {
  for (let round = 0; round < 5; round++) {
    await startOver();
    const { stepId } = await submit();
    const answers = await Promise.all([
      decide({ stepId }),
      decide({ stepId, userId: reem, action: 'reject' }),
      callProcedure(stepId, khalid),
      callProcedure(stepId, reem),
    ]);
    expect(answers.filter(({ success }) => success)).toHaveLength(1);
    expect((await steps())[0]?.actions).toHaveLength(1);
  }
});

test('a decision waits for whoever is settling its record in another way', async () => {
  const { stepId } = await submit();
  const cancelling = sql(`do $$ begin
    perform from quotes for update;
    perform pg_sleep(1);
    update quotes set status = 'cancelled';
  end $$`);
  // Until it holds the quote.
  while ((await sql('select from quotes for update skip locked')).length);
  expect(await decide({ stepId })).toMatchObject({ message: 'This approval step is no longer pending' });
  await cancelling;
  await sql(`update quotes set status = 'draft'`);
});

test('a level that needs two approvals takes them from two people', async () => {
  const both = { ...managers, required_approvals: 2 };
  await startOver([both, { ...both, level: 2 }]);
  const { instanceId, stepId } = await submit();
  const next = { assigned_to: [layla] };
  const twice = await Promise.all([1, 2].map(() => callProcedure(stepId, khalid, 'approve', next)));
  expect(twice.map(({ message }) => message).sort()).toEqual([
    'You have already approved this request',
    'Your approval is recorded. 1 more needed on this level.',
  ]);
  expect(await decide({ stepId })).toMatchObject({ message: 'You have already approved this request' });
  expect(await decide({ stepId, userId: reem })).toMatchObject({ success: true, nextLevel: 2 });
  const second = await openStep(instanceId);
  expect(await decide({ stepId: second })).toMatchObject({ success: true, workflowComplete: false });
});

test('a decision without an answer is safe to press again, and stands before another one', async () => {
  const unheard = async (stepId: string) => {
    const restore = loseFrom('POST rpc/commit_writes');
    const answer = await decide({ stepId }).finally(restore);
    expect(answer).toMatchObject({ success: false, message: expect.stringContaining('No answer came') });
  };
  const { stepId } = await submit();
  await unheard(stepId);
  expect(await decide({ stepId })).toMatchObject({ success: true, workflowComplete: true });
  await startOver();
  const other = await submit();
  await unheard(other.stepId);
  expect(await decide({ stepId: other.stepId, action: 'reject' })).toMatchObject({
    message: 'Your earlier decision was recorded. The request is approved.',
  });
  expect(await quoteStatus()).toBe('approved');
});

test('who may not decide is refused, on the phone and by the database', async () => {
  await startOver([managers], { allow_self_approval: false });
  const { stepId } = await submit();
  const notAllowed = 'You are not authorized to approve this request';
  expect(await decide({ stepId, userId: omar })).toMatchObject({ success: false, message: notAllowed });
  expect(await callProcedure(stepId, omar)).toMatchObject({ success: false, message: notAllowed });

  await sql('update approval_steps set assigned_to = assigned_to || $1::uuid', [sara]);
  expect(await decide({ stepId, userId: sara })).toMatchObject({ success: false, message: notAllowed });
  expect(await callProcedure(stepId, sara)).toMatchObject({ success: false, message: notAllowed });

  await sql(`update users set status = 'inactive' where id = $1`, [khalid]);
  expect(await decide({ stepId })).toMatchObject({ success: false, message: notAllowed });
  await sql(`update users set status = 'active'`);

  expect(await decide({ stepId: crypto.randomUUID() })).toMatchObject({ message: 'Approval step not found' });
  await sql(`update approval_instances set status = 'cancelled'`);
  const closed = 'This approval step is no longer pending';
  expect(await decide({ stepId })).toMatchObject({ success: false, message: closed });
  expect(await callProcedure(stepId, khalid)).toMatchObject({ success: false, message: closed });
  expect((await steps())[0]).toMatchObject({ status: 'pending', current_approvals: 0 });
});

test('nothing is decided while the next approvers are unknown', async () => {
  await startOver([managers, { level: 2, approvers: [{ type: 'reporting_manager' }] }]);
  const { stepId } = await submit();
  const network = cutNetwork('before it is sent', (request) => request === 'GET wos_workers');
  expect(await decide({ stepId }).finally(network.restore)).toMatchObject({ success: false });
  await sql(`update users set status = 'inactive' where id = $1`, [layla]);
  expect(await decide({ stepId })).toMatchObject({
    success: false,
    message: 'Nobody is set to approve level 2. Complete the approval rule, then approve again.',
  });
  expect(await steps()).toMatchObject([{ status: 'pending', current_approvals: 0 }]);

  // Nor does the administrator step in where the rule names nobody.
  await sql(`update users set status = 'active'`);
  expect(await decide({ stepId })).toMatchObject({ success: false });
  expect(await steps()).toHaveLength(1);
});

test('a quote that was changed since is not released by the older request', async () => {
  const older = await submit();
  const newer = await submit({ totalDiscount: 6_000 });
  const left = 'The request is approved.\nThe quote has changed since and stays as it is.';
  expect(await decide({ stepId: older.stepId })).toMatchObject({ message: left });
  expect(await quoteStatus()).toBe('pending_approval');
  expect(await decide({ stepId: newer.stepId })).toMatchObject({ message: 'The request is approved.' });
  expect(await quoteStatus()).toBe('approved');

  await startOver();
  const changed = await submit();
  await sql(`update quotes set items = '[{"name": "Bed"}]'`);
  const closed = 'This approval step is no longer pending';
  expect(await decide({ stepId: changed.stepId })).toMatchObject({ success: false, message: closed });
  expect(await quoteStatus()).toBe('pending_approval');
  // The next request is about the changed lines.
  await decide({ stepId: (await submit()).stepId });
  expect(await quoteStatus()).toBe('approved');

  await startOver();
  const settled = await submit();
  await sql('update quotes set discount_approval_status = null');
  await decide({ stepId: settled.stepId });
  expect(await quoteStatus()).toBeNull();
});
