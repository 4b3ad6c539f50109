import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useNarrowedList } from '@/ui/list/useNarrowedList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useDayRange } from '../calendar/dayRange';
import { hasStatus } from '../sessions/sessionListItem';
import { loadSessions, pauseFor, SESSIONS_PAGE_SIZE } from '../sessions/sessionLists';
import { useOwner } from '../sessions/useOwner';
import type { Employee } from '../WithEmployee';

/** The employee's own sessions, whatever else their role may see. */
export function useMySessions(employee: Employee) {
  const owner = useOwner(employee);
  const range = useDayRange();
  const [status, setStatus] = useState('all');
  const question = [employee, range.days];
  const loaded = usePagedList({
    question,
    pageSize: SESSIONS_PAGE_SIZE,
    follows: ['sessions'],
    load: async (page) => {
      try {
        return await loadSessions(
          { companyId: employee.companyId, servedBy: await owner.find(), ...range.days },
          page,
        );
      } catch (error) {
        console.error('[MySessionsScreen] Error loading sessions:', error);
        throw new Error(`Could not load your sessions: ${messageOf(error)}`, { cause: error });
      }
    },
  });
  useRefreshOnReturn(loaded);
  useNoticeArrival(() => loaded.refresh({ quiet: true }));
  const list = useNarrowedList(loaded, {
    question: [question, status],
    keep: hasStatus(status),
    pauseAfter: pauseFor(range.days),
  });

  const refresh = () => {
    owner.forget();
    return list.refresh();
  };
  /** Of the loaded sessions; none before there is an answer. */
  const count = (key: string) =>
    loaded.status === 'ready' ? loaded.rows.filter(hasStatus(key)).length : undefined;
  return { list: { ...list, refresh }, range, status, setStatus, count };
}

export type MySessions = ReturnType<typeof useMySessions>;
