import { abortAfter } from '@/app/backend/requests';
import { setting } from '@/app/settings';
import { type AddressSelection, parseAddressComponents } from './addressParts';

export interface PlaceSuggestion {
  placeId: string;
  mainText: string;
  secondaryText: string;
  fullText: string;
}

export interface SuggestionScope {
  /** Two-letter region codes. Without them all countries are searched. */
  regions: readonly string[];
  near?: { latitude: number; longitude: number };
}

interface Prediction {
  placeId?: string;
  structuredFormat?: { mainText?: { text?: string }; secondaryText?: { text?: string } };
  text?: { text?: string };
}

const LIMIT_MS = 15_000;
const placesHost = () => setting('placesUrl') || 'https://places.googleapis.com';
const geocodingHost = () => setting('placesUrl') || 'https://maps.googleapis.com';

/** The log's words for a refusal of the maps platform, and for a failed request. */
type Labels = [refused: string, failed: string];

const ask = ([refused, failed]: Labels, url: string, init: RequestInit = {}) =>
  abortAfter(LIMIT_MS, async (signal) => {
    try {
      const response = await fetch(url, { ...init, signal });
      if (response.ok) return await response.json();
      console.error(`[AddressAutocomplete] ${refused}:`, response.status);
    } catch (error) {
      console.error(`[AddressAutocomplete] ${failed}:`, error);
    }
    return null;
  });

const withKey = (headers: Record<string, string>) => ({
  'X-Goog-Api-Key': setting('googleMapsApiKey'),
  ...headers,
});

/** Addresses that begin with what was typed; none when the maps platform does not answer. */
export async function fetchPlaceSuggestions(
  input: string,
  { regions, near }: SuggestionScope,
): Promise<PlaceSuggestion[]> {
  const answer = await ask(['API error', 'Fetch error'], `${placesHost()}/v1/places:autocomplete`, {
    method: 'POST',
    headers: withKey({ 'Content-Type': 'application/json' }),
    body: JSON.stringify({
      input,
      languageCode: 'en',
      ...(regions.length > 0 && { includedRegionCodes: regions }),
      ...(near && { locationBias: { circle: { center: near, radius: 50_000 } } }),
    }),
  });
  const suggestions: { placePrediction?: Prediction }[] = answer?.suggestions ?? [];
  return suggestions.flatMap(({ placePrediction: place }) =>
    place
      ? {
          placeId: place.placeId ?? '',
          mainText: place.structuredFormat?.mainText?.text ?? '',
          secondaryText: place.structuredFormat?.secondaryText?.text ?? '',
          fullText: place.text?.text ?? '',
        }
      : [],
  );
}

/** The parts of a suggested address; null when they could not be loaded. */
export async function fetchPlaceDetails(placeId: string): Promise<AddressSelection | null> {
  const place = await ask(
    ['Place details error', 'Place details fetch error'],
    `${placesHost()}/v1/places/${encodeURIComponent(placeId)}`,
    {
      headers: withKey({ 'X-Goog-FieldMask': 'id,formattedAddress,addressComponents,location,displayName' }),
    },
  );
  if (!place) return null;
  const selection = parseAddressComponents(place, placeId);
  const { latitude, longitude, postalCode } = selection;
  if (postalCode || latitude === null || longitude === null) return selection;
  console.log('[AddressAutocomplete] No postal code from Places API, trying reverse geocode...');
  return { ...selection, postalCode: await reverseGeocodeForPostalCode(latitude, longitude) };
}

async function reverseGeocodeForPostalCode(latitude: number, longitude: number): Promise<string> {
  const query = new URLSearchParams({
    latlng: `${latitude},${longitude}`,
    result_type: 'postal_code',
    key: setting('googleMapsApiKey'),
  });
  const answer = await ask(
    ['Reverse geocode error', 'Reverse geocode error'],
    `${geocodingHost()}/maps/api/geocode/json?${query}`,
  );
  const components: { types: string[]; long_name?: string; short_name?: string }[] =
    answer?.results?.[0]?.address_components ?? [];
  const code = components.find(({ types }) => types.includes('postal_code'));
  return code?.long_name || code?.short_name || '';
}
