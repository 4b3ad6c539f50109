import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { cleanSearchText } from '@/app/backend/searchText';
import { useAuth } from '@/app/signin/useAuth';
import { useDebounced } from '@/ui/useDebounced';
import { readRecentCustomers, readSalespeople, searchCustomers } from './visitPicks';

const SHORTEST_SEARCH = 2;

/** Whom a session can be for, and who can serve them. The list always belongs to the text in the search field. */
export function useVisitPicks() {
  const { companyId = '' } = useAuth();
  const [text, setText] = useState('');
  const searching = text.length >= SHORTEST_SEARCH;
  const settled = useDebounced(text, 300);
  const wanted = settled.length >= SHORTEST_SEARCH ? cleanSearchText(settled) : '';

  const recent = useQuery({
    queryKey: ['sales', 'recent customers', companyId],
    queryFn: () => readRecentCustomers(companyId),
    enabled: !!companyId,
  });
  const found = useQuery({
    queryKey: ['sales', 'customer search', companyId, wanted],
    queryFn: () => searchCustomers(companyId, wanted),
    enabled: !!companyId && searching && !!wanted,
    placeholderData: keepPreviousData,
  });
  const salespeople = useQuery({
    queryKey: ['sales', 'salespeople', companyId],
    queryFn: () => readSalespeople(companyId),
    enabled: !!companyId,
  });

  const shown = searching ? found : recent;
  return {
    text,
    setText,
    searching,
    searchRunning: searching && (found.isFetching || settled !== text),
    customers: (searching && !wanted && settled === text ? [] : shown.data) ?? [],
    loading: shown.isLoading,
    error: shown.data ? null : shown.error,
    retry: () => void shown.refetch(),
    /** Null while they are being read. */
    salespeople: salespeople.isLoading ? null : (salespeople.data ?? []),
  };
}
