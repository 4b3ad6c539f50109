/*
 * Answers address searches, place details and postal code look-ups from a fixed list, with no call
 * to an outside service. The demo places are flattened once, at load, into one address per
 * building. A search returns suggestions whose placeId is an address id, and a later details
 * request finds the same address by that id. The postal code is a third step, keyed by the
 * coordinates from the details.
 */
import { INDIAN_PLACES, type Place, UAE_PLACES } from '../../demo/places';
import type { Service } from '../service';

/** Stands in for the maps platform's address look-up and knows the places where the demo companies' customers live. */
export const PLACES_PREFIX = '/places';
export const PLACES_KEY = 'local-places';

export const POSTAL_CODES: Record<string, string> = {
  Indiranagar: '560038',
  Koramangala: '560034',
  Whitefield: '560066',
  Jayanagar: '560041',
  Sadashivanagar: '560080',
};

interface Address extends Place {
  id: string;
  building: string;
  region: 'ae' | 'in';
  country: string;
}

/**
 * Ids come from list positions: in-0-2 is the third building of the first Indian place. Reordering
 * the demo places or their buildings therefore changes which address an id names.
 */
const addressesIn = (places: Place[], region: Address['region'], country: string): Address[] =>
  places.flatMap((place, area) =>
    place.buildings.map((building, index) => ({
      ...place,
      id: `${region}-${area}-${index}`,
      building,
      region,
      country,
    })),
  );

export const ADDRESSES = [
  ...addressesIn(UAE_PLACES, 'ae', 'United Arab Emirates'),
  ...addressesIn(INDIAN_PLACES, 'in', 'India'),
];

const surroundings = ({ area, city, country }: Address) => `${area}, ${city}, ${country}`;
const wholeText = (address: Address) => `${address.building}, ${surroundings(address)}`;

function suggestionsFor({
  input = '',
  includedRegionCodes,
}: {
  input?: string;
  includedRegionCodes?: string[];
}) {
  // Empty input splits into one empty word, which every address contains, so it matches all of
  // them. A trailing space or comma adds such a word too and does no harm.
  const words = input.toLowerCase().split(/[\s,]+/);
  // Each word must occur somewhere in the full text, in any order and also inside a longer word.
  // UAE addresses come first in the list, so without a region filter they fill the five places
  // first.
  return ADDRESSES.filter(
    (address) =>
      (!includedRegionCodes || includedRegionCodes.includes(address.region)) &&
      words.every((word) => wholeText(address).toLowerCase().includes(word)),
  )
    .slice(0, 5)
    .map((address) => ({
      placePrediction: {
        placeId: address.id,
        text: { text: wholeText(address) },
        structuredFormat: {
          mainText: { text: address.building },
          secondaryText: { text: surroundings(address) },
        },
      },
    }));
}

/** Without the postal code, which the platform knows by the point only. */
function detailsOf(address: Address) {
  const part = (type: string, longText: string, shortText = longText) => ({
    types: [type],
    longText,
    shortText,
  });
  return {
    id: address.id,
    formattedAddress: wholeText(address),
    location: { latitude: address.latitude, longitude: address.longitude },
    addressComponents: [
      part('premise', address.building),
      part('sublocality_level_1', address.area),
      part('locality', address.city),
      part('administrative_area_level_1', address.state),
      part('country', address.country, address.region.toUpperCase()),
    ],
  };
}

function postalCodeAt(point: string) {
  // The point is compared as text, so it must be written exactly as the numbers print, with a
  // comma and no space. A UAE point finds nothing and gets empty results.
  const place = INDIAN_PLACES.find(({ latitude, longitude }) => point === `${latitude},${longitude}`);
  const code = place && POSTAL_CODES[place.area];
  if (!code) return { results: [] };
  return {
    results: [{ address_components: [{ types: ['postal_code'], long_name: code, short_name: code }] }],
  };
}

export const placesService: Service = {
  prefix: PLACES_PREFIX,
  async handle(request) {
    const url = new URL(request.url);
    const path = url.pathname.slice(PLACES_PREFIX.length);
    // The key may come in the header or in the query, and the header wins when both are there.
    const key = request.headers.get('x-goog-api-key') ?? url.searchParams.get('key');
    if (key !== PLACES_KEY) return Response.json({ error: { code: 403 } }, { status: 403 });
    if (path === '/v1/places:autocomplete') {
      return Response.json({ suggestions: suggestionsFor(await request.json()) });
    }
    if (path === '/maps/api/geocode/json') {
      return Response.json(postalCodeAt(url.searchParams.get('latlng') ?? ''));
    }
    const address = ADDRESSES.find(({ id }) => path === `/v1/places/${id}`);
    return address
      ? Response.json(detailsOf(address))
      : Response.json({ error: { code: 404 } }, { status: 404 });
  },
};
