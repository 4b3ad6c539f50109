/*
 * Keeps the button's resting corner and the animated position that shows it. The corner is state,
 * read from storage at the start and written after each drag. The position is one lasting value,
 * which the drag, the spring and changes of the area move without a new render. The pan handlers
 * are made only once, so they reach the present area, lock and callback through `latest`.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, Platform, useWindowDimensions } from 'react-native';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { BUTTON_SIZE, setTopCoveredByButton } from '@/ui/screen/floatingButton';
import { CORNERS, type Corner, isTop, nearestCorner, type Point, placeOf } from './corners';

const KEY = 'copilot.fab.corner.v1';
const DRAG_FROM = 10;

/** The button's corner, and the dragging to another one. The phone remembers it. */
export function useCorner({ locked, onDrag }: { locked: boolean; onDrag: () => void }) {
  const page = useWindowDimensions();
  const frame = useSafeAreaFrame();
  // Up to Android 14 the window's height lacks the system bars, under which the app reaches.
  const { width, height } = Platform.OS === 'web' ? page : frame;
  const { top, bottom } = useSafeAreaInsets();
  const area = useMemo(() => ({ width, height, top, bottom }), [width, height, top, bottom]);
  const [corner, setCorner] = useState<Corner>('br');
  const [position] = useState(() => new Animated.ValueXY(placeOf(corner, area)));
  const latest = useRef({ area, corner, locked, onDrag });
  latest.current = { area, corner, locked, onDrag };

  useEffect(() => position.setValue(placeOf(latest.current.corner, area)), [area, position]);
  useEffect(() => {
    AsyncStorage.getItem(KEY).then(
      (text) => {
        const stored = CORNERS.find((name) => name === text);
        // An unknown or absent name leaves the button in its first corner, "br".
        if (!stored) return;
        setCorner(stored);
        position.setValue(placeOf(stored, latest.current.area));
      },
      () => {},
    );
  }, [position]);

  useEffect(() => {
    // Only an upper corner reports covered space. The cleanup sets it back to 0 when the button
    // leaves the corner or goes away.
    if (!isTop(corner)) return;
    setTopCoveredByButton(placeOf(corner, area).y + BUTTON_SIZE);
    return () => setTopCoveredByButton(0);
  }, [corner, area]);

  const [{ panHandlers }] = useState(() => {
    let origin: Point = { x: 0, y: 0 };
    const moved = ({ dx, dy }: { dx: number; dy: number }) => ({ x: origin.x + dx, y: origin.y + dy });
    const settle = (point: Point) => {
      const nearest = nearestCorner(point, latest.current.area);
      setCorner(nearest);
      AsyncStorage.setItem(KEY, nearest).catch(() => {});
      const toValue = placeOf(nearest, latest.current.area);
      Animated.spring(position, { toValue, tension: 70, friction: 9, useNativeDriver: false }).start();
    };
    return PanResponder.create({
      // Capturing takes the touch away from the pressable inside the button. A move of up to 10
      // either way stays a press, and a locked button doesn't move.
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) =>
        !latest.current.locked && Math.max(Math.abs(dx), Math.abs(dy)) > DRAG_FROM,
      onPanResponderGrant() {
        latest.current.onDrag();
        // Stops a spring that still runs and drags on from where the button was caught; an older
        // origin would make it jump.
        position.stopAnimation((point) => {
          origin = point;
        });
      },
      onPanResponderMove: (_, gesture) => position.setValue(moved(gesture)),
      onPanResponderRelease: (_, gesture) => settle(moved(gesture)),
      // A drag that the system or another view takes over ends in a corner too, not halfway.
      onPanResponderTerminate: (_, gesture) => settle(moved(gesture)),
    });
  });

  return { corner, area, position, panHandlers };
}
