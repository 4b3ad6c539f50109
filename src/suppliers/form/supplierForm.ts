import { editsOf, withoutDefaults } from '@/app/backend/commit/edits';
import type { SupplierInput, SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { countOf, daysOf, isCount, textOf } from '../typedTerms';

/** The fields that are stored as they are typed, but trimmed. */
const TEXTS = [
  'name',
  'code',
  'contact_person',
  'email',
  'phone',
  'alternate_phone',
  'address',
  'city',
  'state',
  'postal_code',
  'country',
  'formatted_address',
  'tax_id',
  'currency',
  'notes',
] as const;
type Texts = Record<(typeof TEXTS)[number], string>;

export type TextName = keyof Texts | 'supplier_type' | 'payment_terms_days' | 'lead_time_days' | 'rating';
export interface SupplierFormValues extends Record<TextName, string> {
  latitude: number | null;
  longitude: number | null;
  /** What the look-up of the street has filled in. */
  found: Partial<Texts>;
}

/** The signed-in company's own. */
export interface Home {
  country: string;
  currency: string;
}

const textsOf = (read: (name: keyof Texts) => string) =>
  Object.fromEntries(TEXTS.map((name) => [name, read(name)])) as Texts;

export const formOf = (stored: Partial<SupplierRecord> | undefined, home: Home): SupplierFormValues => ({
  ...textsOf((name) => stored?.[name] ?? ''),
  ...(!stored && { country: home.country }),
  supplier_type: stored?.supplier_type || 'external_vendor',
  latitude: stored?.latitude || null,
  longitude: stored?.longitude || null,
  found: {},
  payment_terms_days: textOf(stored?.payment_terms_days, '30'),
  lead_time_days: textOf(stored?.lead_time_days, '7'),
  currency: stored?.currency || home.currency,
  rating: textOf(stored?.rating || null),
});

export function generateSupplierCode(type: string, name: string): string {
  const letters = name
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, 6);
  const number = String(Math.floor(Math.random() * 1000)).padStart(3, '0');
  return `${type === 'internal_manufacturing' ? 'MFG' : 'VND'}-${letters}-${number}`;
}

/** One field changed. A new supplier's code follows its name and type; what was found for a street goes with it. */
export function edited(
  form: SupplierFormValues,
  field: TextName,
  value: string,
  isNew: boolean,
): SupplierFormValues {
  const next = { ...form, [field]: field === 'currency' ? value.toUpperCase() : value };
  if (field === 'address') {
    const untouched = Object.entries(form.found).filter(([name, text]) => form[name as TextName] === text);
    const emptied = Object.fromEntries(untouched.map(([name]) => [name, '']));
    return { ...next, ...emptied, found: {}, latitude: null, longitude: null, formatted_address: '' };
  }
  const drawsCode = isNew && (field === 'name' || field === 'supplier_type') && next.name.trim();
  return drawsCode ? { ...next, code: generateSupplierCode(next.supplier_type, next.name) } : next;
}

/** The first thing that is wrong, in words for the user. */
export function validateForm(form: SupplierFormValues): string | null {
  const rating = countOf(form.rating);
  if (!form.name.trim()) return 'Supplier name is required';
  if (form.email && !form.email.includes('@')) return 'Please enter a valid email address';
  if (rating !== null && (rating < 1 || rating > 5)) return 'Rating must be between 1 and 5';
  if (!isCount(form.payment_terms_days)) return 'Please enter the payment terms as a number of days';
  if (!isCount(form.lead_time_days)) return 'Please enter the lead time as a number of days';
  return null;
}

/** The street's place on the map. A changed street has none until it is looked up; one that was typed as it was keeps its own. */
function placeOf(form: SupplierFormValues, stored: Partial<SupplierRecord> | undefined, home: Home) {
  const isStored = form.latitude === null && form.address.trim() === stored?.address;
  const { latitude, longitude, formatted_address } = isStored ? formOf(stored, home) : form;
  return { latitude, longitude, formatted_address: formatted_address.trim() };
}

/** The form's values as columns. Empty fields are included, so that saving clears them. */
export const inputOf = (
  form: SupplierFormValues,
  stored: Partial<SupplierRecord> | undefined,
  home: Home,
): SupplierInput => ({
  ...textsOf((name) => form[name].trim()),
  ...(!stored && { country: form.country.trim() || home.country }),
  supplier_type: form.supplier_type,
  ...placeOf(form, stored, home),
  payment_terms_days: daysOf(form.payment_terms_days, 30, stored?.payment_terms_days),
  lead_time_days: daysOf(form.lead_time_days, 7, stored?.lead_time_days),
  currency: form.currency.trim() || home.currency,
  rating: countOf(form.rating),
});

/** Tells which fields of a stored supplier the user has changed; see `editsOf`. */
export const supplierEdits = (start: SupplierInput, stored?: SupplierRecord) =>
  editsOf(withoutDefaults(start, stored), ['address', 'latitude', 'longitude', 'formatted_address']);
