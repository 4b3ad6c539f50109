/*
 * Holds the pieces that finance cards share: a badge for attachments and a sheet of text and row
 * styles. The badge is coloured by its caller, whereas the styles take their colours from the
 * theme and, for voided amounts, from the looks module.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/ui/theme';
import { VOID } from './looks';

/**
 * Read once when the module loads, so the styles below keep these colours from then on.
 */
const { text, neutral } = theme.colors;

/**
 * Being accessible as a whole, the badge is announced by its label.
 */
export const Paperclip = ({ color, background }: { color: string; background: string }) => (
  <View
    accessible
    accessibilityLabel="Has attachments"
    style={[styles.clip, { backgroundColor: background }]}
  >
    <Feather name="paperclip" size={12} color={color} />
  </View>
);

/** What the cards of the finance screens have in common. */
export const cardStyle = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  fill: { flex: 1, gap: 2 },
  title: { flexShrink: 1, fontSize: 15, fontWeight: '600', color: text.primary },
  text: { fontSize: 14, color: text.primary },
  hint: { flexShrink: 1, fontSize: 12.5, color: text.secondary },
  amount: { fontSize: 17, fontWeight: '700', fontVariant: ['tabular-nums'], color: text.primary },
  void: { color: VOID, textDecorationLine: 'line-through' },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: neutral.border },
});

const styles = StyleSheet.create({
  clip: { padding: 5, borderRadius: 8 },
});
