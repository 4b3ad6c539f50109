import * as Location from 'expo-location';
import { AppState } from 'react-native';
import { abortAfter } from '@/app/backend/requests';
import { type Permission, permissionFrom } from '../permissions/permission';
import { type Accuracy, NO_POSITION, POSITION_LIMIT, type Position, positionFrom } from './position';

export async function askForLocation(): Promise<Permission> {
  // Android covers the app to answer a request, also where all is granted, and its answer comes only when the app is in front again.
  const { android } = await Location.getForegroundPermissionsAsync();
  if (android?.accuracy === 'fine') return 'granted';
  return permissionFrom(await Location.requestForegroundPermissionsAsync());
}

/**
 * One position. Fails without the permission, and at the limit. Where the location is off, Android asks the user to switch it on, unless
 * `mayAsk` is false.
 */
export function currentPosition(
  accuracy: Accuracy = 'balanced',
  limit = POSITION_LIMIT,
  mayAsk = true,
): Promise<Position> {
  return abortAfter(
    limit,
    (signal) =>
      new Promise((resolve, reject) => {
        signal.addEventListener('abort', () => reject(new Error(NO_POSITION)));
        Location.getCurrentPositionAsync({
          accuracy: accuracy === 'best' ? Location.Accuracy.BestForNavigation : Location.Accuracy.Balanced,
          mayShowUserSettingsDialog: mayAsk,
        })
          .then(positionFrom)
          .then(resolve, reject);
      }),
  );
}

/**
 * The position, or a failure once the app is left. Android runs no timers then, so no limit would end the wait, and if it ends the app, what
 * waits for the position is lost. Android's question to switch the location on covers the app too, but comes only where the network gives no
 * positions: then the wait goes on.
 */
export function unlessLeft(position: Promise<Position>): Promise<Position> {
  return new Promise((resolve, reject) => {
    async function look() {
      if (AppState.currentState !== 'background') return;
      const { networkAvailable } = await Location.getProviderStatusAsync();
      if (networkAvailable) reject(new Error(NO_POSITION));
    }
    const moves = AppState.addEventListener('change', () => void look());
    position.then(resolve, reject).finally(() => moves.remove());
    // The phone may be in the pocket before the wait begins, since a photo takes a second to be stored.
    void look();
  });
}

/** Reports at the best accuracy, at most every 5 m or 3 s, until the answered function is called. */
export function watchPosition(
  onPosition: (position: Position) => void,
  onError: (error: Error) => void,
): () => void {
  let ended = false;
  const watching = Location.watchPositionAsync(
    { accuracy: Location.Accuracy.BestForNavigation, distanceInterval: 5, timeInterval: 3000 },
    (report) => ended || onPosition(positionFrom(report)),
    (reason) => ended || onError(new Error(reason)),
  ).catch((error) => void (ended || onError(error)));
  return () => {
    ended = true;
    void watching.then((watch) => watch?.remove());
  };
}
