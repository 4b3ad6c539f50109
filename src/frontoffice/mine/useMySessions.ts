/*
 * Reads an employee's own sessions page by page and narrows them by days and status. The days
 * belong to the main question, so changing them asks anew, while the status is a second filter
 * laid over what `loaded` has read. Both lists load through the same function, which looks up the
 * owner before each page.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import type { Page } from '@/ui/list/pagedReader';
import { useFilteredList } from '@/ui/list/useFilteredList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useDayRange } from '../calendar/dayRange';
import { hasStatus } from '../sessions/sessionListItem';
import { loadSessions, SESSIONS_PAGE_SIZE } from '../sessions/sessionLists';
import { useOwner } from '../sessions/useOwner';
import type { Employee } from '../WithEmployee';

/** The employee's own sessions, whatever else their role may see. */
export function useMySessions(employee: Employee) {
  const owner = useOwner(employee);
  const range = useDayRange();
  const [status, setStatus] = useState('all');
  const question = [employee, range.days];
  async function load(page: Page, statuses?: string[]) {
    // The owner is looked up inside the try as well, so a failure there gets the same message as a
    // failed read.
    try {
      const { companyId } = employee;
      return await loadSessions({ companyId, servedBy: await owner.find(), ...range.days, statuses }, page);
    } catch (error) {
      console.error('[MySessionsScreen] Error loading sessions:', error);
      throw new Error(`Could not load your sessions: ${messageOf(error)}`, { cause: error });
    }
  }
  const loaded = usePagedList({
    question,
    pageSize: SESSIONS_PAGE_SIZE,
    follows: ['sessions'],
    // Passes no statuses, so this list takes in every status and `count` can work for each of
    // them.
    load: (page) => load(page),
  });
  useRefreshOnReturn(loaded);
  useNoticeArrival(() => loaded.refresh({ quiet: true }));
  const { list, seen } = useFilteredList(loaded, {
    question: [question, status],
    active: status !== 'all',
    keep: hasStatus(status),
    load: (page) => load(page, [status]),
    follows: ['sessions'],
  });

  // The owner is forgotten before the list reloads, so that `load` does not go on with the earlier
  // answer.
  const refresh = () => {
    owner.forget();
    return list.refresh();
  };
  /** Of the sessions read so far; none before there is an answer. */
  const count = (key: string) => (loaded.status === 'ready' ? seen.filter(hasStatus(key)).length : undefined);
  // `refresh` comes after the spread and so replaces the list's own.
  return { list: { ...list, refresh }, range, status, setStatus, count };
}

export type MySessions = ReturnType<typeof useMySessions>;
