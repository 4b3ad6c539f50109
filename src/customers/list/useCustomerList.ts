import { useEffect, useMemo, useRef } from 'react';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { type PagedListState, usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import type { CustomerSegment } from '../records';
import { listSegment } from '../segments';
import { countCustomers, type ListedCustomer, listCustomers } from '../service/customerList';

export type SegmentFilter = CustomerSegment | 'all';

const SCREENFUL = 10;
const LONGEST_ANSWER = 1000;

/** The customers that the user may see. The segment narrows the rows that are loaded, and more are read while few are left. */
export function useCustomerList(search: string, segment: SegmentFilter) {
  const { user, companyId = '' } = useAuth();
  const { loaded: permitted, dataScope } = useAccess();
  const ready = permitted && !!companyId;
  const question = {
    companyId,
    ownerId: dataScope('customers') === 'own' ? user?.id : undefined,
    search: search.trim(),
  };
  const total = useRead({
    question: ['customers', 'count', question],
    read: () => countCustomers(question),
    enabled: ready,
  });

  const narrowed = useRef(false);
  narrowed.current = segment !== 'all';
  const loaded = usePagedList({
    question: [question, ready],
    follows: ['customers'],
    beside: total,
    load: async ({ offset, limit }) => {
      if (!ready) return [];
      // A rare segment may lie thousands of rows on: the steps towards it double.
      const step = narrowed.current ? Math.min(Math.max(limit, offset), LONGEST_ANSWER) : limit;
      return listCustomers(question, { offset, limit: step });
    },
  });
  useRefreshOnReturn(loaded);

  const rows = useMemo(
    () => (segment === 'all' ? loaded.rows : loaded.rows.filter((row) => listSegment(row) === segment)),
    [loaded.rows, segment],
  );
  const isShort = loaded.status === 'ready' && !loaded.atEnd && rows.length < SCREENFUL;
  useEffect(() => {
    if (isShort) loaded.loadMore();
  }, [isShort, loaded]);

  // "None" can be said only once every row has been seen.
  const isOpen = !ready || (!rows.length && (isShort || !!loaded.error));
  const list: PagedListState<ListedCustomer> = isOpen
    ? { ...loaded, rows, status: loaded.error ? 'failed' : 'loading', loadingMore: false }
    : { ...loaded, rows };
  return { list, loadedRows: loaded.rows, total };
}
