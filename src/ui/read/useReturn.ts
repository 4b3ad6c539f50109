import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useRef } from 'react';
import { AppState } from 'react-native';

/**
 * Calls back when the screen comes to the front again and, if asked, when the app does while the screen is in front.
 * What stands outside a navigator is always in front.
 */
export function useReturn(onReturn: () => void, toAppToo: boolean) {
  const navigation = useContext(NavigationContext);
  const latest = useRef(onReturn);
  latest.current = onReturn;

  useEffect(() => {
    if (!navigation) return;
    let away = !navigation.isFocused();
    const stopBlur = navigation.addListener('blur', () => {
      away = true;
    });
    const stopFocus = navigation.addListener('focus', () => {
      if (away) latest.current();
      away = false;
    });
    return () => {
      stopBlur();
      stopFocus();
    };
  }, [navigation]);

  useEffect(() => {
    if (!toAppToo) return;
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active' && (navigation?.isFocused() ?? true)) latest.current();
    });
    return () => listener.remove();
  }, [navigation, toAppToo]);
}
