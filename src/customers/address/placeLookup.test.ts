/** @jest-environment ./backend/testing/environment.ts */
import { type PlaceDetails, parseAddressComponents } from './addressParts';
import { fetchPlaceDetails, fetchPlaceSuggestions } from './placeLookup';

const part = (type: string, longText: string, shortText?: string) => ({ types: [type], longText, shortText });

test.each<[string, PlaceDetails, object]>([
  [
    'a street with its number',
    {
      addressComponents: [
        part('street_number', '12'),
        part('route', 'Palm Street'),
        part('premise', 'Villa 3'),
      ],
    },
    { address: '12 Palm Street' },
  ],
  [
    'a tower that its address leaves out',
    { displayName: { text: 'Coral Tower' }, formattedAddress: 'Al Marsa Street, Dubai' },
    { address: 'Coral Tower', formattedAddress: 'Coral Tower, Al Marsa Street, Dubai' },
  ],
  ['a premise', { addressComponents: [part('premise', 'Villa 3')] }, { address: 'Villa 3' }],
  [
    'a neighbourhood is an area, not an address line',
    { formattedAddress: 'Deira, Dubai', addressComponents: [part('neighborhood', 'Rigga')] },
    { address: 'Deira', area: 'Rigga' },
  ],
  [
    'six digits before five',
    { formattedAddress: '14025 Ring Road, Bengaluru 560038' },
    { postalCode: '560038' },
  ],
  ['a number within a word is no postal code', { formattedAddress: 'Plot A56003' }, { postalCode: '' }],
  [
    'a place without a town',
    { addressComponents: [part('administrative_area_level_2', 'Hatta'), part('country', 'India', 'IN')] },
    { city: 'Hatta', country: 'India', countryCode: 'IN' },
  ],
  ['no point', { location: { latitude: 0, longitude: 55 } }, { latitude: null, longitude: 55 }],
])('parts of an address: %s', (_name, place, expected) => {
  expect(parseAddressComponents(place, 'id')).toMatchObject({ placeId: 'id', ...expected });
});

test('a suggested address brings its parts, with the postal code of the point where it has none', async () => {
  jest.spyOn(console, 'log').mockImplementation();
  const [suggestion] = await fetchPlaceSuggestions('rainfall', { regions: ['ae', 'in'] });
  expect(suggestion).toMatchObject({ mainText: 'Rainfall Apartments' });
  expect(await fetchPlaceDetails(suggestion?.placeId ?? '')).toMatchObject({
    address: 'Rainfall Apartments',
    area: 'Indiranagar',
    city: 'Bengaluru',
    postalCode: '560038',
    latitude: 12.9719,
  });
  expect(await fetchPlaceSuggestions('rainfall', { regions: ['ae'] })).toEqual([]);
});

test('an address whose details cannot be loaded is none', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  expect(await fetchPlaceDetails('gone')).toBeNull();
});
