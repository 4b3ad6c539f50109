import type { WorkItem } from '@/app/assistant/assistantRecords';

/** Work as it was found, before it has a place in the employee's day. */
export type FoundWork = Omit<WorkItem, 'band' | 'rank' | 'matched_rule'> & { important?: boolean };

/** Those of a work's reasons that apply. */
export const reasons = (...all: (string | null | undefined | false)[]) =>
  all.filter((reason): reason is string => !!reason);

export const POLICY = { version: 1 };

const HOUR = 3_600_000;
const BANDS = ['critical', 'high', 'medium', 'normal'];

/** What is overdue comes first, then what is due soonest; important work counts one band more. */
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
