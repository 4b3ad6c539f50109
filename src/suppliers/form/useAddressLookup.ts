/*
 * Turns a typed address into a position and fills the form's empty address fields from it. A
 * look-up waits for a pause in typing, geocodes the joined address text, then reverse geocodes the
 * first match to get a place. The result reaches the form as an updater passed to the caller's
 * change function, so it is merged into the values as they stand when the answer comes. A look-up
 * that fails or finds no position leaves the form as it was.
 */
import { useEffect, useRef, useState } from 'react';
import { geocode, reverseGeocode } from '@/platform/location/geocoding';
import type { Coordinate, Place } from '@/platform/location/position';
import type { SupplierFormValues } from './supplierForm';

const PAUSE = 800;
const SHORTEST = 5;

interface Found {
  point: Coordinate;
  place?: Place;
}

const joined = (parts: (string | null)[]) => parts.filter(Boolean).join(', ');

async function geocodeAddress({ address, city, state, country }: SupplierFormValues): Promise<Found | null> {
  const query = joined([address, city, state, country]);
  try {
    console.log('🔍 [SUPPLIER ADDRESS] Starting geocode for:', query);
    const [point] = await geocode(query);
    if (!point) {
      console.log('🔍 [SUPPLIER ADDRESS] No geocode results found');
      return null;
    }
    const [place] = await reverseGeocode(point);
    if (place) console.log('🔍 [SUPPLIER ADDRESS] Reverse geocode result:', place);
    return { point, place };
  } catch (error) {
    console.warn('🔍 [SUPPLIER ADDRESS] Geocoding error:', error);
    return null;
  }
}

const formatted = ({ streetNumber, street, district, city, region, postalCode, country }: Place) =>
  joined([streetNumber, street, district, city, region, postalCode, country]);

/** Fills in what the look-up has found, but only fields that are empty. */
function filled(form: SupplierFormValues, { point, place }: Found, country: string): SupplierFormValues {
  const { latitude, longitude } = point;
  if (!place) return { ...form, latitude, longitude };
  // Each field is tested on its own, so a typed city stays while an empty state is filled. The
  // same object is also stored as found, which keeps a record of what came from the look-up and
  // not from typing.
  const found = {
    ...(!form.city && { city: place.city || '' }),
    ...(!form.state && { state: place.region || '' }),
    ...(!form.postal_code && { postal_code: place.postalCode || '' }),
    ...(!form.country && { country: place.country || country }),
  };
  return { ...form, latitude, longitude, formatted_address: formatted(place), ...found, found };
}

/**
 * Looks up the typed street when typing pauses, and fills in city, state and position. Only the latest look-up fills anything
 * in, and none after `cancel`.
 */
export function useAddressLookup(
  homeCountry: string,
  change: (update: (form: SupplierFormValues) => SupplierFormValues) => void,
) {
  const [geocoding, setGeocoding] = useState(false);
  const dropLatest = useRef(() => {});
  useEffect(() => () => dropLatest.current(), []);

  function cancel() {
    dropLatest.current();
    // A dropped look-up returns before it clears this flag itself, so it has to be cleared here.
    setGeocoding(false);
  }

  function lookUp(form: SupplierFormValues) {
    cancel();
    if (form.address.length < SHORTEST) return;
    let isDropped = false;
    const timer = setTimeout(async () => {
      setGeocoding(true);
      const found = await geocodeAddress(form);
      // Clearing the timer can't stop a request that is already under way, so the flag is checked
      // once the answer is in. Without it a slow answer for an old street could overwrite a newer
      // one.
      if (isDropped) return;
      setGeocoding(false);
      if (!found) return;
      change((latest) => filled(latest, found, homeCountry));
      if (found.place)
        console.log(
          '📍 [SUPPLIER ADDRESS] Auto-filled address fields with geo:',
          found.point,
          formatted(found.place),
        );
    }, PAUSE);
    dropLatest.current = () => {
      isDropped = true;
      clearTimeout(timer);
    };
  }

  return { geocoding, lookUp, cancel };
}
