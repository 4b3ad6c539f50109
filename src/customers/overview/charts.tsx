import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency, formatCurrencyCompact } from '@/ui/amounts/money';
import { theme } from '@/ui/theme';
import type { MonthRevenue } from './figures';
import { text } from './sections';

const TRACK = 100;

/** The last column is the current month. */
export function BarChart({ months }: { months: readonly MonthRevenue[] }) {
  const scale = Math.max(1, ...months.map(({ amount }) => amount));
  return (
    <View style={styles.chart}>
      {months.map(({ month, amount }, index) => {
        const isCurrent = index === months.length - 1;
        return (
          <View
            key={month}
            accessible
            accessibilityLabel={`${month}: ${formatCurrency(amount)}`}
            style={styles.column}
          >
            {isCurrent && amount > 0 && <Text style={styles.amount}>{formatCurrencyCompact(amount)}</Text>}
            <View style={styles.track}>
              {amount > 0 && (
                <LinearGradient
                  colors={isCurrent ? ['#818CF8', '#6366F1'] : ['#C7D2FE', '#A5B4FC']}
                  style={{ height: Math.max(4, (amount / scale) * TRACK) }}
                />
              )}
            </View>
            <Text style={text.small}>{month}</Text>
          </View>
        );
      })}
    </View>
  );
}

export function Spark({ values }: { values: readonly { id: string; amount: number | null }[] }) {
  const scale = Math.max(1, ...values.map(({ amount }) => amount ?? 0));
  return (
    <View aria-hidden style={styles.spark}>
      {values.map(({ id, amount }, index) => (
        <View
          key={id}
          style={[
            styles.sparkBar,
            {
              height: Math.max(2, ((amount ?? 0) / scale) * 24),
              opacity: 0.4 + (index / values.length) * 0.6,
            },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', alignItems: 'flex-end' },
  column: { flex: 1, alignItems: 'center', gap: 6 },
  amount: {
    width: 72,
    textAlign: 'center',
    fontSize: 11,
    fontWeight: theme.fontWeight.bold,
    color: '#6366F1',
  },
  track: {
    width: '60%',
    height: TRACK,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderRadius: 6,
    backgroundColor: theme.colors.neutral.card,
  },
  spark: { flexDirection: 'row', alignItems: 'flex-end', gap: 2, height: 24 },
  sparkBar: { width: 6, borderRadius: 2, backgroundColor: '#10B981' },
});
