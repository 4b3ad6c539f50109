import type { WorkItem } from '@/app/assistant/assistantRecords';

/** An item of work as its source finds it, before `rankWork` gives it a rank. */
export type FoundWork = Omit<WorkItem, 'band' | 'rank' | 'matched_rule'> & { important?: boolean };

/** The reasons for an item of work, without those that don't apply. */
export const reasons = (...all: (string | null | undefined | false)[]) =>
  all.filter((reason): reason is string => !!reason);

/** The ranking policy that the service names with ranked work. Without one the app says that the order means nothing. */
export const POLICY = { version: 1 };

const HOUR = 3_600_000;
const BANDS = ['critical', 'high', 'medium', 'normal'];

/** Ranks work: overdue items first, then by their due time. An important item moves up by one band. */
export function rankWork(found: FoundWork[], now = Date.now()): WorkItem[] {
  const time = ({ due_at }: FoundWork) => (due_at ? Date.parse(due_at) : Number.POSITIVE_INFINITY);
  const placed = found.map((work) => {
    const hours = (time(work) - now) / HOUR;
    const [urgency, rule] =
      hours < 0 ? [0, 'overdue'] : hours < 24 ? [1, 'due today'] : hours < 72 ? [2, 'due soon'] : [3, 'open'];
    const raised = work.important && urgency > 0;
    return { work, place: raised ? urgency - 1 : urgency, rule: raised ? `${rule}, important` : rule };
  });
  placed.sort(
    (a, b) => a.place - b.place || time(a.work) - time(b.work) || a.work.title.localeCompare(b.work.title),
  );
  return placed.map(({ work: { important, ...item }, place, rule }, index) => ({
    ...item,
    band: BANDS[place] ?? 'normal',
    rank: index + 1,
    matched_rule: rule,
  }));
}
