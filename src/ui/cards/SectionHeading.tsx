/*
 * Draws a heading row: an optional icon, the title, and whatever the caller places at the right
 * end.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { onGround } from '../ink';
import { theme } from '../theme';

interface SectionHeadingProps {
  title: string;
  /**
   * Changes only the look, through the style, so pass the title in normal spelling.
   */
  capitals?: boolean;
  icon?: ReactNode;
  /** Stands at the right end: a count or a link. */
  children?: ReactNode;
}

/** Heads the cards below it, on the screen's ground. */
export function SectionHeading({ title, capitals, icon, children }: SectionHeadingProps) {
  return (
    <View style={styles.row}>
      {icon}
      <Text accessibilityRole="header" style={[styles.title, capitals && styles.capitals]}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/**
 * The title's `flex: 1` takes the free width, which pushes the children to the right edge and lets
 * a long title wrap before them.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    minHeight: 24,
    paddingHorizontal: theme.spacing.xxs,
  },
  title: {
    flex: 1,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: theme.fontWeight.semibold,
    color: onGround.text,
  },
  capitals: { fontSize: 13, letterSpacing: 0.8, textTransform: 'uppercase' },
});
