import { useEffect, useState } from 'react';
import { Animated, Easing, Platform } from 'react-native';

/** Runs from 0 to 1 in so many milliseconds, over and over. A single timing loops on a phone without the script's help. */
export function useLoop(duration: number) {
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const loop = Animated.loop(
      Animated.timing(progress, {
        toValue: 1,
        duration,
        easing: Easing.linear,
        useNativeDriver: Platform.OS !== 'web',
        isInteraction: false,
      }),
    );
    loop.start();
    return () => loop.stop();
  }, [progress, duration]);
  return progress;
}
