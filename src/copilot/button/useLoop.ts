import { useEffect, useState } from 'react';
import { Animated, Easing, Platform } from 'react-native';

/** An animated value that runs from 0 to 1 in `duration` milliseconds, over and over, on the phone's native driver. */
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
