import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '../buttons/IconButton';
import { TextField, type TextFieldProps } from './TextField';

interface MessageInputProps extends Omit<TextFieldProps, 'style' | 'frameStyle' | 'containerStyle'> {
  value: string;
  /** What a screen reader calls the send button. */
  sendLabel: string;
  onSend: () => void;
  /** The last message is still on its way. */
  busy: boolean;
  /** Conversations are held on dark screens, each with a palette of its own. */
  colors: { text: string; hint: string; field: string; edge: string; send: string };
  /** A button in front of the field. */
  before?: ReactNode;
}

/** A field for a message, and the button that sends it once there is something to send. */
export const MessageInput = ({ sendLabel, onSend, busy, colors, before, ...field }: MessageInputProps) => (
  <View style={styles.row}>
    {before}
    <TextField
      {...field}
      placeholderTextColor={colors.hint}
      containerStyle={styles.field}
      frameStyle={[styles.frame, { borderColor: colors.edge, backgroundColor: colors.field }]}
      style={[styles.input, { color: colors.text }]}
    />
    <IconButton
      look="solid"
      icon="arrow-up"
      label={sendLabel}
      background={colors.send}
      disabled={busy || !field.value.trim()}
      onPress={onSend}
    />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { flex: 1 },
  frame: { minHeight: 44, paddingHorizontal: 14, borderRadius: 22 },
  input: { minHeight: 42, maxHeight: 100, fontSize: 14 },
});
