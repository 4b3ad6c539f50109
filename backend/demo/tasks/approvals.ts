/*
 * Fills the approval tables of the demo and the inboxes that go with them. The rules are stored
 * first, then the requests are gathered and turned into stages, and from those same stages come
 * the instances, their steps and the notices, so that the four agree. The notices that have
 * nothing to do with approvals follow at the end.
 */
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';
import { discountRequests, OTHER_REQUESTS } from './approvalRequests';
import { RULES, ruleId, type Stage, stageOf } from './approvalStages';
import { seedNotices } from './notices';

/** The rules of each company, and requests at every stage of them. */
export async function seedApprovals(db: Database) {
  // Priorities follow the order of RULES: 10 for the first, 20 for the second and so on.
  await db.insert(
    'approval_rules',
    RULES.map((rule, index) => ({
      id: ruleId(rule),
      company_id: demoId(`company:${rule.company}`),
      name: rule.name,
      levels: rule.levels,
      conditions: [{ field: 'source_type', value: rule.source }],
      priority: (index + 1) * 10,
    })),
  );
  // The numbers 2 and 1 must match the levels in each company's discount rule.
  const requests = [
    ...(await discountRequests(db, 'oasis', 2)),
    ...(await discountRequests(db, 'meridian', 1)),
    ...OTHER_REQUESTS,
  ];
  const stages = requests.map(stageOf);
  // Instances go in before the steps, which point to them by instance_id.
  await db.insert('approval_instances', stages.map(instanceRow));
  await db.insert(
    'approval_steps',
    stages.flatMap(({ steps }) => steps),
  );
  await db.insert('inbox_items', stages.flatMap(noticesOf));
  await seedNotices(db);
}

/**
 * The current level is the number of steps, which includes a pending one: after one approval out
 * of two it is 2. The completion time and final action come from the last step and decision, and
 * stay null while the request is open.
 */
function instanceRow({ request, rule, outcome, steps }: Stage) {
  const closed = outcome !== 'in_progress';
  return {
    id: request.id,
    company_id: demoId(`company:${request.company}`),
    source_type: request.source,
    source_id: request.sourceId,
    rule_id: ruleId(rule),
    rule_name: rule.name,
    status: outcome,
    current_level: steps.length,
    total_levels: rule.levels.length,
    summary: {
      title: request.title,
      description: request.description,
      amount: request.amount,
      document_number: request.number,
      currency: request.company === 'oasis' ? 'AED' : 'INR',
    },
    metadata: request.metadata ?? {},
    submitted_by: request.requesterId,
    submitted_at: request.asked,
    completed_at: closed ? steps.at(-1)?.completed_at : null,
    final_action: closed ? request.decisions.at(-1)?.action : null,
  };
}

/**
 * A week in milliseconds, the age up to which a decision still counts as news.
 */
const RECENT = 7 * 24 * 3_600_000;

/** The approvers hear of what waits for them, the requesters of what was decided lately. */
function noticesOf({ request, rule, outcome, steps }: Stage): object[] {
  const common = {
    company_id: demoId(`company:${request.company}`),
    entity_type: 'approval_workflow',
    entity_id: request.id,
    priority: 2,
    metadata: { amount: request.amount, approval_instance_id: request.id },
  };
  // For an open request this is the pending step, for a closed one the step that settled it.
  const last = steps.at(-1);
  if (outcome === 'in_progress')
    return (last?.assigned_to ?? []).map((user_id) => ({
      ...common,
      user_id,
      source_user_id: request.requesterId,
      type: 'approval',
      title: request.title,
      message: `${request.description}. Level ${steps.length} of ${rule.levels.length}.`,
      action_required: true,
      action_type: 'approve',
      created_at: last?.assigned_at,
    }));
  // Nothing is sent for a decision older than a week; the empty list disappears in flatMap.
  if (!last?.completed_at || Date.parse(last.completed_at) < Date.now() - RECENT) return [];
  // A decided step holds exactly one action, which names the approver and carries the comment.
  const [decision] = last.actions;
  // Whoever decided on their own request needs no notice of it.
  if (decision?.actor === request.requesterId) return [];
  // A missing comment is filtered out before joining, so the message ends after 'your request'
  // without a stray colon.
  return [
    {
      ...common,
      user_id: request.requesterId,
      source_user_id: decision?.actor,
      type: `approval_${outcome}`,
      title: `${outcome === 'approved' ? 'Approved' : 'Rejected'}: ${request.title}`,
      message: [`${decision?.actorName} ${outcome} your request`, decision?.comment]
        .filter(Boolean)
        .join(': '),
      action_type: 'navigate',
      created_at: last.completed_at,
    },
  ];
}
