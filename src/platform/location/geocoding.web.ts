import { requestJson } from '@/app/backend/jsonRequest';
import { setting } from '@/app/settings';
import type * as Native from './geocoding';

/** A browser has no geocoder of its own. */
async function ask<Result>(query: Record<string, string>): Promise<Result[]> {
  const url = setting('browserGeocoderUrl');
  if (!url) return [];
  const { ok, status, body } = await requestJson<{ results: Result[] }>(
    `${url}?${new URLSearchParams(query)}`,
    {},
    15_000,
    'geocoding',
  );
  if (!ok) throw new Error(`Geocoding failed: ${status}`);
  return body.results ?? [];
}

export const geocode: typeof Native.geocode = (address) => ask({ address });

export const reverseGeocode: typeof Native.reverseGeocode = ({ latitude, longitude }) =>
  ask({ latitude: String(latitude), longitude: String(longitude) });
