import { StyleSheet, Text, View } from 'react-native';
import { Figure } from '@/ui/cards/DetailCard';
import { Button, Card, Currency } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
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
        <Banner
          tone="warning"
          icon="warning-outline"
          text="Discount exceeds your limit — the quote will be flagged for manager approval"
        />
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
  /** Beside its label, since the assistant's button floats over the right-hand side of a short cart. */
  row: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  total: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  /** Leaves room for the longer label on a narrow phone. */
  complete: { paddingHorizontal: theme.spacing.xs },
});
