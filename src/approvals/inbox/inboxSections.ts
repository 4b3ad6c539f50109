/*
 * Turns the loaded entries and the assistant's work queue into what one tab of the inbox shows.
 * `groupInbox` runs first, and its groups feed both `countsOf` and `sectionsOf`, so tab numbers
 * and section totals agree. Nothing is loaded or kept here: loading and failure flags come in
 * through the state argument and only decide the texts around the rows.
 */
import type { Mission, WorkItem } from '@/app/assistant/assistantRecords';
import { whyFailed } from '@/app/backend/failures';
import type { InboxItem } from './inboxRecords';

export type InboxTab = 'all' | 'approval' | 'message' | 'system';

/** A line of the inbox: an approval from the assistant's work queue (`mission`), or a notice or approval step (`item`). */
export type InboxRow =
  | { key: string; mission: WorkItem; item?: undefined }
  | { key: string; item: InboxItem; mission?: undefined };

export interface InboxSection {
  key: string;
  title: string;
  /** The tab that shows the whole section; "All" shows only its first lines. */
  filter?: InboxTab;
  /**
   * Size of the whole group, so it can be larger than `data.length` when the rows are shortened.
   */
  total: number;
  data: InboxRow[];
  loading?: boolean;
  error?: string;
  empty?: string;
  note?: string;
}

interface InboxState {
  items: InboxItem[];
  /** The last load of the items failed. */
  failed: boolean;
  error?: unknown;
  mission?: Mission;
  missionLoading: boolean;
  missionFailed: boolean;
}

const SHORTENED = 3;
/**
 * The prefixes `i:` and `m:` keep keys apart when an entry's id equals the source id of a queue
 * item.
 */
const rowOf = (item: InboxItem): InboxRow => ({ key: `i:${item.id}`, item });

/**
 * Sorts the entries into approvals, system notices and others. An approval that is also in the work queue is listed once, as
 * the queue's item.
 */
export function groupInbox(items: InboxItem[], mission?: Mission) {
  // Without a loaded queue this is empty, and the approvals then come from the entries alone.
  const approvals = (mission?.work_items ?? []).filter(({ source }) => source === 'approval');
  // For approvals the queue's `source_id` is matched with an entry's `stepId`, not with its `id`.
  // An approval entry that is no workflow step, or has no step id, is therefore kept.
  const inMission = new Set(approvals.map(({ source_id }) => source_id));
  const isSystem = ({ type }: InboxItem) => type === 'alert' || type === 'notification';
  return {
    approvals: [
      ...approvals.map((item): InboxRow => ({ key: `m:${item.source_id}`, mission: item })),
      ...items
        .filter(
          ({ type, isWorkflowApproval, stepId }) =>
            type === 'approval' && !(isWorkflowApproval && stepId && inMission.has(stepId)),
        )
        .map(rowOf),
    ],
    system: items.filter(isSystem).map(rowOf),
    other: items.filter((item) => item.type !== 'approval' && !isSystem(item)).map(rowOf),
  };
}

type Groups = ReturnType<typeof groupInbox>;

export const countsOf = ({ approvals, system, other }: Groups): Record<InboxTab, number> => ({
  all: approvals.length + system.length + other.length,
  approval: approvals.length,
  message: 0,
  system: system.length,
});

export function sectionsOf(tab: InboxTab, groups: Groups, state: InboxState): InboxSection[] {
  // Cuts rows under "All" only; the tab of a single section gets the full list.
  const short = (rows: InboxRow[]) => (tab === 'all' ? rows.slice(0, SHORTENED) : rows);
  const { mission } = state;
  // The strict null check keeps the note away while no queue is loaded, and it also needs at least
  // one row from the queue.
  const unranked = mission?.ranked_by === null && groups.approvals.some((row) => row.mission);
  // The error may stand above rows, because entries can still supply approvals when the queue
  // failed.
  const approvals: InboxSection = {
    key: 'approvals',
    title: 'Pending Approvals',
    filter: 'approval',
    total: groups.approvals.length,
    data: short(groups.approvals),
    loading: state.missionLoading && groups.approvals.length === 0,
    error: state.missionFailed
      ? "Couldn't load your work queue — approvals may be incomplete. This is a connection problem, not an empty queue. Pull to refresh."
      : undefined,
    empty: 'No approvals waiting on you.',
    note: unranked ? 'No priority policy — shown in no particular order' : undefined,
  };
  const messages: InboxSection = {
    key: 'messages',
    title: 'Messages',
    filter: 'message',
    total: 0,
    data: [],
    empty: 'No messages — person-to-person messages are not part of this workspace yet.',
  };
  // Has no `filter`, so no tab could show the rest; its rows are not shortened.
  const other: InboxSection = {
    key: 'other',
    title: 'Tasks & Follow-ups',
    total: groups.other.length,
    data: groups.other,
  };
  // The error appears only without rows: after a failed load, rows that are still held stay
  // without it.
  const system: InboxSection = {
    key: 'system',
    title: 'System Notifications',
    filter: 'system',
    total: groups.system.length,
    data: short(groups.system),
    error:
      state.failed && groups.system.length === 0
        ? whyFailed(
            state.error,
            "Couldn't load notifications — connection problem, not an empty list. Pull to refresh.",
          )
        : undefined,
    empty: 'No system notifications.',
  };
  if (tab === 'approval') return [approvals];
  if (tab === 'message') return [messages];
  if (tab === 'system') return [system];
  return [approvals, messages, ...(other.total > 0 ? [other] : []), system];
}
