/*
 * Puts the ledger screen together from its search, filters, paged list, summary and two sheets.
 * Filters and search text go into useLedger, which returns the list and the figures; the figures
 * then feed the subtitle, the summary, the filter button and the filter sheet. Pressing a card
 * opens the sheet with the whole journal that the line belongs to.
 */
import { useCallback, useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { countOfRows } from '@/ui/list/countOfRows';
import { FilterPill } from '@/ui/list/FilterPill';
import { PagedList } from '@/ui/list/PagedList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { FiguresFailed } from '@/ui/read/ReadView';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { JournalSheet } from './JournalSheet';
import { LedgerEntryCard } from './LedgerEntryCard';
import { LedgerFilterSheet } from './LedgerFilterSheet';
import { LedgerSummary } from './LedgerSummary';
import type { LedgerRow } from './ledgerRows';
import { useLedger } from './useLedger';
import { describeFilters, useLedgerFilters } from './useLedgerFilters';

/** The lines of the company's journals, newest first. */
export function TransactionsScreen() {
  const leave = useLeaveScreen();
  const search = useHeaderSearch('Search account, narration, party...');
  const filters = useLedgerFilters();
  // The figures can be present while stats.data is not. The summary then goes on showing them,
  // marked as outdated, instead of falling back to dashes.
  const { list, stats, figures } = useLedger(filters, search.search);
  const [filtering, setFiltering] = useState(false);
  // Kept apart from the open flag, so closing the sheet doesn't take away the id of the journal it
  // is showing.
  const [journalId, setJournalId] = useState('');
  const [journalOpen, setJournalOpen] = useState(false);
  // Must stay the same function between renders, or each memoized LedgerEntryCard would be drawn
  // again whenever the screen is.
  const openJournal = useCallback(({ journal_id }: LedgerRow) => {
    setJournalId(journal_id);
    setJournalOpen(true);
  }, []);

  // The figures follow the dates and the account but not the side, status or search text. If 120
  // lines fall in the period and a search finds 3, total_count is still 120, so the subtitle has
  // to know that the list is narrower. Period and account are left out here because the figures
  // already reflect them.
  const isNarrowed = filters.direction !== 'all' || filters.status !== 'all' || search.search !== '';
  return (
    <FloatingScreen
      title="Ledgers"
      subtitle={countOfRows('entries', list, figures?.total_count, isNarrowed)}
      onBack={leave}
      searchField={search.field}
      actions={
        <>
          <FloatingHeaderAction icon="search-outline" label="Search ledger" onPress={search.open} />
          <FilterPill
            text={describeFilters(filters, figures?.accounts)}
            active={filters.isFiltered}
            onPress={() => setFiltering(true)}
          />
        </>
      }
    >
      {({ scrollProps: { progressViewOffset }, contentInset }) => (
        <>
          <PagedList
            progressViewOffset={progressViewOffset}
            contentContainerStyle={contentInset}
            list={list}
            initialNumToRender={12}
            removeClippedSubviews
            renderItem={({ item }) => <LedgerEntryCard entry={item} onPress={openJournal} />}
            ListHeaderComponent={
              figures || list.status === 'ready' ? (
                <>
                  {!list.error && <FiguresFailed read={stats} />}
                  <LedgerSummary stats={figures} outdated={!!figures && !stats.data} />
                </>
              ) : null
            }
            loading={<Loading label="Loading ledger..." />}
            failedTitle="Couldn't load ledger"
            empty={
              <Notice
                icon="book-outline"
                title="No Entries"
                message={emptyText(search.search, filters.isFiltered)}
              />
            }
          />
          <LedgerFilterSheet
            visible={filtering}
            onClose={() => setFiltering(false)}
            filters={filters}
            stats={figures}
          />
          <JournalSheet visible={journalOpen} journalId={journalId} onClose={() => setJournalOpen(false)} />
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * A search text takes precedence over the filters, so with both in use the advice is about the
 * search.
 */
function emptyText(search: string, isFiltered: boolean) {
  if (search) return 'Try a different search term';
  return isFiltered ? 'No journal entries match your filters' : 'No journal entries found';
}
