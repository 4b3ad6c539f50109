import { useEffect, useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import type { Page } from '@/ui/list/pagedReader';
import { usePeriodFilter } from '@/ui/list/periodFilter';
import { useFilteredList } from '@/ui/list/useFilteredList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import { useDebounced } from '@/ui/useDebounced';
import { useDayRange } from '../calendar/dayRange';
import { hasStatus } from '../sessions/sessionListItem';
import { loadActiveSessions, loadSessions, SESSIONS_PAGE_SIZE } from '../sessions/sessionLists';
import { useOwner } from '../sessions/useOwner';
import type { Employee } from '../WithEmployee';

/** The two lists of the sessions screen, running and ended, with the sessions that the employee may see. */
export function useBoard(employee: Employee) {
  const { companyId, userId } = employee;
  const everybody = useAccess().dataScope('sessions') !== 'own';
  const owner = useOwner(employee);
  const visible = async () => ({ companyId, servedBy: everybody ? undefined : await owner.find() });

  const period = usePeriodFilter();
  const { from, to } = period;
  const [tab, setTab] = useState<'active' | 'history'>(period.active ? 'history' : 'active');
  const range = useDayRange({ from, to });
  const { setDays } = range;
  useEffect(() => {
    if (!from) return;
    setDays({ from, to });
    setTab('history');
  }, [from, to, setDays]);

  const active = useRead({
    question: ['sessions', 'active', companyId, everybody],
    read: async () => loadActiveSessions(await visible()),
    logAs: '[Sessions] Active load error:',
  });
  useNoticeArrival(() => active.refresh({ quiet: true }));

  const [text, setText] = useState('');
  const search = useDebounced(text.trim(), 300);
  const question = [companyId, userId, everybody, range.days, search];
  const loadEnded = async (page: Page, statuses?: string[]) =>
    loadSessions({ ...(await visible()), ...range.days, search, ended: true, statuses }, page);
  const loaded = usePagedList({
    question,
    pageSize: SESSIONS_PAGE_SIZE,
    follows: ['sessions'],
    beside: active,
    load: (page) => loadEnded(page),
  });
  useRefreshOnReturn(loaded);
  const [status, setStatus] = useState('all');
  const { list: history, seen } = useFilteredList(loaded, {
    question: [question, status],
    active: status !== 'all',
    keep: hasStatus(status),
    load: (page) => loadEnded(page, [status]),
    follows: ['sessions'],
  });

  return {
    everybody,
    tab,
    setTab,
    period,
    range,
    active,
    ended: loaded.status === 'ready' ? seen : undefined,
    history,
    text,
    setText,
    status,
    setStatus,
    refresh: () => Promise.all([active.refresh(), loaded.refresh({ quiet: true })]),
    clearPeriod: () => {
      range.clear();
      period.clear();
    },
  };
}

export type Board = ReturnType<typeof useBoard>;
