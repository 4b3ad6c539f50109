import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Coordinate } from '@/platform/location/position';
import type { MapHandle } from '@/platform/map/MapView.types';

/** Banners lie over the top of a map; its panel stands below it and covers nothing. */
const FIT = { edgePadding: { top: 100, right: 50, bottom: 50, left: 50 }, animated: true };

/** Fits a map to the points once it is ready, and again for every new `subject`; an empty one asks for no fit. */
export function useFittedMap(points: Coordinate[], subject: string) {
  const ref = useRef<MapHandle>(null);
  const [isReady, setReady] = useState(false);
  const canFit = isReady && points.length > 0;
  const fit = () => canFit && ref.current?.fitToCoordinates(points, FIT);
  const fitNow = useEffectEvent(fit);
  useEffect(() => {
    if (canFit && subject) fitNow();
  }, [canFit, subject]);
  return { ref, onMapReady: () => setReady(true), canFit, fit };
}
