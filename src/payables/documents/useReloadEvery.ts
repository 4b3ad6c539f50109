import { useEffect, useRef } from 'react';
import type { Read } from '@/ui/read/useRead';

/** Starts a load at this interval, but none while one is under way: on a slow network no answer would ever arrive. */
export function useEvery(ms: number | false, { reading }: Pick<Read<unknown>, 'reading'>, load: () => void) {
  const latest = useRef({ reading, load });
  latest.current = { reading, load };
  useEffect(() => {
    if (!ms) return;
    const timer = setInterval(() => latest.current.reading || latest.current.load(), ms);
    return () => clearInterval(timer);
  }, [ms]);
}
