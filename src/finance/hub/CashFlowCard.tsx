/*
 * Shows the net of cash in and cash out for a period, with a trend badge against the period before
 * and a cell for each direction. Everything is worked out from the stats on each render. While
 * they are null, the amounts are passed on as undefined and the counts read 0.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { roundToCents } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { cardStyle } from '../cardStyle';
import { moneyOrDash } from '../moneyOrDash';
import { MONEY_OUT, PAID_OUT, RECEIVED } from '../transactionLooks';
import type { FinanceScreenStats } from './financeStats';
import { trendPct } from './periods';

/** The period's net cash flow, compared with the period before. */
export function CashFlowCard({
  stats,
  periodWords,
}: {
  stats: FinanceScreenStats | null;
  periodWords: string;
}) {
  // Rounding removes what binary fractions leave behind: 0.3 - 0.1 gives 0.19999999999999998,
  // which becomes 0.2. Undefined, unlike 0, says that the net isn't known yet.
  const net = stats ? roundToCents(stats.cash_in - stats.cash_out) : undefined;
  // Without transactions in the period before, there is nothing to compare with, so the badge and
  // the "vs prior" line are left out. A trend of 0 is not null and shows as "+0.0%"; a negative
  // one brings its own minus sign.
  const trend = stats?.prev_count
    ? trendPct(net ?? 0, roundToCents(stats.prev_cash_in - stats.prev_cash_out))
    : null;
  // The label comes after the spread to replace the one of the shared look, of which icon and
  // colour remain.
  const cells = [
    { ...RECEIVED, label: 'Cash In', amount: stats?.cash_in, count: `${stats?.cash_in_count ?? 0} receipts` },
    {
      ...PAID_OUT,
      label: 'Cash Out',
      amount: stats?.cash_out,
      count: `${stats?.cash_out_count ?? 0} payments`,
    },
  ];
  return (
    <Card elevated style={styles.card}>
      <View style={cardStyle.row}>
        <Text style={[cardStyle.hint, styles.label]}>Net Cash Flow</Text>
        {trend !== null && (
          <LookBadge
            look={trend >= 0 ? { ...RECEIVED, icon: 'trending-up' } : { ...PAID_OUT, icon: 'trending-down' }}
            label={`${trend >= 0 ? '+' : ''}${trend.toFixed(1)}%`}
          />
        )}
      </View>
      <FittedText style={[cardStyle.amount, styles.net, (net ?? 0) < 0 && { color: MONEY_OUT }]}>
        {moneyOrDash(net)}
      </FittedText>
      {trend !== null && <Text style={cardStyle.hint}>{`vs prior ${periodWords}`}</Text>}
      <View style={[styles.cells, cardStyle.ruled]}>
        {cells.map(({ label, icon, color, amount, count }) => (
          <View key={label} style={cardStyle.fill}>
            <IconFact icon={`feather:${icon}`} iconColor={color}>
              {label}
            </IconFact>
            <FittedText style={[cardStyle.amount, styles.cash, { color }]}>{moneyOrDash(amount)}</FittedText>
            <Text style={cardStyle.hint}>{count}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

/**
 * The net's colour here is the default; the card overrides it when the net is below 0.
 */
const styles = StyleSheet.create({
  card: { gap: 4 },
  label: { flex: 1, fontWeight: '600', letterSpacing: 0.8, textTransform: 'uppercase' },
  net: { fontSize: 28, color: '#0D9488' },
  cells: { flexDirection: 'row', gap: 12, marginTop: 8 },
  cash: { fontSize: 16 },
});
