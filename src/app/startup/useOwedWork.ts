import { useEffect } from 'react';
import { AppState } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { type Finisher, refusedWork } from '../backend/once/owedWork';
import { watchOwedWork } from '../backend/once/watchOwedWork';
import { useAppSelector } from '../store';

/** What it means that work of a kind can't be finished. */
const LEFT_OPEN: Record<string, string> = {
  posting: 'A receipt or payment could not be carried into invoice and accounts',
  stock: 'A stock change could not be completed',
};

function wordsFor(kind: string, refusal: string): string {
  if (kind === 'step')
    return `A step of a guide, which waited on this phone, was not accepted: ${refusal}\n\nOpen the guide to see where it stands.`;
  return `${LEFT_OPEN[kind] ?? 'Earlier work could not be finished'}: ${refusal}\n\nPlease tell your accountant.`;
}

/** Told again at every start, until its user has read it. */
async function tellRefused() {
  for (const { kind, refusal, acknowledge } of await refusedWork()) {
    showAlert('Not Finished', wordsFor(kind, refusal), [{ text: 'OK', onPress: () => void acknowledge() }]);
  }
}

/** While a company is signed in: finishes what a gap in the network or the end of the app has left undone for it. */
export function useOwedWork(finishers: Record<string, Finisher> | undefined) {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  useEffect(() => {
    if (!companyId || !finishers) return;
    const watch = watchOwedWork(finishers, tellRefused);
    const foreground = AppState.addEventListener('change', (state) => state === 'active' && watch.lookNow());
    return () => {
      foreground.remove();
      watch.stop();
    };
  }, [companyId, finishers]);
}
