/*
 * Shows Reject and Approve side by side and reports which was pressed, leaving the confirming and
 * sending to its owner.
 */
import { StyleSheet, View } from 'react-native';
import type { Decision } from '@/approvals/approvalRecords';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';

interface DecisionButtonsProps {
  /** The decision under way: no other can be pressed meanwhile. */
  running: Decision | null;
  onDecide: (decision: Decision) => void;
}

export function DecisionButtons({ running, onDecide }: DecisionButtonsProps) {
  // Builds the props that both buttons share. While `running` is 'approve', Approve shows that
  // it's loading and Reject is disabled; with null, neither holds. The style gives both `flex: 1`,
  // so they share the row equally.
  const decides = (decision: Decision) => ({
    loading: running === decision,
    disabled: !!running && running !== decision,
    style: styles.button,
    onPress: () => onDecide(decision),
  });
  return (
    <View style={styles.row}>
      <Button
        title="Reject"
        icon="close"
        variant="secondary"
        color={theme.colors.semantic.danger}
        {...decides('reject')}
      />
      <Button title="Approve" icon="checkmark" {...decides('approve')} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: theme.spacing.sm },
  button: { flex: 1, paddingHorizontal: theme.spacing.xs },
});
