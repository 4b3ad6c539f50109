const PATIENCE_MS = 3000;

/**
 * For a screen that has stayed although the browser went back. The navigator sends the browser forward again, but only once:
 * further backs that get in before that would leave its history short, and a later back would leave the app from the middle of
 * the work.
 */
export function keepAddress(path: string) {
  if (location.pathname === path) return;
  const goOn = (event: PopStateEvent) => {
    if (location.pathname === path) return removeEventListener('popstate', goOn, true);
    event.stopImmediatePropagation();
    history.forward();
  };
  addEventListener('popstate', goOn, { capture: true, signal: AbortSignal.timeout(PATIENCE_MS) });
}
