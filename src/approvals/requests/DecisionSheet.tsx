import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Decision } from '@/approvals/approvalRecords';
import { BottomSheet } from '@/ui/BottomSheet';
import { Button } from '@/ui/kit';
import { TextField } from '@/ui/TextField';
import { theme } from '@/ui/theme';

const TEXTS = {
  approve: { title: 'Approve Request', confirm: 'Confirm Approval' },
  reject: { title: 'Reject Request', confirm: 'Confirm Rejection' },
} as const;

interface DecisionSheetProps {
  decision: Decision;
  onCancel: () => void;
  onConfirm: (comment: string) => void;
}

/** Asks once more before a decision, with room for a comment. */
export function DecisionSheet({ decision, onCancel, onConfirm }: DecisionSheetProps) {
  const [comment, setComment] = useState('');
  const { title, confirm } = TEXTS[decision];
  return (
    <BottomSheet visible firm title={title} onClose={onCancel}>
      <TextField
        label="Add a comment (optional)"
        placeholder="Enter your comment..."
        multiline
        numberOfLines={3}
        value={comment}
        onChangeText={setComment}
      />
      <View style={styles.buttons}>
        <Button title="Cancel" variant="ghost" onPress={onCancel} style={styles.cancel} />
        <Button
          title={confirm}
          variant={decision === 'approve' ? 'primary' : 'danger'}
          onPress={() => onConfirm(comment)}
          style={styles.confirm}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: theme.spacing.xs },
  cancel: { paddingHorizontal: theme.spacing.sm },
  confirm: { flex: 1 },
});
