/*
 * Gathers what a driver can do at a stop and announces the next one when the current stop changes.
 * Starting a stop or reporting a failure also changes the route as last read, so the screen moves
 * on without waiting for a new reading. When that makes another stop the current one, the banner
 * names it.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { distanceInMetres, distanceText } from '@/platform/location/distance';
import type { Coordinate } from '@/platform/location/position';
import { mapLink } from '../maps/mapLink';
import { callCustomer, openMaps } from '../notes/contact';
import { useFailureReport } from '../notes/useFailureReport';
import { useStart } from '../notes/useStart';
import { changeStop, pointOf, type RouteStop } from './routeStops';
import { useBriefText } from './useBriefText';

export type StopActions = ReturnType<typeof useStopActions>;

/** What the driver can do at a stop. */
export function useStopActions(position: Coordinate | undefined, deliver: (stop: RouteStop) => void) {
  const { user } = useAuth();
  const [start, starting] = useStart({
    position: { accuracy: 'best', mayAsk: false },
    failure: 'Failed to start delivery',
    // Turns the card's Start into Deliver at once, since the route kept on the phone now has the
    // stop under way.
    onStarted: (id) => changeStop(id, () => ({ status: 'in_transit' })),
  });
  // A failed stop is no longer open, so the next open one can become current.
  const { report, reporting, prompt } = useFailureReport((id) =>
    changeStop(id, () => ({ status: 'failed' })),
  );
  return {
    /** Another driver's stop can only be called and navigated to. */
    isOwn: (stop: RouteStop) => stop.driver_id === user?.id,
    call: (stop: RouteStop) => callCustomer(stop.customer_phone, 'Customer phone not available'),
    // The link gets the stop's point, which may be missing, and its address, along with the
    // driver's position if known.
    navigate: (stop: RouteStop) =>
      openMaps(
        mapLink({ point: pointOf(stop), address: stop.customer_address }, position),
        'No Location',
        'No address or coordinates available for this stop',
      ),
    start,
    deliver,
    report,
    busy: starting || reporting,
    prompt,
  };
}

/** "Next: Noor Haddad · 850 m est", for a moment after the current stop has changed from one to another. */
export function useAdvanceBanner(current: RouteStop | undefined, position: Coordinate | undefined) {
  const [banner, show] = useBriefText(4_000);
  // Kept in a ref because remembering the last id must not draw the screen again.
  const previous = useRef<string>(undefined);
  // Reads the stop and the position as they are when it runs, so the effect below needn't depend
  // on them and a moving driver doesn't bring the banner back. Without either position the
  // distance is left out.
  const announce = useEffectEvent(() => {
    if (!current) return;
    const point = pointOf(current);
    const away = point && position ? ` · ${distanceText(distanceInMetres(position, point))} est` : '';
    show(`Next: ${current.customer_name}${away}`);
  });
  const id = current?.id;
  useEffect(() => {
    // The first stop after loading isn't announced, as there was none before it. If the route has
    // no current stop for a while, the one that follows isn't announced either: from a to none to
    // b stays silent, from a to b doesn't.
    if (previous.current && previous.current !== id) announce();
    previous.current = id;
  }, [id]);
  return banner;
}
