/*
 * Works out the distance between two coordinates with the haversine formula, and words a distance
 * for display.
 */
import type { Coordinate } from './position';

/**
 * In metres, which makes the result metres too.
 */
const EARTH_DIAMETER = 12_742_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** As the crow flies. */
export function distanceInMetres(from: Coordinate, to: Coordinate): number {
  const across = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2;
  const along = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2;
  const share = across + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * along;
  // Rounding can lift the root just above 1, where `asin` gives NaN.
  return EARTH_DIAMETER * Math.asin(Math.min(1, Math.sqrt(share)));
}

/** "850 m", "12.3 km" */
export const distanceText = (metres: number) =>
  metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(1)} km`;
