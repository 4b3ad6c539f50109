import { useEffect, useRef } from 'react';
import { addressOf } from './browserHistory';
import { navigationRef } from './navigationRef';
// Hears every step before this: the browser breaks off what is being read.
import '@/platform/steadyFetch';

/** How the open sheets are closed, the topmost last. */
const open: (() => void)[] = [];
let isAway = false;

/** A browser's "back" closes the topmost sheet, as a phone's does, and the screen beneath stays. */
export function useCloseAtBack(isOpen: boolean, onClose: () => void) {
  const latest = useRef(onClose);
  latest.current = onClose;
  useEffect(() => {
    if (!isOpen) return;
    const close = () => latest.current();
    open.push(close);
    return () => void open.splice(open.indexOf(close), 1);
  }, [isOpen]);
}

/**
 * Sends the browser forward until it is at the screen's address again, and only then closes the sheet: closing it may leave the screen, as
 * after "done". The navigator hears nothing of it.
 */
addEventListener('popstate', (event) => {
  const isAtScreen = location.pathname === addressOf(navigationRef.getCurrentRoute()?.name);
  if (!isAway && (isAtScreen || !open.length)) return;
  event.stopImmediatePropagation();
  isAway = !isAtScreen;
  if (isAway) history.forward();
  else open.at(-1)?.();
});
