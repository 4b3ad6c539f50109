/*
 * Frames its children in a card under a small title, which is announced as a header to screen
 * readers and put in capitals by the style, so callers can pass it in ordinary case.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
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

const styles = StyleSheet.create({
  title: {
    fontSize: theme.fontSize.xs,
    fontWeight: theme.fontWeight.semibold,
    letterSpacing: 0.5,
    textTransform: 'uppercase',
    color: theme.colors.text.secondary,
  },
});
