import { withTimeout } from '@/app/backend/requests';
import { browserPermission } from '../permissions/browserPermission';
import type * as Native from './location';
import { NO_POSITION, POSITION_LIMIT, type Position, positionFrom } from './position';

const DENIED = 1;
const TIMED_OUT = 3;
/** The user may never answer the browser's question for the permission. */
const ANSWER_LIMIT = 30_000;

/**
 * The latest position of a running watch. While one runs, a browser answers a single request only after the next move, so this
 * is used instead.
 */
let watched: Position | undefined;

export const askForLocation: typeof Native.askForLocation = async () => {
  const known = await browserPermission('geolocation');
  if (known !== 'refused') return known;
  // A browser asks when a position is wanted; whether one is found does not matter here.
  const asking = new Promise<boolean>((resolve) =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      ({ code }) => resolve(code !== DENIED),
      { timeout: 1, maximumAge: Infinity },
    ),
  );
  const allowed = await withTimeout(asking, ANSWER_LIMIT).catch(() => false);
  return allowed ? 'granted' : browserPermission('geolocation');
};

export const currentPosition: typeof Native.currentPosition = async (
  accuracy = 'balanced',
  limit = POSITION_LIMIT,
) =>
  watched ??
  new Promise<Position>((resolve, reject) => {
    // The browser's own limit does not run while it asks for the permission.
    setTimeout(() => reject(new Error(NO_POSITION)), limit);
    navigator.geolocation.getCurrentPosition(
      (report) => resolve(positionFrom(report)),
      (error) => reject(errorFrom(error)),
      { enableHighAccuracy: accuracy === 'best', timeout: limit },
    );
  });

/** A browser's limits run on in the background. */
export const unlessLeft: typeof Native.unlessLeft = (position) => position;

export const watchPosition: typeof Native.watchPosition = (onPosition, onError) => {
  const watch = navigator.geolocation.watchPosition(
    (report) => {
      watched = positionFrom(report);
      onPosition(watched);
    },
    (error) => {
      watched = undefined;
      onError(errorFrom(error));
    },
    { enableHighAccuracy: true },
  );
  return () => {
    watched = undefined;
    navigator.geolocation.clearWatch(watch);
  };
};

function errorFrom({ code }: GeolocationPositionError): Error {
  if (code === DENIED) return new Error('Location permission denied');
  return new Error(code === TIMED_OUT ? NO_POSITION : 'Location unavailable');
}
