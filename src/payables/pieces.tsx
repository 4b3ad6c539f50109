import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

const { colors, spacing, fontSize, fontWeight } = theme;

export const pieces = StyleSheet.create({
  fill: { flex: 1 },
  /** A bar's two buttons. The main one has the longer words. */
  sideAction: { flex: 2, paddingHorizontal: spacing.xs },
  mainAction: { flex: 3, paddingHorizontal: spacing.xs },
  /** A number and its badge, which moves below rather than break the number. */
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 4,
  },
  grow: { flexGrow: 1 },
  shrink: { flexShrink: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  spread: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.xs },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md, rowGap: 6 },
  stack: { gap: spacing.sm, padding: spacing.md },
  listed: { gap: 10, marginHorizontal: spacing.md, marginBottom: spacing.sm },
  search: { marginHorizontal: spacing.md, marginTop: spacing.sm },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.bold, color: colors.text.primary },
  text: { flexShrink: 1, fontSize: fontSize.sm, color: colors.text.primary },
  strong: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold, color: colors.text.primary },
  /** Beside a line's words, which give way: it is never broken. */
  amount: {
    flexShrink: 0,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.semibold,
    color: colors.text.primary,
  },
  hint: { flexShrink: 1, fontSize: 13, color: colors.text.secondary },
  small: { fontSize: fontSize.xs, color: colors.text.secondary },
});
