/*
 * Draws one quote of the list as a pressable card: number, customer and state above, date, number
 * of lines, creator and total below. The card is memoized and hands its own quote to `onPress`, so
 * one handler can serve the whole list. That handler has to stay the same function between
 * renders, or the cards are drawn again each time.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { quoteStatusLook } from '@/customers/purchases/quoteStatusLook';
import { quoteDayAndMonth } from '@/quotes/dayText';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { linesOfQuote } from '../rules/lineArithmetic';

/**
 * Only approval states that need attention have an entry. Any other state shows no second badge.
 */
const APPROVAL_BADGES: Readonly<Record<string, { label: string; color: string; backgroundColor: string }>> = {
  pending_approval: { label: 'Needs Approval', color: '#B45309', backgroundColor: '#FEF3C7' },
  rejected: { label: 'Discount Rejected', color: '#B91C1C', backgroundColor: '#FEE2E2' },
};

interface QuoteCardProps {
  quote: QuoteRecord;
  onPress: (quote: QuoteRecord) => void;
}

/** One quote of the list. */
export const QuoteCard = memo(function QuoteCard({ quote, onPress }: QuoteCardProps) {
  const { label, color, background } = quoteStatusLook(quote.status);
  // Undefined for a state without an entry, and for null, although the type of the table promises
  // a badge. The test before the second badge relies on this.
  const approval = APPROVAL_BADGES[quote.discount_approval_status ?? ''];
  const creator = quote.created_by_user?.name;
  // The names fall back with `||`, so an empty string is skipped like null: first the name stored
  // on the quote, then that of the linked customer, then "Walk-in". A missing total is shown as
  // zero.
  return (
    <Card elevated onPress={() => onPress(quote)} style={styles.card}>
      <View style={styles.row}>
        <View style={styles.names}>
          <Text style={styles.number}>{quote.quote_number || 'N/A'}</Text>
          <Text numberOfLines={1} style={styles.customer}>
            {quote.customer_name || quote.customer?.name || 'Walk-in'}
          </Text>
        </View>
        <View style={styles.badges}>
          <Badge label={label} color={color} backgroundColor={background} style={styles.badge} />
          {approval && <Badge {...approval} style={styles.badge} />}
        </View>
      </View>
      <View style={styles.row}>
        <View style={styles.facts}>
          <IconFact icon="calendar-outline">{quoteDayAndMonth(quote.quote_date)}</IconFact>
          <IconFact icon="cube-outline">{`${linesOfQuote(quote).length} items`}</IconFact>
          {creator ? <IconFact icon="person-outline">{creator}</IconFact> : null}
        </View>
        <Text style={styles.total}>{formatCurrency(quote.grand_total ?? 0)}</Text>
      </View>
    </Card>
  );
});

/**
 * The names take the width that the badges leave, and a long customer name is cut to one line.
 * Digits of equal width keep the totals of the cards aligned.
 */
const styles = StyleSheet.create({
  card: { gap: 12, marginTop: 12, marginHorizontal: 16, padding: 14 },
  row: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  names: { flex: 1, gap: 2 },
  number: { fontSize: 13, fontWeight: theme.fontWeight.medium, color: theme.colors.text.secondary },
  customer: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  badges: { alignItems: 'flex-end', gap: 4 },
  badge: { alignSelf: 'flex-end' },
  facts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 10, rowGap: 4 },
  total: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
});
