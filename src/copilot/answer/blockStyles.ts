import { StyleSheet } from 'react-native';
import { eyebrow, night } from '../night';

/** The styles that the blocks of an answer share. */
export const look = StyleSheet.create({
  card: {
    gap: 6,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: night.line,
    backgroundColor: night.card,
  },
  stack: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  eyebrow,
  title: { flexShrink: 1, fontSize: 14, fontWeight: '700', color: night.bright },
  text: { fontSize: 13, lineHeight: 18, color: night.text },
  muted: { fontSize: 12, color: night.muted },
  source: { flexShrink: 1, fontSize: 11, fontStyle: 'italic', color: night.muted },
});
