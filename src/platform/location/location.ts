import * as Location from 'expo-location';
import { abortAfter } from '@/app/backend/requests';
import { type Permission, permissionFrom } from '../permissions/permission';
import { type Accuracy, NO_POSITION, POSITION_LIMIT, type Position, positionFrom } from './position';

export const askForLocation = async (): Promise<Permission> =>
  permissionFrom(await Location.requestForegroundPermissionsAsync());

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
