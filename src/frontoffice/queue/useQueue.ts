/*
 * Loads the front desk's sessions and holds the filter that narrows them. The filter runs twice:
 * the backend gets the part it can answer, and `passesFilter` tests each session on the phone.
 * Screens change the filter through `narrow` and read the results from `list`.
 */
import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useFilteredList } from '@/ui/list/useFilteredList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useDebounced } from '@/ui/useDebounced';
import { loadSessions, SESSIONS_PAGE_SIZE } from '../sessions/sessionLists';
import type { Employee } from '../WithEmployee';
import {
  isInStatus,
  passesFilter,
  QUEUE_STATUSES,
  type QueueFilter,
  type QueueStatus,
  queueStart,
  withFilters,
} from './queueFilter';

/** The front desk's list of sessions, from the last three months, with its filters. */
export function useQueue({ companyId, userId }: Employee) {
  const assignedBy = useAccess().dataScope('frontoffice') === 'own' ? userId : undefined;
  // Built on each render, yet its content stays alike until the month turns, since `queueStart`
  // gives the first day of a month.
  const question = { companyId, assignedBy, from: queueStart(new Date()) };
  const loaded = usePagedList({
    question: [question],
    pageSize: SESSIONS_PAGE_SIZE,
    follows: ['sessions'],
    load: (page) => loadSessions(question, page),
  });
  useRefreshOnReturn(loaded);

  const [filter, setFilter] = useState<QueueFilter>({
    status: 'all',
    day: null,
    search: '',
    mode: 'customer',
  });
  // Only the search waits 300 ms; status and day take effect at once.
  const inForce = { ...filter, search: useDebounced(filter.search, 300) };
  // A search of blanks alone does not count as active, in step with `passesFilter`, which ignores
  // it too.
  const { list, seen } = useFilteredList(loaded, {
    question: [question, inForce],
    active: inForce.status !== 'all' || !!inForce.day || !!inForce.search.trim(),
    keep: (session) => passesFilter(session, inForce),
    load: (page) => loadSessions(withFilters(question, inForce), page),
    follows: ['sessions'],
  });

  const counted = (label: string, count: number) =>
    loaded.status === 'ready' ? `${label} (${count})` : label;
  return {
    list,
    filter,
    // Merges into the latest state, so two changes made in a row do not undo each other.
    narrow: (change: Partial<QueueFilter>) => setFilter((before) => ({ ...before, ...change })),
    tabLabel: list.status === 'ready' ? `Sessions (${list.rows.length})` : 'Sessions',
    // Tests the status alone, without applying the day or the search here.
    statusLabel: (status: QueueStatus) =>
      counted(QUEUE_STATUSES[status].label, seen.filter((session) => isInStatus(session, status)).length),
  };
}

export type Queue = ReturnType<typeof useQueue>;
