import type { Mission, WorkItem } from './assistantRecords';

const FIELDS = ['work_items', 'priority_item', 'capability_groups', 'ranked_by', 'counts'] as const;

const toWorkItem = (item: WorkItem): WorkItem => ({
  ...item,
  title: item.title ?? '',
  why: (item.why ?? []).filter(Boolean),
});

/**
 * Fills in what the service has left out of its answer. Throws when nothing of a mission is in it, as in the sign-in page of a hotel's
 * network: that must not look like "no work".
 */
export function toMission(answer: Partial<Mission> | null): Mission {
  if (!answer || FIELDS.every((field) => answer[field] === undefined))
    throw new Error('The assistant service did not answer with your work');
  return {
    work_items: (answer.work_items ?? []).map(toWorkItem),
    priority_item: answer.priority_item ? toWorkItem(answer.priority_item) : null,
    capability_groups: answer.capability_groups ?? [],
    ranked_by: answer.ranked_by ?? null,
    counts: { work: answer.counts?.work ?? 0, not_executable: answer.counts?.not_executable ?? 0 },
  };
}
