import { useCallback, useRef, useState } from 'react';

/**
 * Runs an action once at a time: a second press while it is under way does nothing, even before the button is drawn busy.
 */
export function useSingleRun<Args extends unknown[]>(action: (...args: Args) => Promise<unknown>) {
  const running = useRef(false);
  const latest = useRef(action);
  latest.current = action;
  const [busy, setBusy] = useState(false);

  const run = useCallback(async (...args: Args) => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    try {
      await latest.current(...args);
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);

  return [run, busy] as const;
}
