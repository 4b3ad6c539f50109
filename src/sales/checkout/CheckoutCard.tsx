/*
 * Lays out a titled card, with the title marked as a header for screen readers and an optional
 * element beside it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';

interface CheckoutCardProps {
  title: string;
  /** At the right of the title. */
  aside?: ReactNode;
  children: ReactNode;
}

/** One of checkout's sections. */
export function CheckoutCard({ title, aside, children }: CheckoutCardProps) {
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {aside}
      </View>
      {children}
    </Card>
  );
}

/**
 * `space-between` pushes `aside` to the right edge; without one, the title simply stays at the
 * left. The gap on the card separates the title row from the content.
 */
const styles = StyleSheet.create({
  card: { gap: theme.spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
});
