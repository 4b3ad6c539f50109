import { useRef } from 'react';
import { useAccess } from '@/app/access/access';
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
  type SearchEntry,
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

  const searched = useRef<{ for: string; at: number; entries: Promise<SearchEntry[]> }>(undefined);
  function searchEntries() {
    const key = JSON.stringify(scope);
    if (searched.current?.for !== key || Date.now() - searched.current.at > SEARCH_FRESH) {
      searched.current = { for: key, at: Date.now(), entries: fetchSearchEntries(scope) };
      searched.current.entries.catch(() => {
        searched.current = undefined;
      });
    }
    return searched.current.entries;
  }

  const list = usePagedList({
    question: [scope, tab, search],
    follows: ['deliveries', 'list'],
    beside: counts,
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
