import { geocodeAsync, reverseGeocodeAsync } from 'expo-location';
import { withTimeout } from '@/app/backend/requests';
import type { Coordinate, Place } from './position';

/** The points that an address may mean, the likeliest first. Android answers only with the location permission. */
export const geocode = (address: string): Promise<Coordinate[]> => withTimeout(geocodeAsync(address));

export const reverseGeocode = (point: Coordinate): Promise<Place[]> =>
  withTimeout(reverseGeocodeAsync(point));
