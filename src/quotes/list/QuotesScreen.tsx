import { useCallback, useState } from 'react';
import { LayoutAnimation } from 'react-native';
import { useAccess } from '@/app/access';
import { useAppNavigation } from '@/app/navigation';
import { useAuth } from '@/app/useAuth';
import { fetchQuotes } from '@/quotes/quoteLists';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { showAlert } from '@/ui/alerts';
import { HeaderAction } from '@/ui/FloatingHeader';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { HeaderSearch } from '@/ui/HeaderSearch';
import { PagedList } from '@/ui/list/PagedList';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { Loading, Notice } from '@/ui/Notice';
import { PeriodFilterBanner } from '@/ui/periodFilter';
import { useDebounced } from '@/ui/useDebounced';
import { QuoteCard } from './QuoteCard';
import { QuoteFilterMenu } from './QuoteFilterMenu';
import { QuoteSummary } from './QuoteSummary';
import { useQuoteCounts } from './useQuoteCounts';
import { useQuoteFilters } from './useQuoteFilters';

const QUOTES_PAGE_SIZE = 20;

/** The company's quotes, newest first. */
export function QuotesScreen() {
  const { user, companyId } = useAuth();
  const { canView, dataScope } = useAccess();
  const navigation = useAppNavigation();
  const filters = useQuoteFilters();
  const { status, from, to } = filters;
  const [menuOpen, setMenuOpen] = useState(false);
  const [searching, setSearching] = useState(false);
  const [text, setText] = useState('');
  const search = useDebounced(text.trim(), 500);

  const scope = dataScope('quotes');
  const ownerId = scope === 'own' ? user?.id : undefined;
  const summary = useQuoteCounts(companyId, ownerId);
  const list = usePagedList({
    question: [companyId, scope, ownerId, status, from, to, search],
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
        userId: ownerId,
        dataScope: scope,
        dateFrom: from,
        dateTo: to,
      });
      return page.data;
    },
  });
  useRefreshOnReturn(list);

  const showSearch = (open: boolean) => {
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setSearching(open);
    if (!open) setText('');
  };
  const mayOpen = canView('QuoteDetail');
  const open = useCallback(
    ({ id }: QuoteRecord) => {
      if (mayOpen) navigation.navigate('QuoteDetail', { quoteId: id });
      else showAlert('Access Denied', 'You do not have permission to view quote details.');
    },
    [mayOpen, navigation],
  );

  const header = searching
    ? {
        replace: (
          <HeaderSearch
            placeholder="Quote # or customer…"
            value={text}
            onChange={setText}
            onClose={() => showSearch(false)}
          />
        ),
      }
    : {
        actions: (
          <>
            <HeaderAction icon="search-outline" label="Search quotes" onPress={() => showSearch(true)} />
            <HeaderAction
              icon="funnel-outline"
              label="Filter by status and date"
              badge={filters.narrowed}
              onPress={() => setMenuOpen(true)}
            />
            <HeaderAction icon="add" label="New quote" onPress={() => navigation.navigate('QuoteForm', {})} />
          </>
        ),
      };

  return (
    <FloatingScreen title="Quotes" {...header}>
      {({ scrollProps, contentInset }) => (
        <>
          <PagedList
            {...scrollProps}
            contentContainerStyle={contentInset}
            list={list}
            renderItem={({ item }) => <QuoteCard quote={item} onPress={open} />}
            ListHeaderComponent={
              <>
                <PeriodFilterBanner {...filters.banner} onClear={filters.banner.clear} />
                <QuoteSummary {...summary} />
              </>
            }
            loading={<Loading label="Loading quotes..." />}
            empty={
              <Notice
                icon="document-text-outline"
                title="No Quotes Found"
                message={emptyText(text, status)}
              />
            }
          />
          <QuoteFilterMenu
            visible={menuOpen}
            top={contentInset.paddingTop}
            onClose={() => setMenuOpen(false)}
            filters={filters}
          />
        </>
      )}
    </FloatingScreen>
  );
}

function emptyText(search: string, status: string) {
  if (search) return 'Try a different search term';
  return status === 'all' ? 'Tap + to create your first quote' : `No ${status} quotes yet`;
}
