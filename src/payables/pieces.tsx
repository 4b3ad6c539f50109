import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';

const { colors, spacing, fontSize, fontWeight } = theme;

/** A short text behind its icon. */
export const Fact = ({
  icon,
  color = colors.text.secondary,
  children,
}: {
  icon: FeatherName;
  color?: string;
  children: ReactNode;
}) => (
  <View style={styles.fact}>
    <Feather name={icon} size={14} color={color} />
    <Text style={[pieces.hint, { color }]}>{children}</Text>
  </View>
);

/** A value under its label. */
export const Labelled = ({
  label,
  value,
  color = colors.text.primary,
}: {
  label: string;
  value: string;
  color?: string;
}) => (
  <View style={styles.labelled}>
    <Text style={pieces.small}>{label}</Text>
    <Text style={[styles.value, { color }]}>{value}</Text>
  </View>
);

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
  hint: { flexShrink: 1, fontSize: 13, color: colors.text.secondary },
  small: { fontSize: fontSize.xs, color: colors.text.secondary },
});

const styles = StyleSheet.create({
  fact: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  labelled: { flexGrow: 1, flexShrink: 1, gap: 2 },
  value: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
});
