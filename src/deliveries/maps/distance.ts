import type { Coordinate } from '@/platform/location/position';

const EARTH_DIAMETER = 12_742_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** As the crow flies. */
export function distanceInMetres(from: Coordinate, to: Coordinate): number {
  const across = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2;
  const along = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2;
  const share = across + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * along;
  return EARTH_DIAMETER * Math.asin(Math.sqrt(share));
}

/** "850 m", "12.3 km" */
export const distanceText = (metres: number) =>
  metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(1)} km`;

/** "25 min", "1h 5m" */
export function durationText(seconds: number): string {
  const minutes = Math.round(seconds / 60);
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

type Degrees = number | string | null | undefined;

/** The first pair that is whole: one source's latitude with another's longitude is nowhere. A zero was never looked up. */
export function firstPoint(...pairs: [latitude: Degrees, longitude: Degrees][]): Coordinate | null {
  const points = pairs.map(([latitude, longitude]) => ({
    latitude: Number(latitude),
    longitude: Number(longitude),
  }));
  return points.find(({ latitude, longitude }) => latitude && longitude) ?? null;
}
