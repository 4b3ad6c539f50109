/*
 * Shows a spinner and one line of text, cut off when too long. The polite live region lets
 * Android's screen reader announce a new text without interrupting.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { night } from './night';

/** What the assistant is doing now. */
export function StatusLine({ text }: { text: string }) {
  return (
    <View aria-live="polite" style={styles.line}>
      <ActivityIndicator size="small" color={night.accent} />
      <Text numberOfLines={1} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, fontSize: 13, color: night.muted },
});
