/*
 * Supplies the delivery list with its rows and counts. The scope made from the user and his
 * permissions goes into the reads and into their cache keys, so answers for different scopes stay
 * apart. Without a search the pages come straight from the backend; with one, the ids are matched
 * on the phone first.
 */
import { useId } from 'react';
import { useAccess } from '@/app/access/access';
import { queryClient } from '@/app/backend/queryCache';
import { deviceToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import { hasDriverRole } from '../vocabulary';
import {
  fetchDeliveriesById,
  fetchDeliveryPage,
  fetchSearchEntries,
  fetchStatusCounts,
  idsMatching,
  type StatusTab,
} from './deliveryList';

/** How long the notes that were read for a search serve for its further letters. */
const SEARCH_FRESH = 30_000;

/** The notes that the user may see: a driver's own, unless he may dispatch. The permissions must have loaded. */
export function useDeliveryList(tab: StatusTab, search: string) {
  const { user, companyId = '' } = useAuth();
  const isOwnOnly = !useAccess().canView('DeliveryAssignment') && hasDriverRole(user);
  const scope = { companyId, driverId: isOwnOnly ? user?.id : undefined };
  const counts = useRead({
    question: ['deliveries', 'counts', scope],
    read: () => fetchStatusCounts(scope),
    onAppReturn: true,
  });

  // `useId` gives each mounted list an entry of its own.
  const searchKey = ['delivery search', scope, user?.id, useId()];
  // Further letters and further pages share one read while it is fresh.
  const searchEntries = () =>
    queryClient.fetchQuery({
      queryKey: searchKey,
      queryFn: () => fetchSearchEntries(scope),
      staleTime: SEARCH_FRESH,
      retry: false,
    });

  const list = usePagedList({
    question: [scope, tab, search],
    follows: ['deliveries', 'list'],
    beside: counts,
    // The matched ids are paged here: offset 20 with limit 10 reads the notes of ids 20 to 29.
    load: async (page) => {
      if (!search) return fetchDeliveryPage(scope, tab, deviceToday(), page);
      const ids = idsMatching(await searchEntries(), tab, search);
      return fetchDeliveriesById(scope, ids.slice(page.offset, page.offset + page.limit));
    },
    keep: ({ status }) => tab === 'all' || status === tab,
  });
  useRefreshOnReturn(list, { onAppReturn: true });
  return { list, counts: counts.data };
}
