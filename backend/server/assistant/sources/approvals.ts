/*
 * Finds the approval steps that are pending with an employee and shapes them as work for
 * `rankWork`. A step that the employee may not decide is still listed, but as not executable and
 * with the reason, so it stays visible without being offered as an action.
 */
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { type FoundWork, reasons } from '../ranking';

interface WaitingStep {
  id: string;
  level_name: string | null;
  status: string;
  due_at: string | null;
  source_type: string;
  source_id: string | null;
  /**
   * Stored with the request, and any member may be missing; the mapping below supplies a title or
   * nulls instead.
   */
  summary: {
    title?: string;
    description?: string;
    amount?: number;
    currency?: string;
    document_number?: string;
  };
  requester: string | null;
  /** Why the employee can't decide it. */
  denied: string | null;
}

/** Requests that wait for the employee's decision. */
export async function approvals(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
  // A step can be assigned to several people, so the array only has to contain this employee. The
  // first case that holds gives `denied`, and null means that the employee may decide. The left
  // joins keep requests whose rule or requester isn't found.
  const steps = await db.query<WaitingStep>(
    `select step.id, step.level_name, step.status, step.due_at, instance.source_type, instance.source_id, instance.summary,
       requester.name as requester,
       case
         when instance.submitted_by = $1 and not rule.allow_self_approval then 'You asked for this yourself'
         when step.actions @> jsonb_build_array(jsonb_build_object('actor', $1, 'action', 'approve'))
           then 'You have already approved this request'
       end as denied
     from approval_steps step
     join approval_instances instance on instance.id = step.instance_id
     left join approval_rules rule on rule.id = instance.rule_id
     left join users requester on requester.id = instance.submitted_by
     where step.assigned_to @> array[$1]::uuid[] and step.status = 'pending'
       and instance.status in ('pending', 'in_progress') and instance.company_id = $2`,
    [id, company_id],
  );
  // `reasons` drops the parts that are null or empty, so a step without a level name simply shows
  // one line less.
  return steps.map(({ summary, ...step }) => ({
    source: 'approval',
    source_id: step.id,
    title: summary.title ?? 'Approval',
    why: reasons(
      step.requester && `Asked by ${step.requester}`,
      step.level_name && `Approval level: ${step.level_name}`,
      summary.description,
    ),
    due_at: step.due_at,
    executable: !step.denied,
    authorization: step.denied ? { denied_reason: step.denied } : undefined,
    capability: step.source_type,
    status: step.status,
    linked_entity_type: step.source_type,
    linked_entity_id: step.source_id,
    commercial: {
      reference: summary.document_number,
      counterparty: step.requester ?? undefined,
      amount: summary.amount ?? null,
      currency: summary.currency ?? null,
    },
  }));
}
