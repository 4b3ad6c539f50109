/*
 * Puts the quote list together: header actions for searching, filtering and adding, a summary
 * above the cards, and the filter menu. The filters and the search text live in hooks here and
 * feed one query hook, which answers both the list and the summary. The menu changes the same
 * filter object that the query reads, so a choice there leads to a new list without further
 * wiring.
 */
import { useCallback, useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { showAlert } from '@/ui/asking/alerts';
import { PagedList } from '@/ui/list/PagedList';
import { PeriodFilterBanner } from '@/ui/list/periodFilter';
import { Loading, Notice } from '@/ui/notices/Notice';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { QuoteCard } from './QuoteCard';
import { QuoteFilterMenu } from './QuoteFilterMenu';
import { QuoteSummary } from './QuoteSummary';
import { useQuoteFilters } from './useQuoteFilters';
import { useQuoteList } from './useQuoteList';

/** The company's quotes, newest first. */
export function QuotesScreen() {
  const { canView } = useAccess();
  const navigation = useAppNavigation();
  const filters = useQuoteFilters();
  const [menuOpen, setMenuOpen] = useState(false);
  // `search` goes into the query, while `text` only decides what the empty list says.
  const { text, search, field, open: openSearch } = useHeaderSearch('Quote # or customer…', 500);
  const { list, summary } = useQuoteList({ ...filters, search });

  const mayOpen = canView('QuoteDetail');
  // Kept stable, since `QuoteCard` is memoized and a new function on each render would draw all
  // visible cards again. Without permission the cards can still be pressed, and the user is told
  // why nothing opens.
  const open = useCallback(
    ({ id }: QuoteRecord) => {
      if (mayOpen) navigation.navigate('QuoteDetail', { quoteId: id });
      else showAlert('Access Denied', 'You do not have permission to view quote details.');
    },
    [mayOpen, navigation],
  );

  // The screen hands its scroll handling and insets to the content through a function. The list
  // needs both to work with the floating header, and the menu uses the same top padding to place
  // itself.
  return (
    <FloatingScreen
      title="Quotes"
      searchField={field}
      actions={
        <>
          <HeaderAction icon="search-outline" label="Search quotes" onPress={openSearch} />
          <HeaderAction
            icon="funnel-outline"
            label="Filter by status and date"
            badge={filters.isFiltered}
            onPress={() => setMenuOpen(true)}
          />
          <HeaderAction icon="add" label="New quote" onPress={() => navigation.navigate('QuoteForm', {})} />
        </>
      }
    >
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
                {/* Shows no second "Retry" when the list has failed too: the list's own reads both again. */}
                <QuoteSummary
                  counts={summary.data}
                  onRetry={summary.retry}
                  failed={summary.failed && !list.error}
                />
              </>
            }
            loading={<Loading label="Loading quotes..." />}
            empty={
              <Notice
                icon="document-text-outline"
                title="No Quotes Found"
                message={emptyText(text, filters.status)}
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

/**
 * A search outranks the status: with a search text and the status "draft" the hint is about the
 * search term; without the text it reads "No draft quotes yet".
 */
function emptyText(search: string, status: string) {
  if (search) return 'Try a different search term';
  return status === 'all' ? 'Tap + to create your first quote' : `No ${status} quotes yet`;
}
