/*
 * Shows what was spent this month, today and last month, above the list of expenses. If any
 * expenses are pending, a strip over the card says how many and leads to them through
 * onShowPending. All figures come from one stats object, which may still be absent.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { cardStyle } from '../cardStyle';
import { moneyOrDash } from '../moneyOrDash';
import { PendingStrip } from '../PendingStrip';
import type { ExpenseScreenStats } from './expenseQueries';

export function ExpenseSummary({
  stats,
  onShowPending,
}: {
  /**
   * Undefined until the stats have been read; the amounts then go to moneyOrDash as undefined, and
   * a single space stands in for the count so that its line keeps its height.
   */
  stats?: ExpenseScreenStats;
  onShowPending: () => void;
}) {
  // Missing stats and a missing "pending" key both count as 0, which hides the strip.
  const pending = stats?.status_counts.pending ?? 0;
  return (
    <>
      {pending > 0 && (
        <PendingStrip text={counted(pending, 'pending expense')} action="View" onPress={onShowPending} />
      )}
      <Card style={[cardStyle.row, styles.card]}>
        <View style={cardStyle.fill}>
          <Text style={cardStyle.hint}>Spent This Month</Text>
          <FittedText style={[cardStyle.amount, styles.month]}>{moneyOrDash(stats?.month.amount)}</FittedText>
          <Text style={cardStyle.hint}>{stats ? `${stats.month.count} expenses` : ' '}</Text>
        </View>
        <View style={styles.beside}>
          <Text style={cardStyle.hint}>Today</Text>
          <Text style={[cardStyle.amount, styles.small]}>{moneyOrDash(stats?.today.amount)}</Text>
          <Text style={cardStyle.hint}>Last month</Text>
          <Text style={[cardStyle.amount, styles.small, styles.muted]}>
            {moneyOrDash(stats?.prev_month_amount)}
          </Text>
        </View>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: 12 },
  month: { fontSize: 21 },
  beside: { alignItems: 'flex-end', gap: 1 },
  small: { fontSize: 14 },
  muted: { fontWeight: '500', color: theme.colors.text.secondary },
});
