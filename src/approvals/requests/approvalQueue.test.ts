/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { takeApprovalAction } from '../decisions/approvalAction';
import {
  approveQuote,
  getApprovalStats,
  getPendingApprovals,
  rejectQuote,
} from '../decisions/directDecisions';
import { addCompany, companyId, khalid, managers, omar, reem, sara, startOver, submit } from '../testRows';
import { getApprovalDetail, getApprovalDetailByStep } from './approvalDetail';
import { getMyWorkflowApprovals } from './approvalQueue';

beforeAll(addCompany);
// Called without levels here, so a test starts from the defaults unless it calls `startOver` again
// with its own.
beforeEach(() => startOver());

test('approvers see what waits for them, and nobody sees a request that is closed', async () => {
  const { instanceId, stepId } = await submit();
  expect(await getMyWorkflowApprovals(companyId, khalid)).toMatchObject([
    {
      stepId,
      instanceId,
      submittedBy: { id: sara, name: 'Sara' },
      summary: { amount: 12_500 },
      priority: 'high',
    },
  ]);
  // The same request is still waiting, but not for this user, so the list must be empty and not an
  // error.
  expect(await getMyWorkflowApprovals(companyId, omar)).toEqual([]);
  // Changes the instance and says nothing of its step. The request must still leave the list,
  // which is why the query checks the instance's status as well as the step's.
  await sql(`update approval_instances set status = 'cancelled'`);
  expect(await getMyWorkflowApprovals(companyId, khalid)).toEqual([]);
});

test('a request opens in its own company alone', async () => {
  const { instanceId, stepId } = await submit();
  // A fresh random id is enough for another company, since the reads only compare it.
  const other = crypto.randomUUID();
  expect(await getApprovalDetailByStep(stepId, khalid, companyId)).toMatchObject({
    instanceId,
    detail: { canApprove: true, instance: { submittedBy: { name: 'Sara' } } },
  });
  // Step and user are the same as above, so the company alone makes the difference.
  expect(await getApprovalDetailByStep(stepId, khalid, other)).toBeNull();
  // `getApprovalDetail` has no company argument; it reads the context, so the test has to switch
  // that.
  setCompanyContext(other);
  expect(await getApprovalDetail(instanceId, khalid)).toBeNull();
  // The context outlives this test, so it's set back for the ones that follow.
  setCompanyContext(companyId);
});

test('whoever has approved leaves the rest of the level to the others', async () => {
  // With two approvals required, the first leaves the level open. The one who gave it can no
  // longer decide, while the other manager still can.
  await startOver([{ ...managers, required_approvals: 2 }]);
  const { instanceId, stepId } = await submit();
  await takeApprovalAction({ instanceId, stepId, action: 'approve', userId: khalid });
  expect(await getApprovalDetail(instanceId, khalid)).toMatchObject({ canApprove: false, canReject: false });
  expect(await getApprovalDetail(instanceId, reem)).toMatchObject({ canApprove: true, canReject: true });
});

test('records without levels are counted, listed and decided once', async () => {
  const id = crypto.randomUUID();
  // A quote is inserted directly, with no approval instance or steps, and still has to appear in
  // the count and the list.
  await insert('quotes', [{ id, company_id: companyId, quote_number: 'QT-9', status: 'sent' }]);
  expect(await getApprovalStats(companyId)).toMatchObject({ quotes: 1 });
  expect(await getPendingApprovals(companyId)).toMatchObject([{ kind: 'quote', id }]);
  await approveQuote(id);
  // The second decision must be refused and leave the first in place, which the status read
  // afterwards confirms.
  await expect(rejectQuote(id)).rejects.toThrow('already been decided');
  expect(await sql('select status from quotes where id = $1', [id])).toEqual([{ status: 'accepted' }]);
});
