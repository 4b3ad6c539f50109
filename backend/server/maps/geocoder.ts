import type { Service } from '../service';
import { ADDRESSES, POSTAL_CODES } from './places';

/** Stands in for a phone's own geocoder, which a browser lacks. It knows the demo companies' neighbourhoods only. */
export const GEOCODER_PREFIX = '/geocoder';

/** In degrees, about 20 km. */
const NEAR = 0.2;

/** A building that is named counts for more than its area, an area for more than its city. */
function pointsOf(text: string) {
  const names = (part: string) => Number(text.toLowerCase().includes(part.toLowerCase()));
  return ADDRESSES.map((one) => ({
    one,
    fit: 4 * names(one.building) + 2 * names(one.area) + names(one.city),
  }))
    .filter(({ fit }) => fit > 0)
    .sort((a, b) => b.fit - a.fit)
    .slice(0, 1)
    .map(({ one }) => ({ latitude: one.latitude, longitude: one.longitude }));
}

function placesAt(latitude: number, longitude: number) {
  return ADDRESSES.map((one) => ({
    one,
    away: Math.hypot(one.latitude - latitude, one.longitude - longitude),
  }))
    .filter(({ away }) => away < NEAR)
    .sort((a, b) => a.away - b.away)
    .slice(0, 1)
    .map(({ one }) => ({
      streetNumber: null,
      street: null,
      district: one.area,
      city: one.city,
      region: one.state,
      postalCode: POSTAL_CODES[one.area] ?? null,
      country: one.country,
    }));
}

export const geocoder: Service = {
  prefix: GEOCODER_PREFIX,
  async handle(request) {
    const { address, latitude, longitude } = Object.fromEntries(new URL(request.url).searchParams);
    return Response.json({
      results: address ? pointsOf(address) : placesAt(Number(latitude), Number(longitude)),
    });
  },
};
