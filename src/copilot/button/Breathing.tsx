/*
 * Swells its children to 105 percent and back within each loop of 3.4 seconds.
 */
import type { ReactNode } from 'react';
import { Animated } from 'react-native';
import { useLoop } from './useLoop';

export function Breathing({ children }: { children: ReactNode }) {
  const scale = useLoop(3400).interpolate({ inputRange: [0, 0.5, 1], outputRange: [1, 1.05, 1] });
  return <Animated.View style={{ transform: [{ scale }] }}>{children}</Animated.View>;
}
