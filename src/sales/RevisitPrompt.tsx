import { useState } from 'react';
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/ui/kit';
import { TextField } from '@/ui/TextField';
import { theme } from '@/ui/theme';

interface RevisitPromptProps {
  customerName: string;
  onCancel: () => void;
  onStart: (reason: string) => void;
}

/** Asks why a customer with an open session gets a second one. */
export function RevisitPrompt({ customerName, onCancel, onStart }: RevisitPromptProps) {
  const [reason, setReason] = useState('');
  return (
    <Modal
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onCancel}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.root}>
        <Pressable accessible={false} style={styles.backdrop} onPress={onCancel} />
        <View accessibilityViewIsModal style={styles.sheet}>
          <Text accessibilityRole="header" style={styles.title}>
            Why a second visit?
          </Text>
          <Text style={styles.message}>
            {`${customerName} already has a session open today. Recording the reason keeps a genuine return visit apart from an accidental double entry.`}
          </Text>
          <TextField
            multiline
            autoFocus
            accessibilityLabel="Reason"
            placeholder="e.g. returned with spouse to confirm the order"
            value={reason}
            onChangeText={setReason}
          />
          <View style={styles.buttons}>
            <Button title="Cancel" variant="ghost" onPress={onCancel} />
            <Button
              title="Start new visit"
              disabled={!reason.trim()}
              onPress={() => onStart(reason.trim())}
            />
          </View>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, justifyContent: 'center', padding: theme.spacing.lg },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: theme.colors.neutral.overlay },
  sheet: {
    width: '100%',
    maxWidth: 420,
    alignSelf: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.lg,
    borderRadius: theme.radius.xl,
    backgroundColor: theme.colors.neutral.white,
  },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  message: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
