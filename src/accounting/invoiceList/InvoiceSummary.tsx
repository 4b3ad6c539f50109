import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { TextLink } from '@/ui/buttons/TextLink';
import { Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { RED } from '../invoices/invoiceLook';
import type { InvoiceScreenStats } from '../invoices/invoiceQueries';

interface InvoiceSummaryProps {
  stats: InvoiceScreenStats | null;
  onShowOverdue: () => void;
}

/** What all customers owe. The list's filters don't change these figures. */
export function InvoiceSummary({ stats, onShowOverdue }: InvoiceSummaryProps) {
  const overdue = stats?.overdue_count ?? 0;
  return (
    <>
      {stats && overdue > 0 && (
        <View style={styles.banner}>
          <Banner
            tone="danger"
            text={`${counted(overdue, 'overdue invoice')} totaling ${formatCurrency(stats.overdue_amount)}`}
            action={
              <TextLink title="View" label="View overdue invoices" color="#991B1B" onPress={onShowOverdue} />
            }
          />
        </View>
      )}
      <Card elevated style={styles.card}>
        <View style={styles.head}>
          <Text style={styles.label}>Total Outstanding</Text>
          <Text style={[styles.count, overdue > 0 && { color: RED }]}>{overdue} overdue</Text>
        </View>
        <Text numberOfLines={1} adjustsFontSizeToFit style={styles.amount}>
          {stats ? formatCurrency(stats.total_outstanding) : '—'}
        </Text>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  banner: { marginTop: 12, marginHorizontal: 16 },
  card: { gap: 2, marginTop: 12, marginHorizontal: 16 },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  label: { fontSize: 13, color: theme.colors.text.secondary },
  amount: {
    fontSize: 22,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
  count: {
    fontSize: 13,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.secondary,
  },
});
