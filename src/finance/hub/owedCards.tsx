/*
 * Shows what customers owe the company and what the company owes, as two cards and a banner for
 * overdue invoices. The exported components turn the statistics into an amount and a warning, and
 * both cards hand these to the private `OwedCard` for the layout. Without statistics the banner
 * vanishes, while the cards stay and show a dash.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { TextLink } from '@/ui/buttons/TextLink';
import { IconTile } from '@/ui/cards/IconTile';
import type { Look } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { cardStyle } from '../cardStyle';
import { moneyOrDash } from '../moneyOrDash';
import { PAID_OUT } from '../transactionLooks';
import type { FinanceScreenStats } from './financeStats';

interface OwedProps {
  stats: FinanceScreenStats | null;
  /** Opens the list behind it. */
  onPress: () => void;
}

/**
 * Draws nothing both when the statistics are absent and when no invoice is overdue.
 */
export function OverdueBanner({ stats, onPress }: OwedProps) {
  if (!stats?.invoices_overdue_count) return null;
  return (
    <Banner
      tone="danger"
      text={`${counted(stats.invoices_overdue_count, 'overdue invoice')} totaling ${formatCurrency(stats.invoices_overdue_amount)}`}
      action={<TextLink title="View" label="View invoices" color="#991B1B" onPress={onPress} />}
    />
  );
}

/**
 * The amount is undefined, not 0, while there are no statistics; `moneyOrDash` relies on that
 * difference.
 */
export const ReceivablesCard = ({ stats, onPress }: OwedProps) => (
  <OwedCard
    label="Receivables"
    icon="arrow-down-left"
    color="#3B82F6"
    background="#DBEAFE"
    amount={stats?.receivables_outstanding}
    warning={
      stats?.invoices_overdue_count
        ? `${stats.invoices_overdue_count} overdue · ${formatCurrency(stats.invoices_overdue_amount)}`
        : null
    }
    onPress={onPress}
  />
);

/**
 * Payables are unpaid bills plus loans still owed. Loans below zero, where more was repaid than
 * received, count as 0 so that they don't hide part of the bills. Bills of 1200 and loans of 300
 * give 1500 with a line that splits the sum; with no loans that line is left out. The sum is
 * rounded because adding decimal fractions in floating point can leave a tiny remainder.
 */
export function PayablesCard({ stats, onPress }: OwedProps) {
  const loans = Math.max(stats?.loans_outstanding ?? 0, 0);
  return (
    <OwedCard
      {...PAID_OUT}
      label="Payables"
      amount={stats ? roundToCents(stats.payables_outstanding + loans) : undefined}
      breakdown={
        stats && loans
          ? `Vendor bills ${formatCurrency(stats.payables_outstanding)} · Loans ${formatCurrency(loans)}`
          : null
      }
      warning={stats?.bills_overdue_count ? counted(stats.bills_overdue_count, 'overdue bill') : null}
      onPress={onPress}
    />
  );
}

/**
 * The icon and colours come in through `Look`, and the component passes them on to the tile
 * together.
 */
interface OwedCardProps extends Look, Pick<OwedProps, 'onPress'> {
  amount?: number;
  breakdown?: string | null;
  warning: string | null;
}

/**
 * Defined below the cards that use it, which works because they look it up only when they render,
 * after the module has loaded.
 */
const OwedCard = ({ label, amount, breakdown, warning, onPress, ...tile }: OwedCardProps) => (
  <Card onPress={onPress} style={[cardStyle.row, styles.card]}>
    <IconTile {...tile} size={44} round icon={`feather:${tile.icon}`} />
    <View style={cardStyle.fill}>
      <Text style={cardStyle.hint}>{label}</Text>
      <Text style={cardStyle.amount}>{moneyOrDash(amount)}</Text>
      {breakdown && <Text style={cardStyle.hint}>{breakdown}</Text>}
      {warning && (
        <Text style={[cardStyle.hint, styles.warning]}>
          <Feather name="alert-circle" size={12} /> {warning}
        </Text>
      )}
    </View>
    <Feather name="chevron-right" size={20} color={theme.colors.text.muted} />
  </Card>
);

const styles = StyleSheet.create({
  card: { gap: 12 },
  warning: { color: theme.colors.semantic.danger },
});
