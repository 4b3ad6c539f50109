import { type Finisher, finishOwedWork, onWorkLeft } from './owedWork';

const FIRST_WAIT_MS = 2_000;
const LONGEST_WAIT_MS = 8_000;

/**
 * Finishes owed work now and whenever some is left, trying until the network is back, and then has told what was refused. Sends
 * nothing while nothing is owed.
 */
export function watchOwedWork(finishers: Record<string, Finisher>, tellRefused?: () => Promise<void>) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isStopped = false;

  function lookAfter(wait: number) {
    if (isStopped) return;
    clearTimeout(timer);
    timer = setTimeout(async () => {
      const isDone = await finishOwedWork(finishers).catch((error) => {
        console.error('Error finishing owed work:', error);
        return false;
      });
      if (!isStopped) await tellRefused?.().catch(console.error);
      if (!isDone) lookAfter(Math.min(2 * wait || FIRST_WAIT_MS, LONGEST_WAIT_MS));
    }, wait);
  }

  const stopListening = onWorkLeft(() => lookAfter(FIRST_WAIT_MS));
  lookAfter(0);
  return {
    lookNow: () => lookAfter(0),
    stop() {
      isStopped = true;
      clearTimeout(timer);
      stopListening();
    },
  };
}
