import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { sumBy } from '@/ui/amounts/sums';
import { common } from './cards';

interface RingProps {
  parts: readonly { value: number; color: string }[];
  size: number;
  radius: number;
  stroke: number;
  track: string;
  /** The arcs get round ends and a little room between them. */
  round?: boolean;
  /** Stands in the middle. */
  children: ReactNode;
}

/** The parts of a whole as arcs, clockwise from twelve o'clock. Parts of 0 or less draw nothing. */
export function Ring({ parts, size, radius, stroke, track, round, children }: RingProps) {
  const drawn = parts.filter(({ value }) => value > 0);
  const around = 2 * Math.PI * radius;
  const lengthOf = (some: typeof parts) => sumBy(some, ({ value }) => value);
  const scale = around / lengthOf(drawn);
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke, fill: 'none' };
  return (
    <View style={[common.centred, { width: size, height: size }]}>
      <View style={styles.drawing}>
        <Svg width={size} height={size}>
          <Circle {...circle} stroke={track} />
          {drawn.map(({ value, color }, index) => (
            <Circle
              key={color}
              {...circle}
              stroke={color}
              strokeLinecap={round ? 'round' : 'butt'}
              strokeDasharray={[Math.max(0, value * scale - (round ? 1.5 : 0)), around]}
              strokeDashoffset={-lengthOf(drawn.slice(0, index)) * scale}
            />
          ))}
        </Svg>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  drawing: { ...StyleSheet.absoluteFill, transform: [{ rotate: '-90deg' }] },
});
