/*
 * Lists the guided runs that an employee has under way, as work for `rankWork`. Progress and the
 * next step come from the shared step rules, applied to the run's own stored data.
 */
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { getProgress, nextPendingStep } from '@/copilot/procedures/stepRules';
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { type FoundWork, reasons } from '../ranking';

interface Run extends SopExecution {
  sop_key: string;
  title: string;
  subject_type: string;
  subject_id: string;
}

/** Guided procedures that the employee has begun and not finished. */
export async function procedures(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
  // The title prefers the label of the subject, and falls back to the procedure's own title.
  const runs = await db.query<Run>(
    `select run.*, coalesce(run.subject_label, sop.title) as title
     from assistant.sop_executions run join sops sop on sop.id = run.sop_id
     where run.assignee_id = $1 and run.company_id = $2 and run.status = 'in_progress'`,
    [id, company_id],
  );
  return runs.map((run) => {
    const { done, total } = getProgress(run);
    const next = nextPendingStep(run);
    // Without a due time `rankWork` would place a run in "normal"; being important lifts it to
    // "medium", behind overdue work.
    return {
      source: 'sop_execution',
      source_id: run.id,
      sop_key: run.sop_key,
      title: run.title,
      why: reasons(`${done} of ${total} steps done`, next && `Next: ${next.title}`),
      due_at: null,
      executable: true,
      capability: 'guided_procedure',
      status: run.status,
      linked_entity_type: run.subject_type,
      linked_entity_id: run.subject_id,
      important: true,
    };
  });
}
