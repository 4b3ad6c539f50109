/*
 * Draws a title between two arrows that step a week or a month back or forth. It holds no period
 * itself: the owner handles the step and passes the new title.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from './IconButton';
import { look } from './look';

interface PeriodBarProps {
  /**
   * Only words the arrows for screen readers, as in "Previous week".
   */
  unit: 'week' | 'month';
  title: string;
  onStep: (step: 1 | -1) => void;
  /**
   * Drawn centred under the title.
   */
  children?: ReactNode;
}

export const PeriodBar = ({ unit, title, onStep, children }: PeriodBarProps) => (
  <View style={[look.spread, styles.bar]}>
    <IconButton icon="chevron-left" label={`Previous ${unit}`} onPress={() => onStep(-1)} />
    <View style={styles.middle}>
      <Text accessibilityRole="header" style={[look.title, look.white]}>
        {title}
      </Text>
      {children}
    </View>
    <IconButton icon="chevron-right" label={`Next ${unit}`} onPress={() => onStep(1)} />
  </View>
);

const styles = StyleSheet.create({ bar: { minHeight: 50 }, middle: { alignItems: 'center', gap: 4 } });
