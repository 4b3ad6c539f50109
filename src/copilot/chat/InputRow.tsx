import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { night } from '../night';

interface InputRowProps {
  text: string;
  busy: boolean;
  onChange: (text: string) => void;
  onSend: () => void;
  onMicPress?: () => void;
}

export function InputRow({ text, busy, onChange, onSend, onMicPress }: InputRowProps) {
  const cannotSend = busy || !text.trim();
  return (
    <View style={styles.row}>
      {onMicPress && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Ask by voice"
          disabled={busy}
          style={[styles.button, busy && styles.dimmed]}
          onPress={onMicPress}
        >
          <Ionicons name="mic" size={20} color={night.accent} />
        </Pressable>
      )}
      <TextInput
        value={text}
        editable={!busy}
        placeholder="Ask VORKA anything…"
        placeholderTextColor={night.muted}
        returnKeyType="send"
        style={styles.field}
        onChangeText={onChange}
        onSubmitEditing={onSend}
      />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Send"
        disabled={cannotSend}
        style={[styles.button, styles.send, cannotSend && styles.dimmed]}
        onPress={onSend}
      >
        <Ionicons name="arrow-up" size={20} color={night.bright} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: {
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 22,
    borderColor: night.line,
    fontSize: 15,
    color: night.bright,
    backgroundColor: night.card,
  },
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: night.card,
  },
  send: { backgroundColor: night.accentFill },
  dimmed: { opacity: 0.4 },
});
