/*
 * Draws the two marks that show while the button listens: a ring that spreads from the button and
 * a chip with a hint. The chip takes its place from `placeOf`, as the button does, so the two stay
 * together in each corner. Both let touches through to what lies beneath.
 */
import { Animated, StyleSheet, Text, View } from 'react-native';
import { BUTTON_SIZE } from '@/ui/screen/floatingButton';
import { theme } from '@/ui/theme';
import { night } from '../night';
import { type Area, type Corner, isLeft, isTop, MARGIN, placeOf } from './corners';
import { useLoop } from './useLoop';

/**
 * The ring has faded to nothing when it reaches 2.2 times its size, so its jump back to the start
 * isn't seen.
 */
export function ListeningRing() {
  const progress = useLoop(1100);
  const between = (...outputRange: number[]) => progress.interpolate({ inputRange: [0, 1], outputRange });
  return (
    <Animated.View
      style={[styles.ring, { opacity: between(0.55, 0), transform: [{ scale: between(1, 2.2) }] }]}
    />
  );
}

/** Stands beside the button, towards the middle of the screen. */
export function ListeningChip({ corner, area }: { corner: Corner; area: Area }) {
  const { y } = placeOf(corner, area);
  // In a lower corner the chip is measured from the window's bottom edge: with a height of 800 and
  // `y` at 700, `bottom` is 112, which is 12 above the button.
  const place = isTop(corner) ? { top: y + BUTTON_SIZE + 12 } : { bottom: area.height - y + 12 };
  return (
    <View style={[styles.chip, place, isLeft(corner) ? { left: MARGIN } : { right: MARGIN }]}>
      <View style={styles.dot} />
      <Text style={styles.text}>Listening… release to ask</Text>
    </View>
  );
}

const { danger } = theme.colors.semantic;

const styles = StyleSheet.create({
  ring: {
    ...StyleSheet.absoluteFill,
    pointerEvents: 'none',
    borderRadius: BUTTON_SIZE / 2,
    backgroundColor: danger,
  },
  chip: {
    position: 'absolute',
    pointerEvents: 'none',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 18,
    backgroundColor: night.ground,
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: danger },
  text: { fontSize: 13, fontWeight: '600', color: night.bright },
});
