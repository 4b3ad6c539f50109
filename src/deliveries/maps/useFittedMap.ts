import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Coordinate } from '@/platform/location/position';
import type { MapHandle } from '@/platform/map/MapView.types';

/** Free room around the fitted points. The top needs more, because banners cover it. */
const FIT = { edgePadding: { top: 100, right: 50, bottom: 50, left: 50 }, animated: true };

/**
 * Zooms a map so that all points are visible: when the map is ready, and whenever `subject` changes (the route's stops, for
 * example). An empty `subject` never zooms.
 */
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
