import { useAccess } from '@/app/access/access';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { fetchQuotes } from '../service/quoteLists';
import { useQuoteCounts } from './useQuoteCounts';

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
  const { dataScope } = useAccess();
  const scope = dataScope('quotes');
  const userId = scope === 'own' ? user?.id : undefined;
  const summary = useQuoteCounts(companyId, userId);

  const list = usePagedList({
    question: [companyId, scope, userId, status, from, to, search.trim()],
    pageSize: QUOTES_PAGE_SIZE,
    load: async ({ offset, limit }) => {
      if (!companyId) throw new Error('Company context not found');
      if (!offset) void summary.reload();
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
  useNoticeArrival(() => list.refresh({ quiet: true }));
  return { list, summary };
}
