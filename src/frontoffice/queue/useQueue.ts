import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useNarrowedList } from '@/ui/list/useNarrowedList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { loadSessions, SESSIONS_PAGE_SIZE } from '../sessions/sessionLists';
import type { Employee } from '../WithEmployee';
import {
  isInStatus,
  passes,
  QUEUE_STATUSES,
  type QueueFilter,
  type QueueStatus,
  queueStart,
  startDay,
} from './queueFilter';

/** The showroom's sessions of the last three months, and what the desk's filters leave of them. */
export function useQueue({ companyId, userId }: Employee) {
  const assignedBy = useAccess().dataScope('frontoffice') === 'own' ? userId : undefined;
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
  const { day } = filter;
  const list = useNarrowedList(loaded, {
    question: [question, filter],
    keep: (session) => passes(session, filter),
    isLast: (session) => !!day && (day < question.from || startDay(session) < day),
  });

  const counted = (label: string, count: number) =>
    loaded.status === 'ready' ? `${label} (${count})` : label;
  return {
    list,
    filter,
    narrow: (change: Partial<QueueFilter>) => setFilter((before) => ({ ...before, ...change })),
    tabLabel: counted('Sessions', list.rows.length),
    statusLabel: (status: QueueStatus) =>
      counted(
        QUEUE_STATUSES[status].label,
        loaded.rows.filter((session) => isInStatus(session, status)).length,
      ),
  };
}

export type Queue = ReturnType<typeof useQueue>;
