/*
 * Draws grey placeholders that pulse while content loads. SkeletonCard owns the animation, and the
 * grid and the chart only give it sizes, so each card runs a loop of its own from mount to
 * unmount.
 */
import { useEffect, useState } from 'react';
import {
  Animated,
  type DimensionValue,
  Platform,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { SCREEN_WIDTH } from '../screen/screenWidth';

/**
 * Capped for wide screens: a width of 390 stays 390, and 1024 becomes 430.
 */
const CONTENT_WIDTH = Math.min(SCREEN_WIDTH, 430);

interface SkeletonCardProps {
  width?: DimensionValue;
  height?: number;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
}

/** Stands in for a card that is still loading. */
export function SkeletonCard({ width = '100%', height = 90, borderRadius = 16, style }: SkeletonCardProps) {
  // Made once in a state initialiser, so a new render doesn't restart the fade.
  const [opacity] = useState(() => new Animated.Value(0.3));
  useEffect(() => {
    // The web has no native animation driver, so there the fade runs in JavaScript.
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: 1200, useNativeDriver: Platform.OS !== 'web' });
    // Ends at 0.3, where it began, so the loop repeats without a jump, every 2.4 seconds.
    const loop = Animated.loop(Animated.sequence([fade(0.6), fade(0.3)]));
    loop.start();
    return () => loop.stop();
  }, [opacity]);
  return (
    <View style={[styles.card, { width, height, borderRadius }, style]}>
      <Animated.View style={[styles.fill, { borderRadius, opacity }]} />
    </View>
  );
}

const KPI_CARDS = ['1', '2', '3', '4', '5', '6'];

/** No screen uses it yet. Two rows of three figures. */
export function SkeletonKPIGrid() {
  // Takes off 16 of padding on both sides and two gaps of 10: at 390 a card is 338 / 3, about
  // 112.7 wide.
  return (
    <View style={styles.grid}>
      {KPI_CARDS.map((card) => (
        <SkeletonCard key={card} width={(CONTENT_WIDTH - 32 - 20) / 3} height={95} />
      ))}
    </View>
  );
}

/** No screen uses it yet. */
export function SkeletonChart({ width = CONTENT_WIDTH - 32 }: { width?: DimensionValue }) {
  return <SkeletonCard width={width} height={120} borderRadius={18} style={styles.chart} />;
}

const styles = StyleSheet.create({
  card: { backgroundColor: '#E5E7EB', overflow: 'hidden' },
  fill: { flex: 1, backgroundColor: '#F3F4F6' },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 10,
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
  },
  chart: { marginHorizontal: 16, marginTop: 8, marginBottom: 12 },
});
