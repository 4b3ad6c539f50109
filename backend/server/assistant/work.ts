/*
 * Gathers the work of one employee from several sources, ranks it, and answers it either as a
 * mission with counts or as a short list of next actions. Both answers start from `workOf`, which
 * asks the sources again on each call and keeps nothing in between. The order is settled by
 * `rankWork`; what follows only picks, groups and cuts.
 */
import type { Mission, NextBestAction, WorkItem } from '@/app/assistant/assistantRecords';
import type { Employee } from '../identity/verify';
import type { Database } from '../postgres/database';
import { type FoundWork, POLICY, rankWork } from './ranking';
import { approvals } from './sources/approvals';
import { followups } from './sources/followups';
import { procedures } from './sources/procedures';
import { tasks } from './sources/tasks';

/** Where work is found. Another kind of work is a file in `sources/` and a name here; ranking and counting follow. */
const SOURCES: ((db: Database, employee: Employee) => Promise<FoundWork[]>)[] = [
  approvals,
  tasks,
  followups,
  procedures,
];

async function workOf(db: Database, employee: Employee): Promise<WorkItem[]> {
  // The searches run side by side, and one that fails rejects the whole answer. The lists are
  // joined in the order of `SOURCES`, whichever ends first.
  return rankWork((await Promise.all(SOURCES.map((find) => find(db, employee)))).flat());
}

export async function missionOf(db: Database, employee: Employee): Promise<Mission> {
  const work = await workOf(db, employee);
  const groups = new Map<string | null, { pending: number; urgent: number }>();
  // Work without a capability is counted in a group of its own, under null.
  for (const { capability = null, band } of work) {
    const group = groups.get(capability) ?? { pending: 0, urgent: 0 };
    group.pending += 1;
    // Urgent work is pending too: bands critical, high and low in one group give pending 3, urgent
    // 2.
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

/** The app tells by the kind which guide belongs to a purchase order, so a begun approval stays an approval. */
function kindOf({ source, sop_key }: WorkItem): NextBestAction['kind'] {
  // This test stands first, so that an `sop_execution` with the key `po_approval` becomes an
  // approval.
  if (source === 'approval' || sop_key === 'po_approval') return 'approval';
  if (source === 'followup') return 'follow_up';
  return source === 'sop_execution' ? source : 'commitment';
}

export async function nextActionsOf(
  db: Database,
  employee: Employee,
  limit: number,
): Promise<NextBestAction[]> {
  // Filtering comes before the cut, so work that can't be executed uses up none of the limit.
  const work = (await workOf(db, employee)).filter(({ executable }) => executable);
  return work.slice(0, limit).map((item) => ({
    kind: kindOf(item),
    subject_type: item.linked_entity_type ?? item.source,
    subject_id: item.linked_entity_id ?? item.source_id,
    title: item.title,
  }));
}
