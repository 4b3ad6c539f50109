import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { BottomSheet } from '@/ui/BottomSheet';
import { Button } from '@/ui/kit';
import { TextField } from '@/ui/TextField';
import { theme } from '@/ui/theme';

interface CancelQuoteSheetProps {
  visible: boolean;
  busy: boolean;
  onConfirm: (reason: string) => void;
  onKeep: () => void;
}

/** Asks for the reason that stays with a cancelled quotation. */
export function CancelQuoteSheet({ visible, busy, onConfirm, onKeep }: CancelQuoteSheetProps) {
  const [reason, setReason] = useState('');
  useEffect(() => {
    if (visible) setReason('');
  }, [visible]);
  return (
    <BottomSheet visible={visible} firm onClose={onKeep}>
      <Text accessibilityRole="header" style={styles.title}>
        Cancel Quotation
      </Text>
      <Text style={styles.text}>
        The quotation stays in history with the reason recorded against it. Nothing is deleted.
      </Text>
      <TextField
        label="REASON (REQUIRED)"
        placeholder="e.g. Customer changed the specification"
        multiline
        value={reason}
        onChangeText={setReason}
      />
      <Button
        title={busy ? 'Cancelling...' : 'Cancel Quotation'}
        variant="danger"
        disabled={busy || !reason.trim()}
        onPress={() => onConfirm(reason)}
      />
      <Button title="Keep Quotation" variant="ghost" onPress={onKeep} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
  },
  text: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
});
