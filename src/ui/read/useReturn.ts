import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';

/**
 * Calls back when the screen comes to the front again. While it is in front, a return of the app counts too: with `toAppToo` every one, else
 * only one on another day, since what was due today is overdue by then. What stands outside a navigator is always in front.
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
    let day = deviceToday();
    const listener = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      const isOtherDay = day !== deviceToday();
      day = deviceToday();
      if ((toAppToo || isOtherDay) && (navigation?.isFocused() ?? true)) latest.current();
    });
    return () => listener.remove();
  }, [navigation, toAppToo]);
}
