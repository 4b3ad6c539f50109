/*
 * Turns the points of the map into a driving line, waiting until the set of stops has settled
 * before it asks.
 */
import type { Coordinate } from '@/platform/location/position';
import { useRead } from '@/ui/read/useRead';
import { useDebounced } from '@/ui/useDebounced';
import { fetchDrivingRoute, NoDrivingRoute } from '../maps/drivingRoute';

const ROUTE_DELAY = 800;

async function lineThrough(points: Coordinate[]): Promise<{ line: Coordinate[]; error?: string }> {
  try {
    return await fetchDrivingRoute(points);
  } catch (error) {
    // Both failures come back as an answer with straight lines, so the read itself doesn't fail.
    // Only here is the error's own message shown to the driver.
    if (error instanceof NoDrivingRoute) return { line: points, error: error.message };
    console.warn('[Route] Error fetching route:', error);
    return { line: points, error: 'Unable to calculate route. Check network connection.' };
  }
}

/** The way through the points, or straight lines and the reason. Asked once for a set of stops, however the driver moves. */
export function useRouteLine(points: Coordinate[], locatedKey: string) {
  // A line needs two points, and the driver and the shop count: one located stop and the shop are
  // enough. Without a located stop the key is empty and nothing is asked.
  const wanted = points.length > 1 ? locatedKey : '';
  const key = useDebounced(wanted, ROUTE_DELAY);
  const { data, reading } = useRead({
    question: ['route line', key],
    // The points aren't part of the question, so the line starts from where the driver was when it
    // was asked.
    read: () => lineThrough(points),
    enabled: !!key && key === wanted,
    fresh: true,
  });
  return { line: (wanted && data?.line) || [], error: wanted ? data?.error : undefined, loading: reading };
}
