import type { Coordinate } from '@/platform/location/position';

/** "25 min", "1h 5m" */
export function durationText(seconds: number): string {
  const minutes = Math.round(seconds / 60);
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

type Degrees = number | string | null | undefined;

/** The first pair that is known whole. A coordinate that is missing or 0 was never looked up. */
export function firstPoint(...pairs: [latitude: Degrees, longitude: Degrees][]): Coordinate | null {
  const points = pairs.map(([latitude, longitude]) => ({
    latitude: Number(latitude),
    longitude: Number(longitude),
  }));
  return points.find(({ latitude, longitude }) => latitude && longitude) ?? null;
}
