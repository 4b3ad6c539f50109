/*
 * Gives finance cards one set of row and text styles, with colours from the theme and the
 * struck-through one from the transaction looks.
 */
import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';
import { VOID } from './transactionLooks';

/**
 * Taken at load time, before the style sheet below is built from them.
 */
const { text, neutral } = theme.colors;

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
