import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardShown } from './useKeyboardShown';

/** The height of the phone's own buttons at the lower edge. The keyboard covers them while it shows. */
export function useLowerInset(): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardShown() ? 0 : bottom;
}
