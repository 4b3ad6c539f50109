import { StyleSheet, Text, View } from 'react-native';
import { Figure } from '@/ui/cards/DetailCard';
import { Button, Card, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import type { CartTotals } from '../cart/bucketItems';

interface CartSummaryProps {
  totals: CartTotals;
  /** The cart's last changes are being saved on the way to checkout. */
  completing: boolean;
  onComplete: () => void;
}

export function CartSummary({ totals, completing, onComplete }: CartSummaryProps) {
  return (
    <Card style={styles.card}>
      <Figure label="Subtotal:" amount={totals.subtotal} />
      <Figure label="Discount:" amount={totals.totalDiscount} color={theme.colors.semantic.success} />
      <View style={styles.row}>
        <Text style={styles.total}>Total:</Text>
        <Currency amount={totals.totalAmount} size="lg" />
      </View>
      {totals.requiresApproval && (
        <View style={styles.warning}>
          <Text>⚠️</Text>
          <Text style={styles.warningText}>
            Discount exceeds your limit — the quote will be flagged for manager approval
          </Text>
        </View>
      )}
      <Button
        title={totals.requiresApproval ? 'Complete Sale — Needs Approval' : 'Complete Sale'}
        size="lg"
        fullWidth
        loading={completing}
        onPress={onComplete}
        style={styles.complete}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: theme.spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  total: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  /** Leaves room for the longer label on a narrow phone. */
  complete: { paddingHorizontal: theme.spacing.xs },
  warning: {
    flexDirection: 'row',
    gap: theme.spacing.xs,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.semantic.warningSoft,
  },
  warningText: { flex: 1, fontSize: theme.fontSize.sm, lineHeight: 18, color: theme.colors.text.primary },
});
