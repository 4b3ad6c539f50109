import { useAccess } from '@/app/access/access';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { fetchQuoteStatusCounts, fetchQuotes } from '../service/quoteLists';

const QUOTES_PAGE_SIZE = 20;

interface QuoteFilter {
  status: string;
  search: string;
  from?: string;
  to?: string;
}

/** The quotes that the user may see of those asked for, newest first, with the summary over all of them. */
export function useQuoteList({ status, search, from, to }: QuoteFilter) {
  const { user, companyId } = useAuth();
  const { loaded, dataScope } = useAccess();
  const scope = dataScope('quotes');
  const userId = scope === 'own' ? user?.id : undefined;
  const summary = useRead({
    question: ['quotes', 'counts', companyId, userId],
    read: () => fetchQuoteStatusCounts(companyId ?? '', userId),
    enabled: loaded && !!companyId,
    logAs: 'Failed to load quote counts:',
  });

  const list = usePagedList({
    question: [companyId, scope, userId, status, from, to, search.trim()],
    enabled: loaded,
    pageSize: QUOTES_PAGE_SIZE,
    follows: ['quotes'],
    beside: summary,
    load: async ({ offset, limit }) => {
      if (!companyId) throw new Error('Company context not found');
      const page = await fetchQuotes({
        companyId,
        offset,
        pageSize: limit,
        search,
        status,
        userId,
        dataScope: scope,
        dateFrom: from,
        dateTo: to,
      });
      return page.data;
    },
  });
  useRefreshOnReturn(list);
  useNoticeArrival(() => readAgain(['quotes']));
  return { list, summary };
}
