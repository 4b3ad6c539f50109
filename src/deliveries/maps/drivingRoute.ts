import { requestJson } from '@/app/backend/jsonRequest';
import { setting } from '@/app/settings';
import type { Coordinate } from '@/platform/location/position';
import { TIME_LIMIT } from '../requests';

const PUBLIC_SERVICE = 'https://router.project-osrm.org';

/** Where a map opens before it knows what to show. */
export const MAP_CENTRE = { latitude: 25.276987, longitude: 55.296249 };

interface DrivingRoute {
  line: Coordinate[];
  /** In metres and seconds. */
  distance: number;
  duration: number;
}

interface Answer {
  code: string;
  message: string;
  routes: { geometry: { coordinates: [number, number][] }; distance: number; duration: number }[];
}

const REASONS: Record<string, string> = {
  NoRoute: 'No driving route found between stops',
  NoSegment: 'One or more locations are not near a road',
};

/** The service answered that it has no route; the message says why, in words for the driver. */
export class NoDrivingRoute extends Error {}

export async function fetchDrivingRoute(points: Coordinate[]): Promise<DrivingRoute> {
  const path = points.map(({ latitude, longitude }) => `${longitude},${latitude}`).join(';');
  const url = `${setting('routeServiceUrl') || PUBLIC_SERVICE}/route/v1/driving/${path}?overview=full&geometries=geojson`;
  const { status, body } = await requestJson<Answer>(url, {}, TIME_LIMIT, 'route');
  // The service gives its own reasons under the status 400.
  if (!body.code) throw new Error(`OSRM request failed: ${status}`);
  const [route] = body.code === 'Ok' ? (body.routes ?? []) : [];
  if (!route) {
    console.warn(`[Route] OSRM error: ${body.code} - ${body.message ?? 'No message'}`);
    throw new NoDrivingRoute(REASONS[body.code] ?? `Route service error: ${body.code}`);
  }
  const line = route.geometry.coordinates.map(([longitude, latitude]) => ({ latitude, longitude }));
  return { line, distance: route.distance, duration: route.duration };
}
