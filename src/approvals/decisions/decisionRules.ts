/*
 * Judges from a step's own data whether a user may decide it, giving a refusal text, or null when
 * nothing stands in the way.
 */
import type {
  ApprovalActionRecord,
  ApprovalInstanceRecord,
  ApprovalStepRecord,
  Decision,
} from '../approvalRecords';

export const hasApproved = (actions: ApprovalActionRecord[] | null, userId: string): boolean =>
  !!actions?.some(({ actor, action }) => actor === userId && action === 'approve');

const CLOSED = ['approved', 'rejected', 'cancelled'];

export const NOT_AUTHORIZED = 'You are not authorized to approve this request';

/** Why this user can't decide the step now, as far as the step itself tells. */
export function refusalOf(
  step: Pick<ApprovalStepRecord, 'assigned_to' | 'status' | 'actions'> & {
    instance: Pick<ApprovalInstanceRecord, 'status'>;
  },
  userId: string,
  action: Decision,
): string | null {
  if (!step.assigned_to?.includes(userId)) return NOT_AUTHORIZED;
  if (step.status !== 'pending' || CLOSED.includes(step.instance.status))
    return 'This approval step is no longer pending';
  // Only a second approval is stopped here. Another decision by somebody who has approved still
  // passes while the step is pending.
  if (action === 'approve' && hasApproved(step.actions, userId))
    return 'You have already approved this request';
  return null;
}
