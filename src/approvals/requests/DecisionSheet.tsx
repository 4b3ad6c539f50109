/*
 * Asks for a decision to be confirmed in a bottom sheet with a comment field. It keeps no state:
 * the owner opens it by rendering it and holds the comment, and closing the sheet takes the same
 * path as the Cancel button.
 */
import { StyleSheet, View } from 'react-native';
import type { Decision } from '@/approvals/approvalRecords';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';

/**
 * Has one entry for each decision, since the sheet looks its texts up by `decision` with no
 * fallback.
 */
const TEXTS = {
  approve: { title: 'Approve Request', confirm: 'Confirm Approval' },
  reject: { title: 'Reject Request', confirm: 'Confirm Rejection' },
} as const;

interface DecisionSheetProps {
  decision: Decision;
  /**
   * Held by the owner, so it outlives the sheet; whoever wants an empty field next time must clear
   * it, as the detail screen does on cancel.
   */
  comment: string;
  onComment: (comment: string) => void;
  onCancel: () => void;
  /**
   * The sheet doesn't close itself on this call. The owner removes it, or keeps it open when the
   * decision can't go ahead.
   */
  onConfirm: () => void;
}

/** Asks once more before a decision, with room for a comment. */
export function DecisionSheet({ decision, comment, onComment, onCancel, onConfirm }: DecisionSheetProps) {
  const { title, confirm } = TEXTS[decision];
  return (
    <BottomSheet firm title={title} onClose={onCancel}>
      <TextField
        label="Add a comment (optional)"
        placeholder="Enter your comment..."
        multiline
        numberOfLines={3}
        value={comment}
        onChangeText={onComment}
      />
      <View style={styles.buttons}>
        <Button title="Cancel" variant="ghost" onPress={onCancel} style={styles.cancel} />
        <Button
          title={confirm}
          variant={decision === 'approve' ? 'primary' : 'danger'}
          onPress={onConfirm}
          style={styles.confirm}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: theme.spacing.xs },
  cancel: { paddingHorizontal: theme.spacing.sm },
  confirm: { flex: 1, paddingHorizontal: theme.spacing.xxs },
});
