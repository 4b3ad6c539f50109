/** @jest-environment ./backend/testing/environment.ts */
import { newId } from '@/app/backend/ids';
import { createSupplier, fetchSupplier, updateSupplier } from '@/inventory/suppliers/suppliers';
import { signInPurchaser } from '@/inventory/suppliers/testRows';
import { createWithFreeCode } from './createWithFreeCode';
import { edited, formOf, inputOf, validateForm } from './supplierForm';

const home = { country: 'India', currency: 'INR' };
/**
 * With no stored supplier, the form starts from the company's country and currency.
 */
const blank = formOf(undefined, home);

test("a new supplier's code follows name and type; a stored one's stays", () => {
  // 'al-Noor 2' is put in capitals, stripped to 'ALNOOR2' and cut to six characters, which gives
  // ALNOOR.
  const named = edited(blank, 'name', 'al-Noor 2', true);
  expect(named.code).toMatch(/^VND-ALNOOR-\d{3}$/);
  expect(edited(named, 'supplier_type', 'internal_manufacturing', true).code).toMatch(/^MFG-ALNOOR-\d{3}$/);
  // A name without Latin letters or digits leaves the middle part empty, hence the two hyphens. A
  // blank name, in contrast, draws no code and keeps the last one.
  expect(edited(named, 'name', 'النور', true).code).toMatch(/^VND--\d{3}$/);
  expect(edited(named, 'name', ' ', true).code).toBe(named.code);
  expect(edited(named, 'name', 'Other', false).code).toBe(named.code);
});

// Each row spoils an otherwise valid form. The first has two faults and expects the name, because
// only the first problem is reported.
test.each([
  [{ name: ' ', email: 'x' }, 'name is required'],
  [{ email: ' ' }, 'valid email'],
  [{ rating: '7' }, 'between 1 and 5'],
  [{ payment_terms_days: '2 months' }, 'payment terms'],
  [{ lead_time_days: '-3' }, 'lead time'],
])('%j is not saved', (typed, problem) => {
  expect(validateForm({ ...blank, name: 'Acme', ...typed })).toContain(problem);
});

test("what is left blank in a new supplier is the company's own, or the usual", () => {
  // For a new supplier, 0 days gives way to the usual 30, and 12.9 is cut to 12.
  const typed = {
    name: ' Acme ',
    country: '',
    currency: '',
    payment_terms_days: '0',
    lead_time_days: '12.9',
  };
  expect(inputOf({ ...blank, ...typed }, undefined, home)).toMatchObject({
    ...home,
    name: 'Acme',
    payment_terms_days: 30,
    lead_time_days: 12,
  });
});

test('an edit clears what was emptied, drops the position of the old street and keeps an untouched 0', async () => {
  await signInPurchaser();
  const place = { address: 'Old Road', latitude: 25, longitude: 55, formatted_address: 'Old Road, Dubai' };
  const { id } = await createSupplier({ name: 'Acme', email: 'a@b', payment_terms_days: 0, ...place });
  const stored = (await fetchSupplier(id)) ?? undefined;
  // Typing the street away and back clears the position in the form. As the final text equals the
  // stored street, `inputOf` takes the stored position again.
  const unchanged = ['Old Roa', 'Old Road'].reduce(
    (form, street) => edited(form, 'address', street, false),
    formOf(stored, home),
  );
  expect(inputOf(unchanged, stored, home)).toMatchObject(place);
  // A stored supplier's emptied country stays empty; the company's country fills in only for a new
  // one.
  const form = edited({ ...formOf(stored, home), email: '', country: '' }, 'address', 'New Road', false);
  const updated = await updateSupplier(id, inputOf(form, stored, home));
  expect(updated).toMatchObject({
    email: null,
    latitude: null,
    formatted_address: null,
    payment_terms_days: 0,
  });
  // Reading the saved row back gives the same form, so nulls return as empty fields.
  expect(formOf(updated, home)).toEqual(form);
});

test('a code that is taken is drawn anew', async () => {
  await signInPurchaser();
  const input = { name: 'Acme', code: 'VND-ACME-007' };
  // Occupies the code, so the next creation has to draw another.
  await createSupplier(input);
  const onCode = jest.fn();
  const { id } = await createWithFreeCode(input, newId(), onCode);
  const code = (await fetchSupplier(id))?.code;
  // The lookahead rules out 007, the number already taken.
  expect(code).toMatch(/^VND-ACME-(?!007)\d{3}$/);
  expect(onCode).toHaveBeenLastCalledWith(code);
});
