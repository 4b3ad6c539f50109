import { useEffect, useState } from 'react';

/** The present time, rounded down to the interval, such as a second or a quarter hour. Draws its caller again at each interval. */
export function useTick(period: number): number {
  const [tick, setTick] = useState(() => Math.floor(Date.now() / period));
  useEffect(() => {
    const timer = setInterval(() => setTick(Math.floor(Date.now() / period)), 1000);
    return () => clearInterval(timer);
  }, [period]);
  return tick * period;
}
