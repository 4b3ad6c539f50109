/*
 * Lists the cash collections of the signed-in user, loaded through useRead for the current
 * company. The loaded array takes two paths: whole into the summary and the chip counts, and
 * narrowed by chip and search text into the cards. Both narrowing steps work on the loaded
 * records, and neither is part of the read's question. The memoised parts rely on the array and
 * its records keeping their identity between renders.
 */
import { memo, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { formatPattern } from '@/ui/time/datePattern';
import { isToday } from '@/ui/time/dates';
import { occursIn } from '@/ui/words';
import { layout, TONES, texts } from '../styles';
import { methodIcon } from '../vocabulary';
import { type CodCollection, getDriverCollections, summaryOf } from './driverCollections';

/**
 * The message is looked up by the chosen chip alone, whatever the search text is.
 */
const NONE = {
  all: 'No COD collections found',
  pending: 'No pending collections to settle',
  settled: 'No settled collections yet',
};
/**
 * Taking the type from the keys of NONE makes an added filter bring its own empty message. The
 * test in shown needs a change too: it compares with "all" and "settled" only, so a fourth key
 * would select the same records as "pending".
 */
type Filter = keyof typeof NONE;

/** The cash that the signed-in user has collected, and what of it a cashier has taken over. */
export function DriverCollectionsScreen() {
  const { user, companyId } = useAuth();
  const leave = useLeaveScreen();
  const [filter, setFilter] = useState<Filter>('all');
  const { text, field, open } = useHeaderSearch('Search collections...');
  const read = useRead({
    question: ['deliveries', 'collections', companyId],
    // The empty strings satisfy the string parameters of getDriverCollections; enabled stays false
    // as long as the company or the user is missing.
    read: () => getDriverCollections(user?.id ?? '', companyId ?? ''),
    enabled: !!companyId && !!user,
  });

  // Undefined until a read has delivered, which the head and the subtitle use to tell "nothing
  // loaded" from "loaded but empty".
  const all = read.data;
  // Also the source of the settled count, which is the rest of the list: 12 collections with 5
  // pending give 7 settled.
  const pending = useMemo(() => all?.filter(({ is_settled }) => !is_settled) ?? [], [all]);
  // For "pending" the right side of the comparison is false, so the unsettled records match; for
  // "settled" it is true. "all" skips the comparison. The filter hands on the same record objects,
  // so a card that stays in the list keeps its prop and need not be drawn again.
  const shown = useMemo(() => {
    const sought = text.toLowerCase();
    return (all ?? []).filter(
      (one) =>
        (filter === 'all' || one.is_settled === (filter === 'settled')) &&
        occursIn(sought, one.delivery_number, one.customer_name),
    );
  }, [all, filter, text]);
  // Counts from pending, so cash collected today and already settled is left out: three
  // collections today with one settled give 2. It stands outside useMemo because the answer
  // depends on the current day as well as on the list.
  const today = pending.filter(({ cod_collected_at }) => isToday(cod_collected_at)).length;

  // Without data pending is empty and today is 0, so the subtitle tests the data first and does
  // not claim "0 pending today" before anything is loaded.
  return (
    <FloatingScreen
      title="COD Collections"
      subtitle={all ? `${today} pending today` : read.status === 'loading' ? 'Loading…' : ' '}
      onBack={leave}
      searchField={field}
      actions={
        <>
          <HeaderAction icon="search-outline" label="Search collections" onPress={open} />
          <HeaderAction icon="refresh" label="Refresh" onPress={() => void read.refresh()} />
        </>
      }
    >
      {(frame) => (
        <ReadList
          frame={frame}
          read={read}
          data={shown}
          maxToRenderPerBatch={4}
          renderItem={({ item }) => <CollectionCard collection={item} />}
          head={
            all && (
              <>
                <Summary collections={all} />
                <FilterChips<Filter>
                  chips={[
                    { key: 'all', label: 'All' },
                    { key: 'pending', label: 'Pending', count: pending.length },
                    { key: 'settled', label: 'Settled', count: all.length - pending.length },
                  ]}
                  selected={filter}
                  withZeros
                  onSelect={setFilter}
                />
              </>
            )
          }
          empty={<Notice icon="file-tray-outline" title="No Collections" message={NONE[filter]} />}
          loading="Loading collections..."
          failedTitle="Couldn't load collections"
        />
      )}
    </FloatingScreen>
  );
}

/**
 * Gets the whole list and not the narrowed one, so the totals stay put when the chip or search
 * text changes, and memo then skips the sums. Unsettled is derived by summaryOf as collected less
 * settled: 100.50 with 60.25 settled leaves 40.25. At exactly 0 the reminder to settle disappears.
 */
const Summary = memo(({ collections }: { collections: CodCollection[] }) => {
  const summary = summaryOf(collections);
  return (
    <View style={layout.cards}>
      <DetailCard title="Collection Summary">
        <Figure strong label="Total Collected" amount={summary.total_collected} />
        <View style={layout.between}>
          <Text style={texts.body}>Deliveries</Text>
          <Text style={texts.strong}>{summary.total_deliveries}</Text>
        </View>
        <View style={[layout.stack, layout.ruled]}>
          <Figure label="Settled" amount={summary.total_settled} color={TONES.good.color} />
          <Figure label="Unsettled" amount={summary.total_unsettled} color={TONES.due.color} />
        </View>
        {summary.total_unsettled > 0 && (
          <Text style={[texts.small, texts.due]}>
            Please settle your pending collections with the finance team
          </Text>
        )}
      </DetailCard>
    </View>
  );
});

/**
 * The collection time can be an empty string, since collectionOf puts one in place of a missing
 * date; the truth test drops that row before formatPattern sees it. The settlement line needs both
 * the flag and a date, so a settled record without a date shows just its badge. An underscore in
 * the payment method becomes a space: "bank_transfer" reads "BANK TRANSFER".
 */
const CollectionCard = memo(({ collection: one }: { collection: CodCollection }) => (
  <Card style={layout.listCard}>
    <View style={layout.between}>
      <View style={layout.fill}>
        <Text style={texts.title}>{one.delivery_number}</Text>
        <Text style={texts.body}>{one.customer_name}</Text>
      </View>
      <LookBadge
        look={
          one.is_settled
            ? { ...TONES.good, icon: 'check', label: 'Settled' }
            : { ...TONES.due, icon: 'clock', label: 'Pending' }
        }
      />
    </View>
    {one.cod_collected_at ? (
      <IconFact icon="feather:calendar">
        {formatPattern(one.cod_collected_at, 'MMM d, yyyy · hh:mm a')}
      </IconFact>
    ) : null}
    <View style={layout.between}>
      <IconFact icon={`feather:${methodIcon(one.payment_method)}`}>
        {one.payment_method.replace('_', ' ').toUpperCase()}
      </IconFact>
      <Text style={texts.title}>{formatCurrency(one.cod_amount)}</Text>
    </View>
    {one.is_settled && one.settled_at ? (
      <Text
        style={[texts.small, texts.good]}
      >{`Settled on ${formatPattern(one.settled_at, 'MMM d, yyyy')}`}</Text>
    ) : null}
  </Card>
));
