/*
 * Shows the buttons under a purchase order and carries out sending and cancelling. Both go through
 * one runner, move, which writes, tells the result and then reads the purchasing data again. A
 * question comes before either write, and the order's status and canBeCancelled decide which
 * buttons appear.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { HEADER_GRADIENT } from '@/ui/screen/GradientHeader';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { canBeCancelled, cancelPurchaseOrder, sendPurchaseOrder, type WholeOrder } from '../orders/orders';

/**
 * OrderActions doesn't ask this itself, so whoever shows the bar has to. For any status but
 * 'draft' the bar would otherwise offer "Create GRN", even on a closed order.
 */
export const hasActions = ({ status }: WholeOrder) =>
  ['draft', 'sent', 'confirmed', 'partial'].includes(status);

/**
 * Pairs a write with the message for its success, so that move can treat both actions alike. "as
 * const" keeps told a pair of fixed texts instead of an array of unknown length.
 */
const SEND = {
  write: sendPurchaseOrder,
  told: ['Success', 'Purchase order sent to supplier'],
} as const;
const CANCEL = {
  write: cancelPurchaseOrder,
  told: ['Cancelled', 'Purchase order has been cancelled'],
} as const;

export function OrderActions({ order }: { order: WholeOrder }) {
  const { id, po_number, status, supplier } = order;
  // Send and Cancel share this one runner and its busy flag, so Cancel is disabled while either
  // write is under way.
  const [move, isBusy] = useSingleRun(async ({ write, told }: typeof SEND | typeof CANCEL) => {
    try {
      await write(id);
      showAlert(told[0], told[1]);
    } catch (error) {
      tellFailure(error, 'Error');
    }
    // Runs after a failure too, since the catch doesn't throw again. A refused write often means
    // that the order has changed elsewhere, and the screen should then show its present state.
    await readAgain(['purchasing']);
  });

  async function send() {
    if (await confirm('Send to Supplier', `Send PO ${po_number} to ${supplier?.name || 'supplier'}?`, 'Send'))
      await move(SEND);
  }
  // The write starts only from the "Yes, Cancel" button. Its promise can be left unawaited because
  // move reports a failed write itself.
  const cancel = () =>
    showAlert(
      'Cancel Order',
      `Are you sure you want to cancel PO ${po_number}? This action cannot be undone.`,
      [
        { text: 'No', style: 'cancel' },
        { text: 'Yes, Cancel', style: 'destructive', onPress: () => void move(CANCEL) },
      ],
    );
  // Only shows a message; no receipt is created and nothing is written.
  const announceReceipt = () =>
    showAlert(
      'Create GRN',
      `Create Goods Receipt Note for PO ${po_number}?\n\nThis feature will be available in Phase 4.`,
    );

  // A draft can be sent, any other order gets "Create GRN" in that place. Cancel depends on the
  // whole order, not on its status alone.
  return (
    <View style={[cardStyles.row, styles.bar]}>
      {status === 'draft' ? (
        <LinearGradient
          colors={HEADER_GRADIENT}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={styles.send}
        >
          <Button
            title="Send to Supplier"
            variant="ghost"
            color={theme.colors.text.inverse}
            icon="paper-plane"
            loading={isBusy}
            style={styles.button}
            onPress={send}
          />
        </LinearGradient>
      ) : (
        <Button
          title="Create GRN"
          variant="secondary"
          icon="cube-outline"
          style={styles.button}
          onPress={announceReceipt}
        />
      )}
      {canBeCancelled(order) && (
        <Button
          title="Cancel"
          variant="tinted"
          icon="close"
          disabled={isBusy}
          style={styles.button}
          onPress={cancel}
        />
      )}
    </View>
  );
}

/**
 * Next to Cancel, Send takes three parts of the spare width to one: of 40 spare points, 30 go to
 * Send and 10 to Cancel.
 */
const styles = StyleSheet.create({
  // With large letters each button takes a line rather than lose its words.
  bar: { flexWrap: 'wrap' },
  button: { flexGrow: 1, paddingHorizontal: 8 },
  send: { flexGrow: 3, minWidth: 170, borderRadius: theme.button.radius },
});
