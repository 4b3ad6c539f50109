/*
 * Draws a title between two arrow buttons and keeps no period of its own. A press hands -1 or 1 to
 * `onStep`, and the title changes only when the parent passes another one. The `unit` goes only
 * into the spoken labels, such as "Previous week".
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useInk } from '../ink';
import { fontSize, fontWeight } from '../theme';
import { IconButton } from './IconButton';

interface PeriodBarProps {
  unit: 'week' | 'month';
  title: string;
  onStep: (step: 1 | -1) => void;
  /** Stands under the title. */
  children?: ReactNode;
}

/** The period that is shown, between the buttons for the one before and the one after. */
export function PeriodBar({ unit, title, onStep, children }: PeriodBarProps) {
  const { text, accent, veil } = useInk();
  // Spread into both arrows, where these two colours take the place of those that `IconButton`
  // would use from its default look.
  const arrow = { color: accent, background: veil };
  return (
    <View style={styles.bar}>
      <IconButton icon="chevron-back" label={`Previous ${unit}`} {...arrow} onPress={() => onStep(-1)} />
      <View style={styles.middle}>
        <Text accessibilityRole="header" style={[styles.title, { color: text }]}>
          {title}
        </Text>
        {children}
      </View>
      <IconButton icon="chevron-forward" label={`Next ${unit}`} {...arrow} onPress={() => onStep(1)} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 50 },
  middle: { flex: 1, alignItems: 'center', gap: 4 },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, textAlign: 'center' },
});
