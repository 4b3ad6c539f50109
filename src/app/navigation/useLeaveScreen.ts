import { useCallback, useRef } from 'react';
import { useAppNavigation } from './navigation';

/**
 * Goes back, but only from the screen that asks: a late answer never closes the screen opened since. The one that asked then
 * goes when it comes into view again, so that nobody finds a form there that has been saved.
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
