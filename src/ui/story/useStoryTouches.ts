import { useMemo, useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder } from 'react-native';
import { SCREEN_WIDTH } from '../screen/screenWidth';
import { type StoryMove, SWIPE_SLOP, swipeMove, tapMove } from './gestures';

/** Turns the fingers on a story into moves, and tells when one rests on it. */
export function useStoryTouches(onMove: (move: StoryMove) => void) {
  const latest = useRef(onMove);
  latest.current = onMove;
  const [pressed, setPressed] = useState(false);
  const [swiping, setSwiping] = useState(false);
  // A quick tap goes down and up between two frames: only its count shows it.
  const [lifts, setLifts] = useState(0);

  const handlers = useMemo(() => {
    const touch = { dx: 0, dy: 0, swiped: false, scrolled: false };
    const make = (move: StoryMove | null) => move && latest.current(move);
    const swipes = PanResponder.create({
      onStartShouldSetPanResponderCapture: () => {
        touch.swiped = false;
        return false;
      },
      // Up and down belongs to a card that scrolls, but for a pull from its top.
      onMoveShouldSetPanResponderCapture: (_event, { dx, dy }) => {
        // The distances begin anew once the swipe is taken over.
        if (!touch.swiped) Object.assign(touch, { dx, dy });
        return Math.abs(dx) > Math.max(SWIPE_SLOP, Math.abs(dy)) || (dy > SWIPE_SLOP && !touch.scrolled);
      },
      onPanResponderGrant: () => {
        touch.swiped = true;
        setSwiping(true);
      },
      onPanResponderRelease: (_event, { dx, dy }) => {
        setSwiping(false);
        make(swipeMove(touch.dx + dx, touch.dy + dy));
      },
      onPanResponderTerminate: () => setSwiping(false),
    });
    return {
      swipeHandlers: swipes.panHandlers,
      card: {
        hold: () => setPressed(true),
        release: () => {
          setPressed(false);
          setLifts((count) => count + 1);
        },
        // A browser ends a swipe of the mouse with a click.
        tap: ({ nativeEvent }: GestureResponderEvent) =>
          touch.swiped || make(tapMove(nativeEvent.pageX, SCREEN_WIDTH)),
        scrolledTo: (offset: number) => {
          touch.scrolled = offset > 0;
        },
      },
    };
  }, []);

  return { held: pressed || swiping, lifts, ...handlers };
}
