/** What the address look-up hands over for a picked address. Texts that the place lacks are empty. */
export interface AddressSelection {
  formattedAddress: string;
  address: string;
  city: string;
  state: string;
  postalCode: string;
  country: string;
  countryCode: string;
  latitude: number | null;
  longitude: number | null;
  area: string;
  placeId: string;
}

/** A place as the maps platform describes it. */
export interface PlaceDetails {
  displayName?: { text?: string };
  formattedAddress?: string;
  addressComponents?: { types?: string[]; longText?: string; shortText?: string }[];
  location?: { latitude?: number; longitude?: number };
}

export function parseAddressComponents(place: PlaceDetails, placeId: string): AddressSelection {
  const find = (type: string) => place.addressComponents?.find(({ types }) => types?.includes(type));
  const text = (...types: string[]) => {
    for (const type of types) {
      const part = find(type);
      const found = part?.longText || part?.shortText;
      if (found) return found;
    }
    return '';
  };

  const { displayName, formattedAddress: listed = '' } = place;
  // A tower that is listed by its name often has only its street in the address.
  const name = displayName?.text ?? '';
  const formattedAddress = listed.includes(name) ? listed : [name, listed].filter(Boolean).join(', ');
  const street = [text('street_number'), text('route')].filter(Boolean);
  const subArea = text('sublocality_level_1', 'sublocality');
  const country = find('country');
  return {
    formattedAddress,
    address:
      (street.length === 2 && street.join(' ')) ||
      text('route', 'premise') ||
      subArea ||
      (formattedAddress.split(',')[0] ?? ''),
    city: text('locality', 'administrative_area_level_2'),
    state: text('administrative_area_level_1'),
    postalCode: text('postal_code') || postalCodeIn(listed),
    country: text('country'),
    countryCode: country?.shortText || country?.longText || '',
    latitude: place.location?.latitude || null,
    longitude: place.location?.longitude || null,
    area: subArea || text('neighborhood'),
    placeId,
  };
}

/** Whether an address that was typed over the street's makes another house of it, as "Villa 92" does of "Villa 9". */
export function isOtherHouse(typed: string, street: string): boolean {
  const at = typed.indexOf(street);
  const around = typed.charAt(at - 1) + typed.charAt(at + street.length);
  return !!street && at >= 0 && /[\p{L}\p{N}]/u.test(around);
}

/** Six digits are a postal code before five are: a house number can have five. */
const postalCodeIn = (address: string) =>
  address.match(/\b\d{6}\b/)?.[0] ?? address.match(/\b\d{5}\b/)?.[0] ?? '';
