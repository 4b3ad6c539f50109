import { readName } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import type { Landed } from '@/app/backend/commit/send';
import { callForSuccess, type Write } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { closeNotices } from '@/app/notifications/noticeWrites';
import type {
  ApprovalActionRecord,
  ApprovalInstanceRecord,
  ApprovalRuleRecord,
  ApprovalStepRecord,
  Decision,
} from '../approvalRecords';
import { findApprovers } from '../discounts/approvers';
import { NOT_AUTHORIZED, refusalOf } from './decisionRules';

export interface ApprovalActionRequest {
  /** The request on the screen. Not needed for the decision, which goes by `stepId`. */
  instanceId: string;
  stepId: string;
  action: Decision;
  comment?: string;
  userId: string;
}

interface ApprovalActionResult {
  success: boolean;
  message: string;
  /** The error behind a failure, for `tellFailure`. */
  cause?: unknown;
  nextLevel?: number;
  workflowComplete: boolean;
}

/** What `approval_take_action_atomic` answers. */
interface Answer {
  message: string;
  next_level?: number;
  workflow_complete?: boolean;
}

/** Approves or rejects a step that waits for the user. Never throws; the backend has the last word. */
export async function takeApprovalAction(request: ApprovalActionRequest): Promise<ApprovalActionResult> {
  const { stepId, action, comment } = request;
  try {
    const press = { on: ['approval_steps', stepId], typed: { action, comment } } as const;
    const [answer] = await commit<[Answer]>(press, ({ earlier }) => decisionOf(request, earlier));
    return {
      success: true,
      message: answer.message,
      nextLevel: answer.next_level,
      workflowComplete: answer.workflow_complete === true,
    };
  } catch (error) {
    console.error('Error in takeApprovalAction:', error);
    return {
      success: false,
      message: messageOf(error, 'Failed to process approval'),
      cause: error,
      workflowComplete: false,
    };
  }
}

/** The writes that decide the step. Throws where the user may not. */
async function decisionOf(
  { stepId, userId, action, comment }: ApprovalActionRequest,
  earlier: Landed | null,
): Promise<Write[]> {
  const [step, actorName] = await Promise.all([readStep(stepId), readName(userId)]);
  const refusal = step ? refusalOf(step, userId, action) : 'Approval step not found';
  if (earlier && refusal)
    throw new Error(`Your earlier decision was recorded. ${(earlier.answers as [Answer])[0].message}`);
  if (!step || refusal) throw new Error(refusal ?? undefined);
  const record: ApprovalActionRecord = {
    actor: userId,
    actorName: actorName ?? 'Unknown',
    action,
    ...(comment && { comment }),
    timestamp: nowIso(),
  };
  const { instance, current_approvals, required_approvals } = step;
  const p_next_step = action === 'approve' ? await findNextStep(instance, userId) : null;
  const isLast = action === 'reject' || (!p_next_step && current_approvals + 1 >= required_approvals);
  return [
    callForSuccess('approval_take_action_atomic', {
      p_step_id: stepId,
      p_user_id: userId,
      p_action: action,
      p_action_record: record,
      p_next_step,
    }),
    // Before the last decision, other approvers still need their notices.
    ...(isLast ? [closeNotices(instance.company_id, instance.id)] : []),
  ];
}

async function readStep(id: string) {
  const { data } = await supabase
    .from('approval_steps')
    .select('*, instance:approval_instances!inner(*)')
    .eq('id', id)
    .maybeSingle<ApprovalStepRecord & { instance: ApprovalInstanceRecord }>()
    .throwOnError();
  return data;
}

/** The level that an approval may open, with its approvers as they are now. */
interface NextStepSpec {
  level: number;
  level_name: string;
  assigned_to: string[];
  required_approvals: number;
  timeout_hours: number | null;
}

/** Null on the last level, and where nobody can decide the next one. Throws where the rule keeps employees from approving their own requests. */
async function findNextStep(instance: ApprovalInstanceRecord, userId: string): Promise<NextStepSpec | null> {
  const isOwnRequest = instance.submitted_by === userId;
  const isLast = instance.current_level >= instance.total_levels;
  if (!instance.rule_id || (isLast && !isOwnRequest)) return null;

  const { data: rule } = await supabase
    .from('approval_rules')
    .select('levels, allow_self_approval')
    .eq('id', instance.rule_id)
    .maybeSingle<Pick<ApprovalRuleRecord, 'levels' | 'allow_self_approval'>>()
    .throwOnError();
  const selfApproval = rule?.allow_self_approval !== false;
  if (isOwnRequest && !selfApproval) throw new Error(NOT_AUTHORIZED);

  const number = instance.current_level + 1;
  const level = rule?.levels?.find((candidate) => candidate.level === number);
  if (isLast || !level) return null;
  const approvers = await findApprovers(level, {
    companyId: instance.company_id,
    requesterId: instance.submitted_by || userId,
    selfApproval,
    isLater: true,
  });
  if (!approvers.length) return null;
  return {
    level: number,
    level_name: level.name || `Level ${number}`,
    assigned_to: approvers,
    required_approvals: level.required_approvals || 1,
    timeout_hours: level.timeout_hours ?? null,
  };
}
