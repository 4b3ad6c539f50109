import { useEffect, useState } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { distanceInMetres } from '@/platform/location/distance';
import { askForLocation, currentPosition } from '@/platform/location/location';
import { type Coordinate, POSITION_LIMIT } from '@/platform/location/position';
import { useRead } from '@/ui/read/useRead';
import { firstPoint } from '../maps/distance';
import { fetchShopLocation } from './routeStops';

const POSITION_INTERVAL = 30_000;
/**
 * Moves shorter than this, in metres, are ignored: a phone that lies still reports them too, and each would draw the map again.
 */
const STANDING = 15;

export function useDriverPosition(): Coordinate | undefined {
  const [position, setPosition] = useState<Coordinate>();
  useEffect(() => {
    let isAllowed: Promise<boolean> | undefined;
    async function getLocation() {
      // Only the first reading asks for the permission, and to switch the location on: who refuses isn't asked again every half minute.
      const isFirst = !isAllowed;
      try {
        isAllowed ??= askForLocation().then((answer) => answer === 'granted');
        if (!(await isAllowed)) return console.log('Location permission not granted');
        const found = await currentPosition('balanced', POSITION_LIMIT, isFirst);
        setPosition((last) => (last && distanceInMetres(last, found) < STANDING ? last : found));
      } catch (error) {
        console.log('Error getting location:', error);
      }
    }
    void getLocation();
    const timer = setInterval(getLocation, POSITION_INTERVAL);
    return () => clearInterval(timer);
  }, []);
  return position;
}

export function useShopPosition(): Coordinate | undefined {
  const { tenant } = useAuth();
  const known = firstPoint([tenant?.latitude, tenant?.longitude]);
  const { data } = useRead({
    question: ['company', 'position', tenant?.id],
    read: () => fetchShopLocation(tenant?.id ?? ''),
    enabled: !!tenant && !known,
    logAs: '[Route] Error fetching shop location:',
  });
  return known ?? data ?? undefined;
}
