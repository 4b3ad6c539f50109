import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { roundedSumBy } from '@/ui/amounts/sums';
import { Segments } from '@/ui/fields/Segments';
import { PagedList } from '@/ui/list/PagedList';
import { readPages } from '@/ui/list/readPages';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { counted } from '@/ui/words';
import { layout } from '../styles';
import { DriverCard, PendingSummary, SettlementCard } from './SettlementCards';
import { SettleSheet } from './SettleSheet';
import { fetchSettlementPage, SETTLEMENT_PAGE_SIZE } from './settlementHistory';
import { fetchUnsettledDrivers, type UnsettledDriverSummary } from './unsettledCash';

const OTHER_TERM = 'Try a different search term';

/** Where a cashier takes over the cash that drivers have collected. */
export function CashierSettlementScreen() {
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const [tab, setTab] = useState<'pending' | 'history'>('pending');
  const [driver, setDriver] = useState<UnsettledDriverSummary>();
  const isPending = tab === 'pending';
  const { text, search, field, open } = useHeaderSearch(
    isPending ? 'Search drivers...' : 'Search driver or reference...',
  );

  const drivers = useRead({
    question: ['deliveries', 'drivers with cash', companyId],
    read: () => fetchUnsettledDrivers(companyId),
    enabled: !!companyId && isPending,
    logAs: 'Error loading settlements:',
  });
  const history = usePagedList({
    question: [companyId, isPending || search],
    pageSize: SETTLEMENT_PAGE_SIZE,
    load: async (page) =>
      isPending
        ? []
        : readPages(page, SETTLEMENT_PAGE_SIZE, (number) => fetchSettlementPage(companyId, number, search)),
  });
  useRefreshOnReturn(history);

  function closeSheet() {
    setDriver(undefined);
    // A colleague may have taken the cash meanwhile, or a settlement without an answer has landed.
    drivers.retry();
  }

  const all = drivers.data;
  const sought = text.trim().toLowerCase();
  const shown = all?.filter(({ driver_name }) => driver_name.toLowerCase().includes(sought)) ?? [];
  const count = roundedSumBy(all ?? [], ({ unsettled_count }) => unsettled_count);

  function subtitle() {
    const { status, rows, atEnd } = history;
    if (!isPending)
      return status !== 'ready'
        ? ' '
        : atEnd
          ? counted(rows.length, 'settlement')
          : `${rows.length}+ settlements`;
    if (!all) return ' ';
    return sought
      ? `${shown.length} of ${all.length} drivers`
      : `${counted(all.length, 'driver')} · ${counted(count, 'collection')}`;
  }

  return (
    <FloatingScreen
      title="COD Settlement"
      subtitle={subtitle()}
      onBack={leave}
      searchField={field}
      actions={<HeaderAction icon="search-outline" label="Search settlements" onPress={open} />}
    >
      {({ contentInset: { paddingTop, paddingBottom } }) => (
        <View style={[layout.fill, { paddingTop }]}>
          <View style={styles.tabs}>
            <Segments
              options={[
                { value: 'pending', label: all?.length ? `Pending (${all.length})` : 'Pending' },
                { value: 'history', label: 'History' },
              ]}
              selected={tab}
              onSelect={setTab}
            />
          </View>
          {isPending ? (
            <FlatList
              contentContainerStyle={{ paddingBottom }}
              keyboardShouldPersistTaps="handled"
              data={shown}
              keyExtractor={({ driver_id }) => driver_id}
              refreshing={drivers.refreshing}
              onRefresh={drivers.refresh}
              renderItem={({ item }) => <DriverCard driver={item} onPress={() => setDriver(item)} />}
              ListHeaderComponent={
                drivers.error ? (
                  <OutOfDate read={drivers} />
                ) : (
                  all && (
                    <PendingSummary
                      total={roundedSumBy(all, ({ total_unsettled }) => total_unsettled)}
                      count={count}
                    />
                  )
                )
              }
              ListEmptyComponent={
                !all ? (
                  <NotReady
                    read={drivers}
                    loading="Loading..."
                    failedTitle="Couldn't load pending collections"
                  />
                ) : sought ? (
                  <Notice icon="search-outline" title="No Matching Drivers" message={OTHER_TERM} />
                ) : drivers.error ? null : (
                  <Notice
                    icon="checkmark-done-outline"
                    title="All Settled!"
                    message="No pending COD collections to settle"
                  />
                )
              }
            />
          ) : (
            <PagedList
              contentContainerStyle={{ paddingBottom }}
              list={history}
              initialNumToRender={12}
              windowSize={11}
              renderItem={({ item }) => <SettlementCard entry={item} />}
              loading={<Loading label="Loading..." />}
              failedTitle="Couldn't load settlements"
              empty={
                <Notice
                  icon="time-outline"
                  title="No Settlement History"
                  message={search ? OTHER_TERM : 'Settlement records will appear here'}
                />
              }
            />
          )}
          {driver && <SettleSheet key={driver.driver_id} driver={driver} onClose={closeSheet} />}
        </View>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({ tabs: { paddingHorizontal: 16, paddingBottom: 12 } });
