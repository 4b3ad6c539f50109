import { useRef, useState } from 'react';
import { Animated, Dimensions, PanResponder, type PanResponderCallbacks, Platform } from 'react-native';

interface Swipe {
  /** Released beyond so many points, or faster than so many a millisecond, the view goes. */
  distance: number;
  speed: number;
  /** Which touches it takes. */
  takes: PanResponderCallbacks;
}

/** A view that follows a finger downward and slides out of the window. Each of the swipes gets its handlers. */
export function useSwipeDown(slideMs: number, onGone: () => void, swipes: Swipe[]) {
  const gone = useRef(onGone);
  gone.current = onGone;
  const [swiping] = useState(() => {
    const offset = new Animated.Value(0);
    const slide = (toValue: number, duration: number) =>
      Animated.timing(offset, { toValue, duration, useNativeDriver: Platform.OS !== 'web' });
    const handlers = swipes.map(
      ({ distance, speed, takes }) =>
        PanResponder.create({
          ...takes,
          onPanResponderTerminationRequest: () => false,
          onPanResponderMove: (_, { dy }) => offset.setValue(Math.max(0, dy)),
          onPanResponderRelease: (_, { dy, vy }) =>
            dy > distance || vy > speed
              ? slide(Dimensions.get('window').height, slideMs).start(() => gone.current())
              : slide(0, 200).start(),
          onPanResponderTerminate: () => slide(0, 200).start(),
        }).panHandlers,
    );
    return { handlers, moved: { transform: [{ translateY: offset }] } };
  });
  return swiping;
}
