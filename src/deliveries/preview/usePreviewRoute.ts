import { useEffect, useState } from 'react';
import { askForLocation, currentPosition } from '@/platform/location/location';
import type { Coordinate } from '@/platform/location/position';
import { showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { fetchDrivingRoute } from '../maps/drivingRoute';

/** Where the phone is, found anew at each showing, and the drive from there. */
export function usePreviewRoute(visible: boolean, destination?: Coordinate | null) {
  const [position, setPosition] = useState<Coordinate>();
  const [locating, setLocating] = useState(true);

  useEffect(() => {
    if (!visible) return;
    let isShown = true;
    async function locate() {
      try {
        const found = (await askForLocation()) === 'granted' && (await currentPosition('best'));
        if (!isShown) return;
        if (found) setPosition({ latitude: found.latitude, longitude: found.longitude });
        else
          showAlert('Permission Denied', 'Location permission is required to show your position on the map');
      } catch (error) {
        console.log('Error getting location:', error);
        if (isShown) showAlert('Location Error', 'Could not get your current location');
      }
      if (isShown) setLocating(false);
    }
    setLocating(true);
    void locate();
    return () => {
      isShown = false;
    };
  }, [visible]);

  const ends = [position, destination].filter((point) => !!point);
  const route = useRead({
    question: ['drive', ends],
    read: () => fetchDrivingRoute(ends),
    enabled: ends.length === 2,
    fresh: true,
    logAs: '[RouteMapModal] Error fetching route:',
  });
  return { position, locating, ends, route: route.data, calculating: route.reading };
}
