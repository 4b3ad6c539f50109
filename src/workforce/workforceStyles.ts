import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

const { text, semantic } = theme.colors;

/** The styles that the workforce screens share. */
export const workforceStyles = StyleSheet.create({
  /** Around a card in a list. */
  listed: { paddingHorizontal: 16, paddingBottom: 12 },
  page: { gap: 12, padding: 16 },
  stack: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  spread: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  half: { flexBasis: '45%', flexGrow: 1 },
  fill: { flex: 1, minWidth: 0 },
  /** For a button with an icon that shares its row: the label must fit a narrow phone. */
  sharing: { flexGrow: 1, paddingHorizontal: 8 },
  title: { flexShrink: 1, fontSize: 16, fontWeight: '600', color: text.primary },
  body: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: text.primary },
  hint: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: text.secondary },
  small: { fontSize: 12, fontWeight: '600', color: text.secondary },
  figure: { fontSize: 24, fontWeight: '700', color: text.primary, fontVariant: ['tabular-nums'] },
  white: { color: text.inverse },
  centred: { textAlign: 'center' },
  refusal: { padding: 10, borderRadius: 8, backgroundColor: semantic.dangerSoft },
  danger: { color: semantic.danger },
});
