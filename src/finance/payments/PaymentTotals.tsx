import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { formatCurrency } from '@/ui/amounts/money';
import { Card } from '@/ui/kit';
import { counted, dotted } from '@/ui/words';
import { cardStyle } from '../cardStyle';
import { moneyOrDash } from '../moneyOrDash';
import { PendingStrip } from '../PendingStrip';
import { PAID_OUT, RECEIVED } from '../transactionLooks';
import { PERIOD_LABELS } from './paymentChoices';
import type { PaymentPeriod } from './paymentFilters';
import type { PaymentScreenStats } from './paymentStats';

interface PaymentTotalsProps {
  stats?: PaymentScreenStats;
  period: PaymentPeriod;
  onShowPending: () => void;
}

/** What was received and paid in the chosen period. The list's other filters don't change it. */
export function PaymentTotals({ stats, period, onShowPending }: PaymentTotalsProps) {
  const totals = [
    { ...RECEIVED, amount: stats?.received_amount },
    { ...PAID_OUT, amount: stats?.paid_amount },
  ];
  return (
    <>
      {stats && stats.pending_count > 0 && (
        <PendingStrip
          text={`${counted(stats.pending_count, 'pending transaction')} totaling ${formatCurrency(stats.pending_amount)}`}
          action="View"
          onPress={onShowPending}
        />
      )}
      <View style={styles.totals}>
        {totals.map(({ label, icon, color, amount }) => (
          <Card key={label} style={styles.total}>
            <View style={styles.head}>
              <Feather name={icon} size={14} color={color} />
              <Text style={cardStyle.hint}>{dotted(label, period !== 'all' && PERIOD_LABELS[period])}</Text>
            </View>
            <FittedText style={[cardStyle.amount, styles.amount, { color }]}>
              {moneyOrDash(amount)}
            </FittedText>
          </Card>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  totals: { flexDirection: 'row', gap: 10 },
  total: { flex: 1, gap: 4, padding: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  amount: { fontSize: 15 },
});
