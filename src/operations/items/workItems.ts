/*
 * Names, filters and searches work items for the screens that list them. A source's label and icon
 * come from one table, which the filter options build on too. The functions keep no state and
 * leave the given list as it is, so the order set by the service carries through.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { isUrgent } from '@/app/assistant/bands';
import type { IconName } from '@/ui/iconName';
import { dueText } from '@/ui/time/dueText';
import { occursIn } from '@/ui/words';

interface Named {
  label: string;
  icon: IconName;
}

const SOURCE_META: Readonly<Record<string, Named>> = {
  approval: { label: 'Approvals', icon: 'checkmark-circle-outline' },
  task: { label: 'Tasks', icon: 'clipboard-outline' },
  sop_execution: { label: 'SOPs', icon: 'list-outline' },
  commitment: { label: 'Commitments', icon: 'calendar-outline' },
  followup: { label: 'Follow-ups', icon: 'call-outline' },
};

/**
 * A source that isn't in the table still gets a usable look: its raw name and a plain circle.
 */
export const sourceMeta = (source: string): Named =>
  SOURCE_META[source] ?? { label: source, icon: 'ellipse-outline' };

/**
 * The source is part of the key, since an id need only be unique within its own source.
 */
export const keyOf = ({ source, source_id }: WorkItem) => `${source}:${source_id}`;

export const reasonsOf = ({ why }: WorkItem) => why.join(' · ');

/**
 * An empty reason counts as none and gives the fallback too.
 */
export const refusalOf = ({ authorization }: WorkItem, fallback = 'You cannot action this yet') =>
  authorization?.denied_reason || fallback;

export const dueLabel = (dueAt: string | null) => dueText(dueAt)?.text ?? null;

/**
 * An item for which `dueText` gives nothing is not overdue.
 */
export const isOverdue = ({ due_at }: WorkItem) => !!dueText(due_at)?.overdue;

type FilterOption = Named & { key: string };

const sourceOption = (key: string): FilterOption => ({ key, ...sourceMeta(key) });

/**
 * "all" and "urgent" are special keys that `filterWork` tests for; the others are source names and
 * are compared with the item's source.
 */
const WORK_FILTERS: readonly FilterOption[] = [
  { key: 'all', label: 'All', icon: 'layers-outline' },
  { key: 'urgent', label: 'Urgent', icon: 'alert-circle-outline' },
  ...['approval', 'task', 'sop_execution'].map(sourceOption),
];

/** In the order of the service, which has ranked them. */
export const filterWork = (items: WorkItem[], filter: string) =>
  filter === 'all'
    ? items
    : items.filter((item) => (filter === 'urgent' ? isUrgent(item) : item.source === filter));

/** The fixed filters, then one for each further source among the items. */
export function filterOptions(items: WorkItem[]) {
  const sources = [...new Set(items.map(({ source }) => source))];
  // A known source such as "commitment" has no fixed filter, so it is offered only when an item
  // has it, under its label "Commitments".
  const further = sources.filter((source) => !WORK_FILTERS.some(({ key }) => key === source));
  // Each count runs the real filter over the whole list, so it agrees with what choosing that
  // filter shows. The counts overlap: an urgent task adds to All, Urgent and Tasks.
  return [...WORK_FILTERS, ...further.map(sourceOption)].map((option) => ({
    ...option,
    count: filterWork(items, option.key).length,
  }));
}

export function searchWork(items: WorkItem[], text: string) {
  // The reasons are searched as one joined text, so a query may run over from one reason into the
  // next.
  return items.filter((item) => occursIn(text, item.title, reasonsOf(item)));
}
