import { readName } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { isInDoubt, isNoRow, messageOf, notKnown } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { withTimeout } from '@/app/backend/requests';
import type {
  ApprovalActionRecord,
  ApprovalInstanceRecord,
  ApprovalRuleRecord,
  ApprovalStepRecord,
  Decision,
} from '../approvalRecords';
import { findApprovers } from '../discounts/approvers';
import { CLOSED, refusalOf } from './decisionRules';

const LIMIT = 15_000;
const FAILED = 'Failed to process approval';

export interface ApprovalActionRequest {
  /** The request in view; the step alone says what is decided. */
  instanceId: string;
  stepId: string;
  action: Decision;
  comment?: string;
  userId: string;
}

export interface ApprovalActionResult {
  success: boolean;
  message: string;
  nextLevel?: number;
  workflowComplete: boolean;
}

/** The level that an approval may open, with its approvers as they are now. */
interface NextStepSpec {
  level: number;
  level_name: string;
  assigned_to: string[];
  required_approvals: number;
  timeout_hours: number | null;
}

type Rule = Pick<ApprovalRuleRecord, 'levels' | 'allow_self_approval'>;

const refused = (message: string): ApprovalActionResult => ({
  success: false,
  message,
  workflowComplete: false,
});

/** Approves or rejects a step that waits for the user. Never throws; the backend has the last word. */
export async function takeApprovalAction(request: ApprovalActionRequest): Promise<ApprovalActionResult> {
  const { stepId, userId, action, comment } = request;
  try {
    const { data: step, error } = await withTimeout(
      supabase
        .from('approval_steps')
        .select('*, instance:approval_instances!inner(*)')
        .eq('id', stepId)
        .single<ApprovalStepRecord & { instance: ApprovalInstanceRecord }>(),
      LIMIT,
      'takeApprovalAction',
    );
    if (error) return refused(isNoRow(error) ? 'Approval step not found' : FAILED);
    const refusal = refusalOf(step, userId, action);
    if (refusal) return refused(refusal);

    const record: ApprovalActionRecord = {
      actor: userId,
      actorName: (await readName(userId)) ?? 'Unknown',
      action,
      ...(comment && { comment }),
      timestamp: nowIso(),
    };
    const { instance } = step;
    const ownRequest = instance.submitted_by === userId;
    const levelsLeft = instance.current_level < instance.total_levels;
    if (action === 'reject' || !instance.rule_id || !(levelsLeft || ownRequest))
      return await decide(request, record, null);

    const rule = await readRule(instance.rule_id);
    if (ownRequest && rule?.allow_self_approval === false)
      return refused('You are not authorized to approve this request');
    return await decide(request, record, levelsLeft ? await findNextStep(instance, rule, userId) : null);
  } catch (error) {
    console.error('Error in takeApprovalAction:', error);
    return refused(messageOf(error, FAILED));
  }
}

async function readRule(ruleId: string): Promise<Rule | null> {
  const { data, error } = await supabase
    .from('approval_rules')
    .select('levels, allow_self_approval')
    .eq('id', ruleId)
    .maybeSingle();
  if (error) throw new Error(FAILED);
  return data;
}

/** Nothing where nobody can decide the next level. A missing answer must not look the same, so then it throws. */
async function findNextStep(
  instance: ApprovalInstanceRecord,
  rule: Rule | null,
  userId: string,
): Promise<NextStepSpec | null> {
  const number = instance.current_level + 1;
  const level = rule?.levels?.find((candidate) => candidate.level === number);
  if (!level) return null;
  const approvers = await findApprovers(level, {
    companyId: instance.company_id,
    requesterId: instance.submitted_by || userId,
    selfApproval: rule?.allow_self_approval !== false,
  }).catch((cause) => {
    throw new Error(FAILED, { cause });
  });
  if (approvers.length === 0) return null;
  return {
    level: number,
    level_name: level.name || `Level ${number}`,
    assigned_to: approvers,
    required_approvals: level.required_approvals || 1,
    timeout_hours: level.timeout_hours ?? null,
  };
}

async function decide(
  { stepId, userId, action }: ApprovalActionRequest,
  record: ApprovalActionRecord,
  nextStep: NextStepSpec | null,
): Promise<ApprovalActionResult> {
  const decision = supabase.rpc('approval_take_action_atomic', {
    p_step_id: stepId,
    p_user_id: userId,
    p_action: action,
    p_action_record: record,
    p_next_step: nextStep,
  });
  try {
    const { data } = await withTimeout(decision.throwOnError(), LIMIT, 'approval_take_action_atomic');
    if (data?.success !== true) return refused(data?.message || FAILED);
    return {
      success: true,
      message: data.message,
      nextLevel: data.next_level,
      workflowComplete: data.workflow_complete === true,
    };
  } catch (error) {
    console.error('approval_take_action_atomic failed:', error);
    return isInDoubt(error) ? lookFor(stepId, record) : refused(messageOf(error, FAILED));
  }
}

/** What has become of a decision whose answer got lost. One that isn't there may still be on its way. */
async function lookFor(stepId: string, record: ApprovalActionRecord) {
  const { data: step } = await supabase
    .from('approval_steps')
    .select('actions, instance:approval_instances!inner(status)')
    .eq('id', stepId)
    .maybeSingle<
      Pick<ApprovalStepRecord, 'actions'> & { instance: Pick<ApprovalInstanceRecord, 'status'> }
    >();
  const isRecorded = ({ actor, timestamp }: ApprovalActionRecord) =>
    actor === record.actor && timestamp === record.timestamp;
  if (!step?.actions?.some(isRecorded)) return refused(notKnown('your decision was recorded'));
  return {
    success: true,
    message: 'Your decision is recorded.',
    workflowComplete: CLOSED.includes(step.instance.status),
  };
}
