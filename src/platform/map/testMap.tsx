import { createElement, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import type { MapViewProps, MarkerProps } from './MapView.types';

/** In place of Android's map, and as strict: it draws nothing until it is ready, and a change of its padding before ends the app. */
export function TestMap({ ref, children, onMapReady, ...props }: MapViewProps) {
  const [isReady, setReady] = useState(false);
  const [firstPadding] = useState(props.mapPadding);
  const begin = useEffectEvent(() => {
    setReady(true);
    onMapReady?.();
  });
  useEffect(() => {
    const start = setTimeout(() => begin(), 10);
    return () => clearTimeout(start);
  }, []);
  useImperativeHandle(ref, () => ({ animateToRegion() {}, fitToCoordinates() {} }), []);
  if (!isReady && JSON.stringify(props.mapPadding) !== JSON.stringify(firstPadding))
    throw new Error("'void GoogleMap.setPadding(int, int, int, int)' on a null object reference");
  return createElement('MapView', props, isReady && children);
}

/** In place of Android's marker, which is drawn once, as a picture: what changes in it later is not seen. */
export function TestMarker({ children, ...props }: MarkerProps) {
  const [picture] = useState(children);
  return createElement('Marker', props, picture);
}
