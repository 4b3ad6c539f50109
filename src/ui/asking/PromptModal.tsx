import { useState } from 'react';
import { KeyboardAvoidingView, type KeyboardTypeOptions, Modal, StyleSheet, Text, View } from 'react-native';
import { TextField } from '../fields/TextField';
import { Button, Card } from '../kit';
import { theme } from '../theme';

interface PromptModalProps {
  visible: boolean;
  title: string;
  message?: string;
  placeholder?: string;
  defaultValue?: string;
  keyboardType?: KeyboardTypeOptions;
  confirmLabel?: string;
  cancelLabel?: string;
  onCancel: () => void;
  /** Gets the text as it was typed. */
  onConfirm: (text: string) => void;
}

/** Asks for one line of text. It checks nothing and never hides itself: both are its caller's. */
export function PromptModal({ visible, ...prompt }: PromptModalProps) {
  return (
    <Modal
      transparent
      visible={visible}
      animationType="fade"
      statusBarTranslucent
      onRequestClose={prompt.onCancel}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.overlay}>
        {visible && <Prompt key={prompt.defaultValue} {...prompt} />}
      </KeyboardAvoidingView>
    </Modal>
  );
}

function Prompt({
  title,
  message,
  placeholder,
  defaultValue = '',
  keyboardType = 'default',
  confirmLabel = 'OK',
  cancelLabel = 'Cancel',
  onCancel,
  onConfirm,
}: Omit<PromptModalProps, 'visible'>) {
  const [text, setText] = useState(defaultValue);
  return (
    <Card style={styles.card}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {message ? <Text style={styles.message}>{message}</Text> : null}
      <TextField
        autoFocus
        selectTextOnFocus
        accessibilityLabel={title}
        placeholder={placeholder}
        keyboardType={keyboardType}
        value={text}
        onChangeText={setText}
      />
      <View style={styles.buttons}>
        <Button title={cancelLabel} variant="ghost" onPress={onCancel} />
        <Button title={confirmLabel} onPress={() => onConfirm(text)} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  overlay: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: theme.spacing.xl,
    backgroundColor: theme.colors.neutral.overlay,
  },
  card: { width: '100%', maxWidth: 400, gap: theme.spacing.sm, padding: theme.spacing.lg },
  title: { ...theme.typography.heading.small, color: theme.colors.text.primary },
  message: { ...theme.typography.body.small, color: theme.colors.text.secondary },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
