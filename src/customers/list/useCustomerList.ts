import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { useFilteredList } from '@/ui/list/useFilteredList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import type { CustomerSegment } from '../records';
import { listSegment } from '../segments';
import { countCustomers, listCustomers } from '../service/customerList';

export type SegmentFilter = CustomerSegment | 'all';

/** The customer list: the customers that the user may see, filtered by search text and segment. */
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

  const loaded = usePagedList({
    question: [question],
    enabled: ready,
    follows: ['customers'],
    beside: total,
    load: (page) => listCustomers(question, page),
  });
  useRefreshOnReturn(loaded);

  const wanted = segment === 'all' ? undefined : segment;
  const { list, seen } = useFilteredList(loaded, {
    question: [question, wanted],
    active: ready && !!wanted,
    keep: (customer) => !wanted || listSegment(customer) === wanted,
    load: (page) => listCustomers(question, page, wanted),
    follows: ['customers'],
  });
  return { list, loadedRows: seen, total };
}
