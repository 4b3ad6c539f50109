import { useEffect, useRef } from 'react';
import type { Read } from '@/ui/read/useRead';

/**
 * Calls `load` every so many milliseconds, but never while an earlier load runs: on a slow network each would break off the one
 * before. False stops it.
 */
export function useReloadEvery(
  ms: number | false,
  { reading }: Pick<Read<unknown>, 'reading'>,
  load: () => void,
) {
  const latest = useRef({ reading, load });
  latest.current = { reading, load };
  useEffect(() => {
    if (!ms) return;
    const timer = setInterval(() => latest.current.reading || latest.current.load(), ms);
    return () => clearInterval(timer);
  }, [ms]);
}
