import type { Mission, NextBestAction, WorkItem } from '@/app/assistant/assistantRecords';
import type { Database } from '../database';
import type { Employee } from '../identity/verify';
import { type FoundWork, POLICY, rankWork } from './ranking';

interface WaitingStep {
  id: string;
  level_name: string | null;
  status: string;
  due_at: string | null;
  source_type: string;
  source_id: string | null;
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
async function approvals(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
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
  return steps.map(({ summary, ...step }) => ({
    source: 'approval',
    source_id: step.id,
    title: summary.title ?? 'Approval',
    why: [step.requester && `Asked by ${step.requester}`, step.level_name, summary.description].filter(
      (reason): reason is string => !!reason,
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

interface OpenTask {
  id: string;
  title: string;
  description: string | null;
  status: string;
  priority: string;
  due_date: string | null;
  entity_type: string | null;
  entity_id: string | null;
  assigner: string | null;
  order_number: string | null;
  grand_total: number | null;
  customer: string | null;
}

/** What the employee has to do, with the order that it is about. */
async function tasks(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
  const open = await db.query<OpenTask>(
    `select task.id, task.title, task.description, task.status, task.priority, task.due_date, task.entity_type, task.entity_id,
       case when task.assigned_by <> task.assigned_to then assigner.name end as assigner,
       sale.order_number, sale.grand_total, customer.name as customer
     from tasks task
     left join users assigner on assigner.id = task.assigned_by
     left join sales_orders sale
       on task.entity_type = 'sales_order' and sale.id = task.entity_id and sale.company_id = task.company_id
     left join customers customer on customer.id = sale.customer_id
     where task.company_id = $2 and task.assigned_to = $1 and not task.is_deleted and task.status not in ('done', 'cancelled')`,
    [id, company_id],
  );
  return open.map((task) => ({
    source: 'task',
    source_id: task.id,
    title: task.title,
    why: [task.assigner && `Given by ${task.assigner}`, task.description].filter(
      (reason): reason is string => !!reason,
    ),
    due_at: task.due_date,
    executable: true,
    status: task.status,
    linked_entity_type: task.entity_type,
    linked_entity_id: task.entity_id,
    commercial: task.order_number
      ? {
          reference: task.order_number,
          counterparty: task.customer ?? undefined,
          amount: task.grand_total,
          currency: null,
        }
      : null,
    important: task.priority === 'high',
  }));
}

async function workOf(db: Database, employee: Employee): Promise<WorkItem[]> {
  return rankWork((await Promise.all([approvals(db, employee), tasks(db, employee)])).flat());
}

export async function missionOf(db: Database, employee: Employee): Promise<Mission> {
  const work = await workOf(db, employee);
  const groups = new Map<string | null, { pending: number; urgent: number }>();
  for (const { capability = null, band } of work) {
    const group = groups.get(capability) ?? { pending: 0, urgent: 0 };
    group.pending += 1;
    if (band === 'critical' || band === 'high') group.urgent += 1;
    groups.set(capability, group);
  }
  return {
    work_items: work,
    priority_item: work.find(({ executable }) => executable) ?? null,
    capability_groups: [...groups].map(([capability, counts]) => ({ capability, ...counts })),
    ranked_by: POLICY,
    counts: { work: work.length, not_executable: work.filter(({ executable }) => !executable).length },
  };
}

export async function nextActionsOf(
  db: Database,
  employee: Employee,
  limit: number,
): Promise<NextBestAction[]> {
  const work = await workOf(db, employee);
  return work.slice(0, limit).map((item) => ({
    kind: item.source === 'approval' ? 'approval' : 'follow_up',
    subject_type: item.linked_entity_type ?? item.source,
    subject_id: item.linked_entity_id ?? item.source_id,
    title: item.title,
  }));
}
