/*
 * Builds the layout and text styles that the front office's components share, with most measures
 * and colours taken from the theme. Components put them in style arrays with their own, where the
 * later entry wins. The name and detail texts may shrink, so that a long one gives way to its
 * neighbours in a row instead of pushing them out.
 */
import { StyleSheet } from 'react-native';
import { theme } from '@/ui/theme';

/**
 * Read once as the module loads: the styles keep the values that the theme has at that moment.
 */
const { colors, spacing, fontSize, fontWeight } = theme;

/** What the rows and cards of the front office have in common. */
export const common = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm, rowGap: 6 },
  spread: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.xs },
  fill: { flex: 1 },
  /** What stands above a list's rows. */
  head: {
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.xxs,
    paddingBottom: spacing.sm,
  },
  /** A list's row. */
  card: { gap: spacing.xs, marginHorizontal: spacing.md, marginBottom: 10 },
  name: {
    flexShrink: 1,
    fontSize: fontSize.base,
    fontWeight: fontWeight.semibold,
    color: colors.text.primary,
  },
  number: { fontSize: fontSize.sm, fontWeight: fontWeight.bold, color: colors.brand.primaryDark },
  detail: { flexShrink: 1, fontSize: fontSize.sm, color: colors.text.secondary },
  small: { fontSize: fontSize.xs, color: colors.text.secondary },
  italic: { fontStyle: 'italic' },
  pressed: { opacity: 0.7 },
});
