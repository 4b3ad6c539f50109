/*
 * Lists the delivery notes under status chips, with a search field and a line of counts. The outer
 * component holds back until the permissions are there; the inner one keeps the chosen tab and
 * hands it with the search text to `useDeliveryList`, which returns the rows and the counts.
 * Choosing a chip or searching changes these inputs, and the list, chips and subtitle follow.
 * Pressing a card takes its whole list item along to the details screen.
 */
import { useCallback, useState } from 'react';
import { View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { countOfRows } from '@/ui/list/countOfRows';
import { FilterChips } from '@/ui/list/FilterChips';
import { PagedList } from '@/ui/list/PagedList';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { SkeletonCard } from '@/ui/notices/skeletons';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { DELIVERY_LOOKS } from '../deliveryLook';
import { layout } from '../styles';
import { DeliveryCard } from './DeliveryCard';
import { STATUS_TABS, type StatusTab } from './deliveryList';
import type { DeliveryListItem } from './listItem';
import { useDeliveryList } from './useDeliveryList';

/**
 * The "all" tab is not a status, so its chip takes its look from here and not from
 * `DELIVERY_LOOKS`.
 */
const ALL = {
  label: 'All',
  icon: 'list',
  color: theme.colors.text.secondary,
  background: '#F3F4F6',
} as const;

/** The list of delivery notes. Drivers see only their own, so it waits until the permissions are loaded. */
export function DeliveriesScreen() {
  const leave = useLeaveScreen();
  if (useAccess().loaded) return <Deliveries onBack={leave} />;
  return (
    <NoticeScreen title="Deliveries" onBack={leave}>
      <Placeholders />
    </NoticeScreen>
  );
}

/**
 * Apart from `DeliveriesScreen` because a hook can't be called under a condition:
 * `useDeliveryList` decides from the permissions whose notes to read, so it may only run once they
 * have loaded.
 */
function Deliveries({ onBack }: { onBack: () => void }) {
  const navigation = useAppNavigation();
  const [tab, setTab] = useState<StatusTab>('all');
  const { search, field, open: openSearch } = useHeaderSearch('Search deliveries...', 300);
  const { list, counts } = useDeliveryList(tab, search);
  // Kept the same between renderings, so that the memoised cards don't all render again when the
  // tab or the search changes.
  const open = useCallback(
    (delivery: DeliveryListItem) => navigation.navigate('DeliveryDetails', { delivery }),
    [navigation],
  );

  const chips = STATUS_TABS.map((key) => ({
    key,
    count: counts?.[key],
    ...(key === 'all' ? ALL : DELIVERY_LOOKS[key]),
  }));
  // A search counts its own rows. Otherwise, with 40 notes of which 3 are pending and 2 ready,
  // "all" reads "40 stops · 5 pending", and a tab with 7 notes reads "7 of 40 stops". Until there
  // are counts, a single space holds the place.
  const subtitle = search
    ? countOfRows('stops', list, counts?.all, true)
    : !counts
      ? ' '
      : tab === 'all'
        ? `${counted(counts.all, 'stop')} · ${counts.pending + counts.ready} pending`
        : `${counts[tab]} of ${counts.all} stops`;

  return (
    <FloatingScreen
      title="Deliveries"
      subtitle={subtitle}
      onBack={onBack}
      searchField={field}
      actions={<HeaderAction icon="search-outline" label="Search deliveries" onPress={openSearch} />}
    >
      {({ scrollProps, contentInset }) => (
        <PagedList
          {...scrollProps}
          contentContainerStyle={contentInset}
          list={list}
          renderItem={({ item }) => <DeliveryCard note={item} onOpen={open} />}
          ListHeaderComponent={<FilterChips chips={chips} selected={tab} onSelect={setTab} />}
          loading={<Placeholders />}
          failedTitle="Couldn't load deliveries"
          empty={
            <Notice
              icon="feather:truck"
              title="No Deliveries Found"
              message={search ? 'Try a different search term' : 'No deliveries scheduled'}
            />
          }
        />
      )}
    </FloatingScreen>
  );
}

/**
 * Serves both waits, for the permissions and for the first rows.
 */
const Placeholders = () => (
  <View style={layout.cards}>
    {[1, 2, 3, 4].map((card) => (
      <SkeletonCard key={card} height={168} borderRadius={12} />
    ))}
  </View>
);
