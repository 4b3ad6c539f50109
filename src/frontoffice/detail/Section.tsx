import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { common } from '../parts';

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <Card style={common.card}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {children}
  </Card>
);

/** A few figures side by side, each over its name. */
export const Figures = ({
  figures,
}: {
  figures: { label: string; value: string | number; color?: string }[];
}) => (
  <View style={common.row}>
    {figures.map(({ label, value, color = theme.colors.text.primary }) => (
      <View key={label} style={styles.figure}>
        <Text style={[styles.value, { color }]}>{value}</Text>
        <Text style={styles.title}>{label}</Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  title: {
    fontSize: theme.fontSize.xs,
    fontWeight: theme.fontWeight.semibold,
    letterSpacing: 0.5,
    textTransform: 'uppercase',
    color: theme.colors.text.secondary,
  },
  figure: { flexGrow: 1, flexShrink: 1, alignItems: 'center', gap: 2 },
  value: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.bold, textAlign: 'center' },
});
