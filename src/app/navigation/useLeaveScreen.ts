import { useCallback, useRef } from 'react';
import { useAppNavigation } from './navigation';

/**
 * Closes the screen that calls it. If another screen has been opened above it meanwhile, that one stays, and the caller closes when it
 * comes back into view. So a form that was saved is never found open.
 */
export function useLeaveScreen() {
  const navigation = useAppNavigation();
  const isWaiting = useRef(false);
  return useCallback(() => {
    const leave = () => navigation.canGoBack() && navigation.goBack();
    if (navigation.isFocused()) return void leave();
    if (isWaiting.current) return;
    isWaiting.current = true;
    const stopWaiting = navigation.addListener('focus', () => {
      isWaiting.current = false;
      stopWaiting();
      leave();
    });
  }, [navigation]);
}
