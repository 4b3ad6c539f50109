import { useCallback, useEffect, useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { askForLocation, currentPosition, unlessLeft, watchPosition } from '@/platform/location/location';
import { useSingleRun } from '@/ui/useSingleRun';
import { chooseFix, type HeldFix, type PositionFix } from './fence';
import { permissionRequired } from './permissionRequired';

const FRESH_FIX_LIMIT = 5_000;

async function requireLocation() {
  const permission = await askForLocation();
  if (permission === 'blocked') void permissionRequired('location');
  if (permission !== 'granted') throw new Error('Location permission denied');
}

/** The phone's position, which is watched while the screen is open. */
export function usePosition() {
  const [position, setPosition] = useState<PositionFix | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [allowed, setAllowed] = useState(false);
  const held = useRef<HeldFix>(null);

  const report = useCallback((fix: PositionFix) => {
    held.current = { fix, at: Date.now() };
    setPosition(fix);
    setError(null);
  }, []);
  const fail = useCallback((failure: unknown) => setError(messageOf(failure, 'Failed to get location')), []);

  useEffect(() => void requireLocation().then(() => setAllowed(true), fail), [fail]);
  useEffect(() => (allowed ? watchPosition(report, fail) : undefined), [allowed, report, fail]);

  const [refresh, refreshing] = useSingleRun(async () => {
    try {
      await requireLocation();
      report(await currentPosition('best'));
      setAllowed(true);
    } catch (failure) {
      setError(messageOf(failure, 'Failed to refresh location'));
    }
  });

  /** Null when the phone never had a position. */
  async function fixForPunch() {
    const fresh = await unlessLeft(currentPosition('best', FRESH_FIX_LIMIT)).catch(() => null);
    const chosen = held.current && chooseFix(held.current, fresh, Date.now());
    if (fresh && chosen?.fix === fresh) report(fresh);
    return chosen;
  }

  return { position, error, locating: !position && !error, refresh, refreshing, fixForPunch };
}

export type Whereabouts = ReturnType<typeof usePosition>;
