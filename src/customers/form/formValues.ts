import { editsOf, withoutDefaults } from '@/app/backend/commit/edits';
import { DEFAULT_CURRENCY } from '@/app/company/tenantCurrency';
import { checkTypedNumber, readTypedNumber, typedAmount } from '@/ui/fields/typedNumber';
import { type AddressSelection, isOtherHouse } from '../address/addressParts';
import type { CustomerRecord } from '../records';

/** Saved trimmed, and as null when nothing is left. */
const TEXTS = [
  'phone',
  'alternate_phone',
  'email',
  'address',
  'address_line2',
  'city',
  'state',
  'postal_code',
  'country',
  'floor',
  'tax_id',
  'notes',
  'formatted_address',
] as const;

export type TextName = (typeof TEXTS)[number] | 'name' | 'credit_limit' | 'payment_terms_days';

export interface CustomerFormValues extends Record<TextName, string> {
  latitude: number | null;
  longitude: number | null;
  /** Street and city as they came with the coordinates. */
  placeStreet: string;
  placeCity: string;
  currency: string;
  source: string;
  tags: string[];
  assigned_sales_rep_id: string | null;
}

export const ALL_CLOSED = {
  contact: false,
  address: false,
  business: false,
  classification: false,
  notes: false,
  salesRep: false,
};
export type ExpandedSections = typeof ALL_CLOSED;

const USUAL_TERMS = 30;

/** What the form starts with: what the row holds, else the company's defaults. */
export function valuesOf(
  row: Partial<CustomerRecord>,
  company: { country?: string | null; currency: string },
): CustomerFormValues {
  return {
    ...(Object.fromEntries(TEXTS.map((name) => [name, row[name] ?? ''])) as Record<
      (typeof TEXTS)[number],
      string
    >),
    name: row.name ?? '',
    country: row.country || company.country || 'UAE',
    latitude: row.latitude || null,
    longitude: row.longitude || null,
    placeStreet: row.address ?? '',
    placeCity: row.city ?? '',
    credit_limit: String(row.credit_limit ?? 0),
    payment_terms_days: String(row.payment_terms_days ?? USUAL_TERMS),
    currency: row.currency || company.currency,
    source: row.source || 'walk_in',
    tags: row.tags ?? [],
    assigned_sales_rep_id: row.assigned_sales_rep_id ?? null,
  };
}

export const withTypedText = (
  values: CustomerFormValues,
  name: TextName,
  text: string,
): CustomerFormValues => ({
  ...values,
  [name]: name === 'postal_code' ? text.replace(/\D/g, '').slice(0, 6) : text,
});

/** "Flat 4, Villa 9" is at "Villa 9". */
const isAt = (address: string, street: string) => address.includes(street) && !isOtherHouse(address, street);

const NO_PLACE = { latitude: null, longitude: null, formatted_address: null };

/**
 * The place that was picked on the map. It holds only while street and city match it, since a driver is sent there. They are compared as
 * they are now and not at each key, so that a city can be typed over with the same one.
 */
export function placeOf(values: CustomerFormValues) {
  const { latitude, longitude, formatted_address, placeStreet, placeCity } = values;
  const isThere = values.city.trim() === placeCity.trim() && isAt(values.address, placeStreet.trim());
  return isThere ? { latitude, longitude, formatted_address: formatted_address.trim() || null } : NO_PLACE;
}

/** The customer at the picked place. Whoever has lived in another street leaves the `stored` floor there; one that was typed stays. */
export function withPlace(
  values: CustomerFormValues,
  place: AddressSelection,
  stored?: Partial<CustomerRecord>,
): CustomerFormValues {
  const street = place.address || place.formattedAddress.split(',')[0] || '';
  const former = values.address.trim();
  // The "Villa 3" that somebody typed is found as "Villa 3, Palm Street", whose street is "Palm Street".
  const [house, formerHouse] = [place.formattedAddress.toLowerCase(), former.toLowerCase()];
  const isSameHouse = house.startsWith(formerHouse) && isAt(house, formerHouse);
  const hasMoved = !!former && !isAt(former, street) && !isSameHouse;
  const kept = (name: 'address_line2' | 'floor') =>
    hasMoved && values[name] === stored?.[name] ? '' : values[name];
  return {
    ...values,
    address_line2: kept('address_line2'),
    floor: kept('floor'),
    address: street,
    placeStreet: street,
    city: place.city,
    placeCity: place.city,
    state: place.state,
    postal_code: place.postalCode,
    country: place.country || values.country,
    latitude: place.latitude,
    longitude: place.longitude,
    formatted_address: place.formattedAddress,
  };
}

export const isBegun = ({ name, phone, email, address }: CustomerFormValues) =>
  !!(name || phone || email || address);

/** What is wrong with the two numbers, if anything. */
export function numberFaults(values: CustomerFormValues) {
  const days = checkTypedNumber(values.payment_terms_days);
  return {
    credit_limit: checkTypedNumber(values.credit_limit).error,
    payment_terms_days: days.error || !Number.isInteger(days.value ?? 0) ? 'Enter whole days' : null,
  };
}

/** The first reason not to save, as an alert's title and text. */
export function validateForm(values: CustomerFormValues): [title: string, message: string] | null {
  if (!values.name.trim()) return ['Required Field', 'Customer name is required'];
  if (values.email.trim() && !values.email.includes('@'))
    return ['Invalid Email', 'Please enter a valid email address'];
  const faults = numberFaults(values);
  if (faults.credit_limit) return ['Invalid Number', 'Credit Limit must be a number, 0 or more'];
  if (faults.payment_terms_days) return ['Invalid Number', 'Payment Terms must be a whole number of days'];
  return null;
}

/** The columns that the form's fields fill. */
export function columnsOf(values: CustomerFormValues) {
  return {
    ...(Object.fromEntries(TEXTS.map((name) => [name, values[name].trim() || null])) as Record<
      (typeof TEXTS)[number],
      string | null
    >),
    name: values.name.trim(),
    email: values.email.trim().toLowerCase() || null,
    ...placeOf(values),
    credit_limit: typedAmount(values.credit_limit),
    payment_terms_days: readTypedNumber(values.payment_terms_days) ?? USUAL_TERMS,
    currency: values.currency || DEFAULT_CURRENCY,
    tags: values.tags,
    assigned_sales_rep_id: values.assigned_sales_rep_id,
  };
}

/** Finds what the user has edited since the form was opened; see `editsOf`. */
export function customerEdits(opened: CustomerFormValues, stored?: Partial<CustomerRecord>) {
  const editsIn = editsOf(withoutDefaults(columnsOf(opened), stored), [
    'address',
    'city',
    'latitude',
    'longitude',
    'formatted_address',
  ]);
  return (values: CustomerFormValues) => editsIn(columnsOf(values));
}
