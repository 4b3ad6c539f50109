/*
 * Starts an employee's guided run of a procedure, records its steps and keeps the feedback on it.
 * Starting and advancing both check the role first, and the id of the run that `startExecution`
 * answers is what the later calls send as `executionId`. A malformed request or a role that isn't
 * enabled gets an HTTP refusal, while a run that can't be started or advanced gets a reply with
 * `ok: false`. Members of the body are unknown until `text` or a comparison has narrowed them.
 */
import type { SopExecution, SopReply } from '@/app/assistant/assistantRecords';
import { preflightAdvance, stepState, wouldComplete } from '@/copilot/procedures/stepRules';
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { refusal } from '../replies';

type Body = Record<string, unknown>;
type Run = SopExecution & { assignee_id: string };

const COLUMNS = 'id, status, steps_snapshot, step_states, assignee_id';
const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
const no = (error: string): SopReply => ({ ok: false, error });
/**
 * Anything not shaped like a UUID becomes undefined, so Postgres isn't handed text that it would
 * fail to cast.
 */
const idIn = (body: Body) => text(body.executionId)?.match(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i)?.[0];

async function roleRefusal(db: Database, { role_id }: Employee) {
  // Selects no columns: the row itself, though empty, is truthy and means that the role is
  // enabled.
  const [guided] = await db.query('select from assistant.guided_roles where role_id = $1', [role_id]);
  return guided ? null : refusal(403, 'skill_denied', 'This role is not enabled for guided execution');
}

/** Answers the subject's run that is under way, or the one that the employee has just finished, before it begins another. */
export async function startExecution(
  db: Database,
  employee: Employee,
  body: Body,
): Promise<SopReply | Response> {
  const denied = await roleRefusal(db, employee);
  if (denied) return denied;
  // The order matters, as these fill $1 to $4 in both statements on runs below. A missing, empty
  // or non-text member fails the check that follows.
  const subject = [employee.company_id, text(body.sopKey), text(body.subjectType), text(body.subjectId)];
  if (!subject.every(Boolean)) return refusal(400, 'subject_required');
  // Takes the newest published, active version. A procedure without role names applies to every
  // role.
  const [sop] = await db.query<{ id: string; applies: boolean }>(
    `select id, role_names is null or (select name from roles where id = $3) = any(role_names) as applies
     from sops left join assistant.sop_roles on sop_id = id where company_id = $1 and sop_key = $2 and status = 'published' and is_active order by version desc limit 1`,
    [employee.company_id, body.sopKey, employee.role_id],
  );
  if (!sop) return no('sop_not_found');
  if (!sop.applies) return no('not_applicable');

  // Shared by the insert and the select, so both must pass the same first five parameters. `and`
  // binds tighter than `or`: anybody's run under way counts, but a finished one only if it is this
  // employee's and under 12 hours old.
  const present = `select ${COLUMNS} from assistant.sop_executions
    where (company_id, sop_key, subject_type, subject_id) = ($1, $2, $3, $4)
      and (status = 'in_progress' or assignee_id = $5 and completed_at > now() - interval '12 hours')`;
  // Copies the steps into the run, so later edits of the procedure leave it as it began. If a
  // simultaneous start hits a unique key, nothing is inserted and the select below finds the run
  // that won.
  await db.query(
    `insert into assistant.sop_executions
       (company_id, sop_key, subject_type, subject_id, assignee_id, subject_label, sop_id, steps_snapshot)
     select $1::uuid, $2::text, $3::text, $4::text, $5::uuid, $6, id, steps from sops where id = $7 and not exists (${present})
     on conflict do nothing`,
    [...subject, employee.id, text(body.subjectLabel), sop.id],
  );
  // True sorts above false in descending order, so the employee's own run comes before a
  // colleague's.
  const [run] = await db.query<Run>(`${present} order by assignee_id = $5 desc, started_at desc`, [
    ...subject,
    employee.id,
  ]);
  return run?.assignee_id === employee.id ? { ok: true, execution: run } : no('not_assignee');
}

/** Records one step. Sent again, because its answer got lost, it changes nothing and is answered alike. */
export async function advanceExecution(
  db: Database,
  employee: Employee,
  body: Body,
): Promise<SopReply | Response> {
  const denied = await roleRefusal(db, employee);
  if (denied) return denied;
  const { stepStatus: status } = body;
  if (status !== 'done' && status !== 'skipped') return refusal(400, 'invalid_step_status');
  const [key = '', value, evidence] = [body.stepKey, body.value, body.evidenceUrl].map(text);

  // The row stays locked until the transaction ends, so two steps sent at once are recorded one
  // after the other, the second judged on what the first left.
  return db.transaction(async (tx) => {
    const [run] = await tx.query<Run>(
      `select ${COLUMNS} from assistant.sop_executions where id = $1 and company_id = $2 for update`,
      [idIn(body), employee.company_id],
    );
    if (!run) return no('not_found');
    if (run.assignee_id !== employee.id) return no('not_assignee');
    const recorded = stepState(run, key);
    // Nulls and not undefined: JSON would drop undefined members, and a repeat without a value has
    // to equal the stored null.
    const state = { status, value: value ?? null, evidence_url: evidence ?? null };
    // Comes before the step rules, so a repeat is not judged against them again.
    if (
      recorded.status === status &&
      recorded.value === state.value &&
      recorded.evidence_url === state.evidence_url
    )
      return { ok: true, execution: run };
    const check = preflightAdvance(run, key, status, value, evidence);
    if (!check.ok) return { ...check, execution: run };

    // `||` replaces only this step's entry and keeps the others. `completed_at` is set together
    // with the status, and `startExecution` counts its 12 hours from it.
    const [execution] = await tx.query<Run>(
      `update assistant.sop_executions set
         step_states = step_states || jsonb_build_object($2::text, $3::jsonb || jsonb_build_object('recorded_at', clock_timestamp())),
         status = case when $4 then 'completed' else status end, completed_at = case when $4 then now() end
       where id = $1 returning ${COLUMNS}`,
      [run.id, key, JSON.stringify(state), wouldComplete(run, key, status)],
    );
    return { ok: true, execution };
  });
}

export async function noteFeedback(db: Database, employee: Employee, body: Body) {
  if (!['yes', 'somewhat', 'no'].includes(text(body.useful) ?? '')) return refusal(400, 'invalid_feedback');
  // Matches the assignee too, so a colleague's run is answered like an unknown one. Feedback sent
  // again replaces the earlier one.
  const [run] = await db.query(
    'update assistant.sop_executions set useful = $3, comment = $4 where id = $1 and assignee_id = $2 returning id',
    [idIn(body), employee.id, body.useful, text(body.comment)],
  );
  return run ? { ok: true } : refusal(404, 'not_found');
}
