import { useEffect, useReducer } from 'react';
import { AppState } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';

/** The phone's present day, for a screen that lives for days: it is drawn anew at midnight and when the app returns. */
export function useDeviceToday(): string {
  const [looks, lookAgain] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every look sets the alarm anew.
  useEffect(() => {
    const now = new Date();
    const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
    const alarm = setTimeout(lookAgain, midnight.getTime() - now.getTime());
    const returns = AppState.addEventListener('change', (state) => state === 'active' && lookAgain());
    return () => {
      clearTimeout(alarm);
      returns?.remove();
    };
  }, [looks]);
  return deviceToday();
}
