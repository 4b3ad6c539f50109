/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, pressUnheard } from '@backend/testing/network';
import { clearUserContext } from '@/app/backend/client';
import { NoAnswer } from '@/app/backend/commit/errors';
import { isNoRow } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { createSupplierAddress, fetchSupplierAddresses, updateSupplierAddress } from '../addresses/addresses';
import {
  createSupplierContact,
  deleteSupplierContact,
  fetchSupplierContacts,
  setPrimaryContact,
  updateSupplierContact,
} from '../contacts/contacts';
import { openPurchasing } from '../testRows';

beforeAll(hurryRetries);

/**
 * Each test starts from Ana as the primary contact and Ben as a plain one. `add` takes an optional
 * id, so that a test can repeat a try under the id of the first; without one, each call is a new
 * contact.
 */
async function withPrimary() {
  const { teak: supplier_id } = await openPurchasing();
  const add = (name: string, is_primary = false, id?: string) =>
    createSupplierContact({ supplier_id, name, is_primary }, id);
  // The awaits in the array run one after the other, so Ana already has the flag when Ben is
  // added.
  const [ana, ben] = [await add('Ana', true), await add('Ben')];
  /** The primary one is starred. */
  const listed = async () =>
    (await fetchSupplierContacts(supplier_id)).map(({ name, is_primary }) => name + (is_primary ? '*' : ''));
  return { supplier_id, ana, ben, add, listed };
}

// The expected lists also fix the order: the primary contact comes first, the others follow by
// name.
test('creating, editing and choosing each move the flag, and a deleted contact takes it from nobody', async () => {
  const { supplier_id, ana, ben, add, listed } = await withPrimary();
  const cem = await add('Cem', true);
  expect(await listed()).toEqual(['Cem*', 'Ana', 'Ben']);
  // The empty name is sent along on purpose: the list still says "Ben" afterwards, so it doesn't
  // overwrite the stored one.
  await updateSupplierContact(ben.id, { name: '', is_primary: true });
  expect(await listed()).toEqual(['Ben*', 'Ana', 'Cem']);
  await setPrimaryContact(supplier_id, ana.id);
  // Cem is deleted while Ana is primary. Both attempts to give him the flag must fail without
  // having lowered hers, or the last list would show "Ana" without a star.
  await deleteSupplierContact(cem.id);
  await expect(setPrimaryContact(supplier_id, cem.id)).rejects.toMatchObject({ code: 'PGRST116' });
  await expect(updateSupplierContact(cem.id, { is_primary: true })).rejects.toMatchObject({
    code: 'PGRST116',
  });
  expect(await listed()).toEqual(['Ana*', 'Ben']);
});

// Here the first try never reaches the backend, so there is no Cem in the list between the tries
// and Ben can be chosen undisturbed. The second try then counts as a new contact and takes the
// flag from Ben.
test("a colleague's choice during the gap stands, and the second try makes one contact", async () => {
  const { supplier_id, ben, add, listed } = await withPrimary();
  const id = newId();
  const network = cutNetwork('before it is sent', () => true);
  await expect(add('Cem', true, id)).rejects.toThrow(NoAnswer);
  network.restore();
  await setPrimaryContact(supplier_id, ben.id);
  expect(await listed()).toEqual(['Ben*', 'Ana']);
  await add('Cem', true, id);
  expect(await listed()).toEqual(['Cem*', 'Ana', 'Ben']);
});

test('after a lost answer a contact becomes the primary one again, and keeps that with what is corrected', async () => {
  const { supplier_id, ben, ana, listed } = await withPrimary();
  // The third press repeats the first one exactly, but Ana was chosen in between. It has to be
  // carried out again: treated as already done, it would leave the star with Ana.
  await pressUnheard(() => setPrimaryContact(supplier_id, ben.id));
  await setPrimaryContact(supplier_id, ana.id);
  await setPrimaryContact(supplier_id, ben.id);
  expect(await listed()).toEqual(['Ben*', 'Ana']);
  // `ana` dates from her creation and still says she is primary, while Ben is by now. The copy
  // holds the flag as it stands before the edit.
  const seen = { ...ana, is_primary: false };
  await pressUnheard(() => updateSupplierContact(ana.id, { is_primary: true }, seen));
  // The same flag is sent again with a new name, against the same earlier row. The unheard press
  // must neither block the correction nor cost her the star.
  await updateSupplierContact(ana.id, { is_primary: true, name: 'Anna' }, seen);
  expect(await listed()).toEqual(['Anna*', 'Ben']);
});

// Both tries share the id but differ in the flag: the first stored a plain Cem, so the second has
// to raise the flag on that row and take it from Ana, without adding another Cem.
test('a new contact whose answer got lost can still be made the primary one', async () => {
  const { add, listed } = await withPrimary();
  const id = newId();
  await pressUnheard(() => add('Cem', false, id));
  await add('Cem', true, id);
  expect(await listed()).toEqual(['Cem*', 'Ana', 'Ben']);
});

// Unlike in the test before, both tries ask for the flag and only the phone is new. The first try
// had already given Cem the flag and Ben was chosen after it, so the correction must not claim it
// a second time.
test('correcting a new primary contact takes that from nobody who was chosen since', async () => {
  const { supplier_id, ben, add, listed } = await withPrimary();
  const id = newId();
  await pressUnheard(() => add('Cem', true, id));
  await setPrimaryContact(supplier_id, ben.id);
  await createSupplierContact({ supplier_id, name: 'Cem', is_primary: true, phone: '050' }, id);
  expect(await listed()).toEqual(['Ben*', 'Ana', 'Cem']);
});

test('three people at once all get their contact, and one of these is primary', async () => {
  const { add, listed } = await withPrimary();
  await Promise.all(['X', 'Y', 'Z'].map((name) => add(name, true)));
  const names = await listed();
  // Ana, Ben and the three new ones make five. Which of X, Y and Z ends up with the star depends
  // on timing, so the pattern accepts each of them, but Ana must have lost it.
  expect(names).toHaveLength(5);
  expect(names.filter((name) => name.endsWith('*'))).toEqual([expect.stringMatching(/^[XYZ]/)]);
});

test('each type of address has its own default, also when a default changes its type', async () => {
  const { teak: supplier_id } = await openPurchasing();
  const add = (address_type: string, address_line1: string) =>
    createSupplierAddress({
      supplier_id,
      address_type,
      address_line1,
      address_line2: 'Floor 2',
      is_default: true,
    });
  const defaults = async () =>
    (await fetchSupplierAddresses(supplier_id))
      .filter((row) => row.is_default)
      .map((row) => row.address_line1);
  // Both offices are billing addresses, so the new one takes the default from the old one. The
  // dock is the only shipping address and keeps its own.
  await add('billing', 'Old office');
  const dock = await add('shipping', 'Dock');
  await add('billing', 'New office');
  expect(await defaults()).toEqual(['New office', 'Dock']);
  expect(dock.country).toBe('UAE');
  // The edit doesn't mention `is_default`, yet it moves a default into another group: the dock
  // arrives among the billing addresses with its flag, and the new office has to give way. An
  // emptied second line is stored as null, an emptied country as an empty string.
  const emptied = { address_type: 'billing', address_line2: '', country: '' };
  expect(await updateSupplierAddress(dock.id, emptied)).toMatchObject({ address_line2: null, country: '' });
  expect(await defaults()).toEqual(['Dock']);
});

test('nothing is written for another company, and nothing sent without a user', async () => {
  const { supplier_id, ana, ben, add, listed } = await withPrimary();
  // Opening a second company signs its user in, so from here on the contacts of the first are
  // foreign. Deleting one raises no error but has no effect, as the last list shows, while the two
  // changes fail with "no row".
  await openPurchasing();
  await deleteSupplierContact(ana.id);
  for (const change of [
    () => setPrimaryContact(supplier_id, ben.id),
    () => updateSupplierContact(ben.id, { name: 'Mine' }),
  ])
    expect(isNoRow(await change().catch((error) => error))).toBe(true);
  clearUserContext();
  // The filter matches nothing, so no request is cut; the network is only watched, to show that
  // the missing user is noticed before anything is sent.
  const network = cutNetwork('before it is sent', () => false);
  await expect(add('Cem', true)).rejects.toThrow('Not authenticated');
  network.restore();
  expect(network.requests).toEqual([]);
  expect(await listed()).toEqual(['Ana*', 'Ben']);
});
