import { useState } from 'react';
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/ui/kit';
import { TextField } from '@/ui/TextField';
import { theme } from '@/ui/theme';
import type { Decision } from './useApprovalDetail';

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
  const { bottom } = useSafeAreaInsets();
  const [comment, setComment] = useState('');
  const { title, confirm } = TEXTS[decision];
  return (
    <Modal transparent animationType="fade" statusBarTranslucent onRequestClose={onCancel}>
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Pressable accessible={false} style={styles.backdrop} onPress={onCancel} />
        <View accessibilityViewIsModal style={[styles.sheet, { paddingBottom: Math.max(bottom, 16) }]}>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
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
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: theme.colors.neutral.overlay },
  sheet: {
    gap: theme.spacing.md,
    padding: theme.spacing.lg,
    borderTopLeftRadius: theme.radius.xl,
    borderTopRightRadius: theme.radius.xl,
    backgroundColor: theme.colors.neutral.white,
  },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  buttons: { flexDirection: 'row', gap: theme.spacing.xs },
  cancel: { paddingHorizontal: theme.spacing.sm },
  confirm: { flex: 1 },
});
