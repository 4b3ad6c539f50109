/*
 * Gathers the text and layout styles that rows, cards and list heads share, together with a small
 * bordered tag for a code. Spacing, font sizes and colours come mostly from the theme.
 */
import { StyleSheet, Text } from 'react-native';
import { theme } from '@/ui/theme';

const { colors, spacing, fontSize, fontWeight } = theme;

/**
 * Draws nothing for null or an empty string, so a caller can pass a missing code without checking
 * it first.
 */
export const CodeTag = ({ code }: { code: string | null }) =>
  code ? <Text style={styles.code}>{code}</Text> : null;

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

/**
 * Does not shrink, so the code stays whole beside a longer text.
 */
const styles = StyleSheet.create({
  code: {
    flexShrink: 0,
    paddingHorizontal: 5,
    paddingVertical: 1,
    borderWidth: 1,
    borderRadius: 4,
    borderColor: colors.neutral.border,
    fontSize: 11,
    color: colors.text.secondary,
  },
});
