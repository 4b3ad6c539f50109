import { useMemo } from 'react';
import { Animated, type NativeScrollEvent, type NativeSyntheticEvent, Platform } from 'react-native';
import { followScroll, restingTrack } from './scrollHide';

export type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** A bar that slides away with the scroll: `progress` runs from 0 (shown) to 1 (hidden). */
export function useScrollHide() {
  return useMemo(() => {
    const progress = new Animated.Value(0);
    let track = restingTrack;

    const moveTo = (next: typeof track) => {
      const turned = next.hidden !== track.hidden;
      track = next;
      if (!turned) return;
      Animated.spring(progress, {
        toValue: track.hidden ? 1 : 0,
        tension: 80,
        friction: 12,
        useNativeDriver: Platform.OS !== 'web',
      }).start();
    };

    return {
      progress,
      onScroll: ({ nativeEvent }: ScrollEvent) =>
        moveTo(
          followScroll(track, {
            offset: nativeEvent.contentOffset.y,
            contentHeight: nativeEvent.contentSize.height,
            visibleHeight: nativeEvent.layoutMeasurement.height,
          }),
        ),
      /** Another list comes up: the bar returns, and that list's first event only tells where it stands. */
      show: () => moveTo({ offset: null, hidden: false, travel: 0 }),
    };
  }, []);
}

/** The style of a header of this height that leaves by the upper edge, its shadow too, as `progress` runs to 1. */
export const slidingUp = (progress: Animated.Value | undefined, height: number) => ({
  transform: [
    { translateY: progress?.interpolate({ inputRange: [0, 1], outputRange: [0, -(height + 12)] }) ?? 0 },
  ],
});
