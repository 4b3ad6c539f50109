import { useCallback, useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { countOfRows } from '@/ui/list/countOfRows';
import { FilterPill } from '@/ui/list/FilterPill';
import { PagedList } from '@/ui/list/PagedList';
import { PeriodFilterBanner } from '@/ui/list/periodFilter';
import { Loading, Notice } from '@/ui/notices/Notice';
import { FiguresFailed } from '@/ui/read/ReadView';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import type { InvoiceListItem } from '../invoices/invoiceRows';
import { receiptFor } from '../invoices/receivable';
import { InvoiceCard } from './InvoiceCard';
import { InvoiceFilterSheet } from './InvoiceFilterSheet';
import { InvoiceSummary } from './InvoiceSummary';
import { useInvoiceFilters } from './useInvoiceFilters';
import { useInvoices } from './useInvoices';

/** The company's receivables, newest first. */
export function InvoicesScreen() {
  const leave = useLeaveScreen();
  const navigation = useAppNavigation();
  const search = useHeaderSearch('Search invoices...');
  const filters = useInvoiceFilters();
  const { list, stats: statsRead } = useInvoices(filters, search.search);
  const stats = statsRead.data ?? null;
  const [filtering, setFiltering] = useState(false);
  const open = useCallback(
    ({ id }: InvoiceListItem) => navigation.navigate('InvoiceDetail', { invoiceId: id }),
    [navigation],
  );
  const collect = useCallback(
    (invoice: InvoiceListItem) => navigation.navigate('RecordPayment', receiptFor(invoice)),
    [navigation],
  );

  const hasAnswers = stats !== null || list.status === 'ready';
  const isFiltered = filters.isFiltered || search.search !== '';
  return (
    <FloatingScreen
      title="Invoices"
      subtitle={countOfRows('invoices', list, stats?.total_count, isFiltered)}
      onBack={leave}
      searchField={search.field}
      actions={
        <>
          <FloatingHeaderAction icon="search-outline" label="Search invoices" onPress={search.open} />
          <FilterPill text={filters.text} active={filters.isFiltered} onPress={() => setFiltering(true)} />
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
            renderItem={({ item }) => <InvoiceCard invoice={item} onOpen={open} onCollect={collect} />}
            ListHeaderComponent={
              <>
                {!list.error && <FiguresFailed read={statsRead} />}
                {hasAnswers && (
                  <InvoiceSummary stats={stats} onShowOverdue={() => filters.setStatus('overdue')} />
                )}
                <PeriodFilterBanner {...filters.period} onClear={filters.period.clear} />
              </>
            }
            loading={<Loading label="Loading invoices..." />}
            failedTitle="Couldn't load invoices"
            empty={
              <Notice
                icon="document-text-outline"
                title="No Invoices"
                message={emptyText(search.search, filters.isFiltered)}
              />
            }
          />
          <InvoiceFilterSheet
            visible={filtering}
            onClose={() => setFiltering(false)}
            filters={filters}
            stats={stats}
          />
        </>
      )}
    </FloatingScreen>
  );
}

function emptyText(search: string, isFiltered: boolean) {
  if (search) return 'Try a different search term';
  return isFiltered ? 'No invoices match your filters' : 'No invoices found';
}
