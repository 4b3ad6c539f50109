import { useSyncExternalStore } from 'react';

const lessMotion = () => matchMedia('(prefers-reduced-motion: reduce)');

function subscribe(onChange: () => void) {
  const setting = lessMotion();
  setting.addEventListener('change', onChange);
  return () => setting.removeEventListener('change', onChange);
}

/** A browser tells of reduced motion only. Asked for a screen reader, the toolkit would always say yes. */
export const useStillness = (): boolean => useSyncExternalStore(subscribe, () => lessMotion().matches);
