/*
 * Holds the card, row and text styles that the runner's components share.
 */
import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

const { colors } = theme;

export const INDIGO = '#4f46e5';

/**
 * The card's border has the colour of its background, so the current step can show it in another
 * colour without its content shifting.
 */
export const look = StyleSheet.create({
  card: {
    gap: 10,
    padding: 14,
    borderWidth: 2,
    borderRadius: 12,
    borderColor: colors.neutral.white,
    backgroundColor: colors.neutral.white,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  wraps: { flexWrap: 'wrap' },
  fills: { flex: 1 },
  title: { fontSize: 15, fontWeight: '600', color: colors.text.primary },
  text: { fontSize: 14, lineHeight: 20, color: colors.text.secondary },
});
