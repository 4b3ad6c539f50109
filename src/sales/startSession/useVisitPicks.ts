import { useState } from 'react';
import { cleanSearchText } from '@/app/backend/searchText';
import { useAuth } from '@/app/signin/useAuth';
import { readRecentCustomers, searchCustomers } from '@/customers/service/customerSearch';
import { useRead } from '@/ui/read/useRead';
import { useSearch } from '@/ui/read/useSearch';
import { readSalespeople } from './visitPicks';

const SHORTEST_SEARCH = 2;

/** The customers and salespeople that a session can be started for. The customers match what stands in the search field. */
export function useVisitPicks() {
  const { companyId = '' } = useAuth();
  const [text, setText] = useState('');
  const searching = text.length >= SHORTEST_SEARCH;

  const recent = useRead({
    question: ['customers', 'recent', companyId],
    read: () => readRecentCustomers(companyId),
    enabled: !!companyId,
  });
  const search = useSearch({
    question: ['sales', 'customer search', companyId],
    text,
    search: async (typed) => {
      const wanted = cleanSearchText(typed);
      return wanted ? searchCustomers(companyId, wanted) : [];
    },
    minLength: SHORTEST_SEARCH,
    enabled: !!companyId,
  });
  const salespeople = useRead({
    question: ['sales', 'salespeople', companyId],
    read: () => readSalespeople(companyId),
    enabled: !!companyId,
    // Its failure is not shown, so there is no "Retry" to press.
    retries: 2,
  });

  const shown = searching
    ? {
        customers: search.error ? [] : search.found,
        loading: search.searching,
        error: search.error,
        retry: search.retry,
      }
    : {
        customers: recent.data ?? [],
        loading: recent.reading && !recent.data,
        error: recent.data ? null : recent.error,
        retry: recent.retry,
      };
  return {
    ...shown,
    text,
    setText,
    searching,
    searchRunning: search.searching,
    /** Null while they are being read. */
    salespeople: salespeople.data ?? (salespeople.reading ? null : []),
  };
}
