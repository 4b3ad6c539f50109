/*
 * Draws a horizontal bar filled to a percentage, and describes it to a screen reader only when a
 * label is given.
 */
import { StyleSheet, View } from 'react-native';
import { theme } from '../theme';

interface ProgressBarProps {
  percent: number;
  /** For a screen reader. Without one the bar only pictures a figure that stands beside it. */
  label?: string;
  color?: string;
  track?: string;
}

export function ProgressBar({
  percent,
  label,
  color = theme.colors.brand.primary,
  track = theme.colors.neutral.border,
}: ProgressBarProps) {
  // Keeps the width within the track: -5 gives 0, 130 gives 100, and NaN becomes 0.
  const filled = Math.max(0, Math.min(100, percent || 0));
  return (
    <View
      {...(label && {
        accessible: true,
        role: 'progressbar',
        'aria-label': label,
        'aria-valuenow': percent,
        'aria-valuemin': 0,
        'aria-valuemax': 100,
      })}
      style={[styles.rounded, { backgroundColor: track }]}
    >
      <View style={[styles.rounded, { width: `${filled}%`, height: 6, backgroundColor: color }]} />
    </View>
  );
}

/**
 * The track has no height of its own; the fill's 6 keeps it visible even at 0 percent.
 */
const styles = StyleSheet.create({ rounded: { overflow: 'hidden', borderRadius: 4 } });
