/*
 * Reads one request with its levels and shapes it for display. `getApprovalDetail` fetches the
 * instance and its steps in one query, looks up the submitter, and has `toDetail` rename the
 * columns, sort the levels and work out whether the user may decide. `getApprovalDetailByStep`
 * finds the instance of a step first and then takes the same path. The main read takes its company
 * from the client's context, so that must be set beforehand.
 */
import { readPeople } from '@/app/access/people';
import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { withTimeout } from '@/app/backend/requests';
import type {
  ApprovalActionRecord,
  ApprovalInstanceRecord,
  ApprovalStepRecord,
  ApprovalSummary,
} from '../approvalRecords';
import { hasApproved } from '../decisions/decisionRules';
import { type Requester, requesterOf } from '../requester';

/**
 * Given to each `withTimeout` call separately, so opening a detail by its step, with three such
 * calls in a row, can wait up to three times this long.
 */
const LIMIT = 15_000;

export interface ApprovalWorkflowStep {
  id: string;
  level: number;
  levelName: string | null;
  status: string;
  requiredApprovals: number;
  currentApprovals: number;
  /**
   * Ids of the users who may decide on this level; a null in the record becomes an empty list.
   */
  assignedTo: string[];
  actions: ApprovalActionRecord[];
  assignedAt: string;
  dueAt: string | null;
  completedAt: string | null;
}

/** One request with every level it has reached. */
export interface ApprovalWorkflowDetail {
  instance: {
    id: string;
    sourceType: string;
    sourceId: string | null;
    ruleName: string;
    status: string;
    currentLevel: number;
    totalLevels: number;
    submittedAt: string;
    completedAt: string | null;
    finalAction: string | null;
    /**
     * An empty object when the record has none, as with `metadata`; single fields may still be
     * missing.
     */
    summary: ApprovalSummary;
    metadata: Record<string, unknown>;
    submittedBy: Requester;
  };
  /**
   * Sorted by rising level.
   */
  steps: ApprovalWorkflowStep[];
  /** Whether the first open level waits for this user. `canReject` is always the same. */
  canApprove: boolean;
  canReject: boolean;
}

/** Reads a request with its levels. Answers null when it doesn't exist or can't be read; the reason is logged. */
export async function getApprovalDetail(
  instanceId: string,
  userId: string,
): Promise<ApprovalWorkflowDetail | null> {
  const companyId = getCurrentCompanyId();
  // This case answers null before any request is made, and nothing is logged for it.
  if (!companyId) return null;
  try {
    // The company is filtered along with the id, so an id from another company finds no row.
    // `single` reports an error unless exactly one row matches, and so a request that doesn't
    // exist takes the error path below.
    const { data, error } = await withTimeout(
      supabase
        .from('approval_instances')
        .select('*, steps:approval_steps(*)')
        .eq('id', instanceId)
        .eq('company_id', companyId)
        .single<ApprovalInstanceRecord & { steps: ApprovalStepRecord[] }>(),
      LIMIT,
      'getApprovalDetail',
    );
    if (error) {
      console.error('Error fetching approval detail:', error);
      return null;
    }
    // Stands inside the `try`, so a throw from this lookup makes the whole answer null, although
    // the request itself has been read.
    const people = await withTimeout(readPeople([data.submitted_by]), LIMIT, 'getApprovalDetail/submitter');
    return toDetail(data, requesterOf(people, data.submitted_by), userId);
  } catch (error) {
    console.error('Error in getApprovalDetail:', error);
    return null;
  }
}

function toDetail(
  instance: ApprovalInstanceRecord & { steps: ApprovalStepRecord[] },
  submittedBy: Requester,
  userId: string,
): ApprovalWorkflowDetail {
  // The query asks for no order of the steps, and the search for the open level relies on this
  // one. `map` has made a new array, so sorting in place leaves the record untouched.
  const steps = instance.steps.map(toStep).sort((a, b) => a.level - b.level);
  const open = steps.find(({ status }) => status === 'pending');
  // Only the lowest pending level counts. With level 1 approved and levels 2 and 3 pending, a user
  // assigned to level 3 alone gets false, and so does one who has already approved level 2.
  // Without a pending level `open` is undefined, and `!!` makes that false.
  const waitsForUser = !!open?.assignedTo.includes(userId) && !hasApproved(open.actions, userId);
  return {
    instance: {
      id: instance.id,
      sourceType: instance.source_type,
      sourceId: instance.source_id,
      ruleName: instance.rule_name,
      status: instance.status,
      currentLevel: instance.current_level,
      totalLevels: instance.total_levels,
      submittedAt: instance.submitted_at,
      completedAt: instance.completed_at,
      finalAction: instance.final_action,
      summary: instance.summary ?? {},
      metadata: instance.metadata ?? {},
      submittedBy,
    },
    steps,
    canApprove: waitsForUser,
    canReject: waitsForUser,
  };
}

/**
 * The lists are never null after this, which `includes` in `toDetail` and the mapping over actions
 * in `ApprovalFlow` depend on.
 */
const toStep = (step: ApprovalStepRecord): ApprovalWorkflowStep => ({
  id: step.id,
  level: step.level,
  levelName: step.level_name,
  status: step.status,
  requiredApprovals: step.required_approvals,
  currentApprovals: step.current_approvals,
  assignedTo: step.assigned_to ?? [],
  actions: step.actions ?? [],
  assignedAt: step.assigned_at,
  dueAt: step.due_at,
  completedAt: step.completed_at,
});

/** Like `getApprovalDetail`, for the request that a step belongs to. */
export async function getApprovalDetailByStep(
  stepId: string,
  userId: string,
  companyId: string,
): Promise<{ detail: ApprovalWorkflowDetail; instanceId: string } | null> {
  if (!companyId) return null;
  // `!inner` makes the company filter drop the step itself; with an ordinary embed the step would
  // still come back, only without its instance.
  const { data } = await withTimeout(
    supabase
      .from('approval_steps')
      .select('id, instance_id, instance:approval_instances!inner(company_id)')
      .eq('id', stepId)
      .eq('instance.company_id', companyId)
      .single(),
    LIMIT,
    'getApprovalDetailByStep',
  );
  // An unknown step leaves `data` null, so the id is undefined and the second read is skipped.
  const instanceId = data?.instance_id;
  // This read filters by the company in the client's context and not by `companyId`, so the two
  // must agree for a detail to come back.
  const detail = instanceId && (await getApprovalDetail(instanceId, userId));
  return detail ? { detail, instanceId } : null;
}
