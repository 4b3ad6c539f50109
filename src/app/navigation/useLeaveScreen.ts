import { useCallback } from 'react';
import { useAppNavigation } from './navigation';

/** Goes back, but only from the screen that asks: a late answer never closes the screen opened since. */
export function useLeaveScreen() {
  const navigation = useAppNavigation();
  return useCallback(() => {
    if (navigation.isFocused() && navigation.canGoBack()) navigation.goBack();
  }, [navigation]);
}
