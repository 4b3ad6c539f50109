import { StyleSheet } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

/** A kind of supplier, address or document, as it is called and drawn. */
export interface Kind {
  value: string;
  label: string;
  icon: IconName;
  color: string;
}

export const AMBER = '#F59E0B';
export const PURPLE = '#9333EA';

const { colors, fontSize, fontWeight, spacing } = theme;

/** What the cards and forms of this room share. */
export const looks = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs },
  pair: { flexDirection: 'row', gap: spacing.sm },
  fill: { flex: 1 },
  /** Side by side where both are whole, else one under the other. */
  widePair: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  grow: { flexGrow: 1 },
  stack: { gap: spacing.sm },
  page: { flexGrow: 1, gap: spacing.sm, padding: spacing.md },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: colors.neutral.border },
  title: {
    flexShrink: 1,
    fontSize: fontSize.base,
    fontWeight: fontWeight.semibold,
    color: colors.text.primary,
  },
  text: { flexShrink: 1, fontSize: fontSize.sm, lineHeight: 20, color: colors.text.secondary },
  label: { fontSize: fontSize.sm, fontWeight: fontWeight.medium, color: colors.text.secondary },
  small: { fontSize: fontSize.xs, color: colors.text.secondary },
  pressed: { opacity: 0.7 },
});
