import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BUTTON_ROOM } from './floatingButton';
import { useTabBar } from './TabBarContext';

/** The distance from the lower edge for a screen's own floating button, such as "add", so that it doesn't cover the assistant's button. */
export function useAddButtonBottom(): number {
  const { bottom } = useSafeAreaInsets();
  return bottom + (useTabBar() ? BUTTON_ROOM : 16);
}
