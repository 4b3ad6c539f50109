import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { GREEN, RED } from '../invoices/invoiceLook';
import type { LedgerScreenStats } from './ledgerEntries';

interface LedgerSummaryProps {
  stats: LedgerScreenStats | null;
  /** Newer sums are on their way. */
  outdated: boolean;
}

/** The debit and credit totals of the chosen dates and account. The list's other filters don't change them. */
export function LedgerSummary({ stats, outdated }: LedgerSummaryProps) {
  const { total_debit = 0, total_credit = 0 } = stats ?? {};
  const net = total_debit - total_credit;
  const totals = [
    { label: 'Total Debit', amount: total_debit, color: RED },
    { label: 'Total Credit', amount: total_credit, color: GREEN },
    { label: 'Net', amount: net, color: net >= BALANCE_TOLERANCE ? RED : GREEN },
  ].map(({ amount, ...total }) => ({ ...total, parts: formatCurrency(amount).split(/\s/) }));
  const longest = Math.max(...totals.map(({ parts: [, digits = ''] }) => digits.length));
  const fontSize = longest > 12 ? 11 : longest > 10 ? 12.5 : 14;
  return (
    <Card elevated style={[styles.card, outdated && styles.outdated]}>
      {totals.map(({ label, color, parts: [currency, digits] }) => (
        <View key={label} style={styles.total}>
          <Text style={styles.label}>{label}</Text>
          {/* Above the digits: three amounts in the millions have no room in one row otherwise. */}
          {stats && <Text style={[styles.currency, { color }]}>{currency}</Text>}
          <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.digits, stats && { fontSize, color }]}>
            {stats ? digits : '—'}
          </Text>
        </View>
      ))}
    </Card>
  );
}

/** Debit and credit balance when they differ by less than this: sums of binary fractions are rarely exact. */
export const BALANCE_TOLERANCE = 0.005;

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: 8,
    marginTop: 12,
    marginHorizontal: 16,
    paddingHorizontal: 14,
    paddingVertical: 12,
  },
  outdated: { opacity: 0.5 },
  total: { flexGrow: 1, flexShrink: 1 },
  label: { marginBottom: 4, fontSize: 12, color: theme.colors.text.secondary },
  currency: { fontSize: 11, fontWeight: theme.fontWeight.medium },
  digits: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.secondary,
    fontVariant: ['tabular-nums'],
  },
});
