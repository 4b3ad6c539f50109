/*
 * Draws a small label above its bolder value, as one cell of a row whose cells grow and shrink to
 * share the width.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { theme } from '../theme';

interface LabelledProps {
  label: string;
  /**
   * Is placed inside a `Text`, so it takes on the value's font and colour.
   */
  value: ReactNode;
  /** The value's. */
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A value under its label, sharing a row with others. */
export const Labelled = ({ label, value, color = theme.colors.text.primary, style }: LabelledProps) => (
  <View style={[styles.labelled, style]}>
    <Text style={styles.label}>{label}</Text>
    <Text style={[styles.value, { color }]}>{value}</Text>
  </View>
);

/**
 * Equally wide digits keep a changing number from shifting.
 */
const styles = StyleSheet.create({
  labelled: { flexGrow: 1, flexShrink: 1, gap: 2 },
  label: { fontSize: 12, color: theme.colors.text.secondary },
  value: { fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
