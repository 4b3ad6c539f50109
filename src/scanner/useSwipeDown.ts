import { useRef, useState } from 'react';
import { Animated, Dimensions, PanResponder, type PanResponderCallbacks, Platform } from 'react-native';

interface Swipe {
  /** The view closes when the finger has moved down by so many points, or faster than so many points a millisecond. */
  distance: number;
  speed: number;
  /** Decides which touches start the swipe. */
  takes: PanResponderCallbacks;
}

/** Lets the user close a view by swiping it down. Answers the handlers of each swipe and the style that moves the view. */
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
