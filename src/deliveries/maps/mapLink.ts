import { setting } from '@/app/settings';
import type { Coordinate } from '@/platform/location/position';

/** A place, by its position, its address or both. */
interface Whereabouts {
  point?: Coordinate | null;
  address?: string | null;
}

const written = ({ latitude, longitude }: Coordinate) => `${latitude},${longitude}`;

/**
 * A link to the maps app: directions when `from` and the place are known, else a search for the place. Null without a point or
 * an address.
 */
export function mapLink({ point, address }: Whereabouts, from?: Coordinate | null): string | null {
  const maps = `${setting('mapLinksUrl') || 'https://www.google.com'}/maps`;
  if (point && from)
    return `${maps}/dir/?api=1&origin=${written(from)}&destination=${written(point)}&travelmode=driving`;
  const query = point ? written(point) : encodeURIComponent(address ?? '');
  return query ? `${maps}/search/?api=1&query=${query}` : null;
}
