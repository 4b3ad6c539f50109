import { useEffect, useState } from 'react';

/** The beginning of the second, or quarter hour, that is running. The caller is drawn again only when that changes. */
export function useTick(period: number): number {
  const [tick, setTick] = useState(() => Math.floor(Date.now() / period));
  useEffect(() => {
    const timer = setInterval(() => setTick(Math.floor(Date.now() / period)), 1000);
    return () => clearInterval(timer);
  }, [period]);
  return tick * period;
}
