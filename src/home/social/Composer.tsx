import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { feedColors, feedLayout } from '../feedTheme';
import { sendDraft } from './comments';
import { changeDraft, type Subject, useDraft } from './drafts';

export function Composer({ subject }: { subject: Subject }) {
  const { text, sending } = useDraft(subject);
  const disabled = sending || !text.trim();
  return (
    <View style={feedLayout.row}>
      <TextInput
        multiline
        accessibilityLabel="Comment"
        placeholder="Add a comment…"
        placeholderTextColor={feedColors.textMuted}
        maxLength={2000}
        value={text}
        onChangeText={(typed) => changeDraft(subject, { text: typed })}
        style={[feedLayout.panel, styles.box]}
      />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Send comment"
        disabled={disabled}
        onPress={() => sendDraft(subject)}
        style={[styles.send, disabled && styles.disabled]}
      >
        <Ionicons name="arrow-up" size={20} color={feedColors.ctaOnAccent} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flex: 1, maxHeight: 100, fontSize: 14, color: feedColors.textPrimary },
  send: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: feedColors.ctaBackground,
  },
  disabled: { opacity: 0.4 },
});
