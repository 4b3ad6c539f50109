import { useEffect } from 'react';
import { AppState } from 'react-native';
import type { Finisher } from '../backend/once/owedWork';
import { watchOwedWork } from '../backend/once/watchOwedWork';
import { useAppSelector } from '../store';

/** While a company is signed in: finishes what a gap in the network or the end of the app has left undone for it. */
export function useOwedWork(finishers: Record<string, Finisher> | undefined) {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  useEffect(() => {
    if (!companyId || !finishers) return;
    const watch = watchOwedWork(finishers);
    const foreground = AppState.addEventListener('change', (state) => state === 'active' && watch.lookNow());
    return () => {
      foreground.remove();
      watch.stop();
    };
  }, [companyId, finishers]);
}
