/*
 * Reads approvals as lists, both for the person who decides and for the one who sent them.
 * `getMyWorkflowApprovals` finds the pending steps of a user, looks up the submitters in a second
 * read, and lets `toItem` join the two into flat items with a priority. `getWorkflowApprovalStats`
 * counts over that list, while `getMySubmittedApprovals` queries the requests themselves and
 * returns the records unchanged. When a query fails, the first throws, and the other two answer
 * with zeros or an empty list.
 */
import { readPeople } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { type ApprovalPriority, priorityOf } from '../approvalPriority';
import type { ApprovalInstanceRecord, ApprovalStepRecord, ApprovalSummary } from '../approvalRecords';
import { type Requester, requesterOf } from '../requester';

/**
 * Applies to the steps and to the submitters separately, so the second read starts with the full
 * time again.
 */
const LIMIT = 15_000;

/** One step that waits for the signed-in user. */
export interface WorkflowApprovalItem {
  /**
   * The same value as `stepId`: an item stands for a step, so one request could appear under
   * several ids.
   */
  id: string;
  stepId: string;
  instanceId: string;
  sourceType: string;
  sourceId: string | null;
  ruleName: string;
  /**
   * The status of the step, not of the whole request.
   */
  status: string;
  /**
   * The level of this step, not the `current_level` of the instance; `totalLevels` does come from
   * the instance.
   */
  currentLevel: number;
  totalLevels: number;
  levelName: string | null;
  requiredApprovals: number;
  currentApprovals: number;
  submittedBy: Requester;
  submittedAt: string;
  dueAt: string | null;
  summary: ApprovalSummary;
  /**
   * Worked out from the amount and the due date on each read, not taken from a column.
   */
  priority: ApprovalPriority;
}

/**
 * The shape that the query's result is declared to have. It names the full records, but the query
 * picks its columns, so a field left out there, such as `actions`, is undefined at run time
 * whatever the type says. Add a column to the select before using it.
 */
type WaitingStep = ApprovalStepRecord & { instance: ApprovalInstanceRecord };

/** The steps that wait for the user, newest first, at most 100. Throws when they can't be read. */
export async function getMyWorkflowApprovals(
  companyId: string,
  userId: string,
): Promise<WorkflowApprovalItem[]> {
  // The step must be pending and its request not closed, because a cancelled request may still
  // have a pending step. `!inner` lets the conditions on the instance remove the step itself.
  // `contains` matches a step when the user is among those assigned, however many others there
  // are. The order comes before the limit, so beyond 100 it's the oldest that are left out.
  const { data, error } = await withTimeout(
    supabase
      .from('approval_steps')
      .select(
        `id, level, level_name, status, required_approvals, current_approvals, assigned_to, due_at, assigned_at,
        instance:approval_instances!inner(id, company_id, source_type, source_id, rule_id, rule_name, status,
          current_level, total_levels, summary, metadata, submitted_at, submitted_by)`,
      )
      .eq('instance.company_id', companyId)
      .not('instance.status', 'in', '(approved,rejected,cancelled)')
      .eq('status', 'pending')
      .contains('assigned_to', [userId])
      .order('assigned_at', { ascending: false })
      .limit(100)
      .overrideTypes<WaitingStep[], { merge: false }>(),
    LIMIT,
    'getMyWorkflowApprovals',
  );
  // Throws so that the screen can tell a failed read from an empty one; an empty list would be
  // shown as nothing left to do.
  if (error) {
    console.error('Error fetching workflow approvals:', error);
    throw new Error(messageOf(error, 'Failed to load approvals'));
  }
  // Saves the second read when there is nobody to look up.
  if (data.length === 0) return [];

  // One call covers the whole list, and an id occurs more than once when somebody has sent several
  // requests.
  const people = await withTimeout(
    readPeople(data.map(({ instance }) => instance.submitted_by)),
    LIMIT,
    'getMyWorkflowApprovals/users',
  );
  return data.map((step) => toItem(step, requesterOf(people, step.instance.submitted_by)));
}

const toItem = (step: WaitingStep, submittedBy: Requester): WorkflowApprovalItem => {
  const { instance } = step;
  // With a null summary the amount is undefined, and `priorityOf` is given that along with the due
  // date.
  const summary = instance.summary ?? {};
  // The number may be stored under either spelling: a summary with only `entity_number` 'PO-7'
  // gains `entityNumber` 'PO-7', and `entityNumber` wins when both are set. The spread makes a
  // copy, so the record stays as it was.
  return {
    id: step.id,
    stepId: step.id,
    instanceId: instance.id,
    sourceType: instance.source_type,
    sourceId: instance.source_id,
    ruleName: instance.rule_name,
    status: step.status,
    currentLevel: step.level,
    totalLevels: instance.total_levels,
    levelName: step.level_name,
    requiredApprovals: step.required_approvals,
    currentApprovals: step.current_approvals,
    submittedBy,
    submittedAt: instance.submitted_at,
    dueAt: step.due_at,
    summary: { ...summary, entityNumber: summary.entityNumber ?? summary.entity_number },
    priority: priorityOf(summary.amount, step.due_at),
  };
};

/** No screen uses it yet. */
export async function getWorkflowApprovalStats(companyId: string, userId: string) {
  try {
    // Counts the capped list, so neither number can go above 100.
    const items = await getMyWorkflowApprovals(companyId, userId);
    const highPriority = items.filter(({ priority }) => priority === 'high').length;
    return { pending: items.length, highPriority, approvedToday: 0, rejectedToday: 0 };
  } catch {
    return { pending: 0, highPriority: 0, approvedToday: 0, rejectedToday: 0 };
  }
}

/**
 * No screen uses it yet.
 * The requests that the user has sent, newest first, with their steps. A failure is logged and answered with an empty list.
 */
export async function getMySubmittedApprovals(companyId: string, userId: string, statuses: string[] = []) {
  let query = supabase
    .from('approval_instances')
    .select('*, steps:approval_steps(*)')
    .eq('company_id', companyId)
    .eq('submitted_by', userId);
  // An empty list means any status; given to `in`, it would match no row at all. The filter has to
  // be added before `order`, whose result is no longer a filter builder.
  if (statuses.length > 0) query = query.in('status', statuses);
  const { data, error } = await query
    .order('submitted_at', { ascending: false })
    .overrideTypes<(ApprovalInstanceRecord & { steps: ApprovalStepRecord[] })[], { merge: false }>();
  // After an error `data` is null, which the next line turns into the empty list.
  if (error) console.error('Error fetching submitted approvals:', error);
  return data ?? [];
}
