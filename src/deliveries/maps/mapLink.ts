import { setting } from '@/app/settings';
import type { Coordinate } from '@/platform/location/position';

export interface Whereabouts {
  point?: Coordinate | null;
  address?: string | null;
}

const written = ({ latitude, longitude }: Coordinate) => `${latitude},${longitude}`;

/** Directions when both ends are known, else a search for the place; null when nothing is known of it. */
export function mapLink({ point, address }: Whereabouts, from?: Coordinate | null): string | null {
  const maps = `${setting('mapLinksUrl') || 'https://www.google.com'}/maps`;
  if (point && from)
    return `${maps}/dir/?api=1&origin=${written(from)}&destination=${written(point)}&travelmode=driving`;
  const query = point ? written(point) : encodeURIComponent(address ?? '');
  return query ? `${maps}/search/?api=1&query=${query}` : null;
}
