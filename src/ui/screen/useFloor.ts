import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BUTTON_ROOM } from './floatingButton';
import { useTabBar } from './TabBarContext';

/** The `bottom` of a screen's own floating button: below the assistant's, or above it where the tab bar takes that room. */
export function useFloor(): number {
  const { bottom } = useSafeAreaInsets();
  return bottom + (useTabBar() ? BUTTON_ROOM : 16);
}
