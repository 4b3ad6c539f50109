/*
 * Puts a text field and two buttons in a dialog, and hands over the text on confirming. The text
 * lives in an inner component that is drawn only while the prompt is visible, so it is dropped on
 * hiding.
 */
import { useState } from 'react';
import { type KeyboardTypeOptions, StyleSheet, View } from 'react-native';
import { TextField } from '../fields/TextField';
import { Button } from '../kit';
import { theme } from '../theme';
import { Dialog } from './Dialog';
import { SheetHead } from './SheetHead';

interface PromptModalProps {
  visible: boolean;
  title: string;
  message?: string;
  placeholder?: string;
  /**
   * A new default while the prompt is open changes the `key`, which mounts the field anew and
   * replaces what was typed.
   */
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
  // `firm` keeps a stray tap beside the card from discarding the typed text; the back button still
  // cancels.
  return (
    <Dialog firm visible={visible} onClose={prompt.onCancel}>
      {visible && <Prompt key={prompt.defaultValue} {...prompt} />}
    </Dialog>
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
  // The default is read on mounting only: with "10" given and "12" typed, hiding and showing the
  // prompt brings back "10".
  const [text, setText] = useState(defaultValue);
  return (
    <>
      <SheetHead title={title} message={message} />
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
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
