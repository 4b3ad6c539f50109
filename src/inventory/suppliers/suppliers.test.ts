/** @jest-environment ./backend/testing/environment.ts */
import { insert, sql } from '@backend/testing/rows';
import { clearCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import {
  createSupplier,
  deleteSupplier,
  fetchSupplier,
  fetchSuppliers,
  fetchSuppliersForProducts,
  fetchSuppliersForShowroom,
  isCodeTaken,
  updateSupplier,
  updateSupplierStatus,
} from './suppliers';
import { signInPurchaser } from './testRows';

const names = (rows: { name: string }[]) => rows.map(({ name }) => name);

test('a new supplier takes the defaults, and a change writes only what it carries', async () => {
  const { user } = await signInPurchaser();
  const { id } = await createSupplier({
    name: 'Teak',
    email: 'a@teak.example',
    phone: '1',
    lead_time_days: 0,
    latitude: 25.2,
    longitude: 0,
  });
  // The lead time of 0 is kept, because its default replaces only a missing value. The longitude
  // of 0 is stored as null, and since a position counts only when both coordinates are other than
  // 0, `geocoded_at` stays null too.
  expect(await fetchSupplier(id)).toMatchObject({
    supplier_type: 'external_vendor',
    country: 'UAE',
    currency: 'AED',
    payment_terms_days: 30,
    lead_time_days: 0,
    status: 'active',
    longitude: null,
    geocoded_at: null,
    created_by: user,
  });
  // `status` isn't among the columns that `updateSupplier` picks, so "x" is dropped. The empty
  // country becomes null, although a new supplier would get "UAE" for it, and `phone` isn't named,
  // so it stays.
  const changes = { email: '', country: '', payment_terms_days: 0, latitude: 25, longitude: 55, status: 'x' };
  expect(await updateSupplier(id, changes)).toMatchObject({
    email: null,
    country: null,
    phone: '1',
    payment_terms_days: 0,
    status: 'active',
    geocoded_at: expect.any(String),
    updated_by: user,
  });
});

test('each list holds what it should, beyond a thousand rows too', async () => {
  const { company_id } = await signInPurchaser();
  const group = newId();
  await insert('supplier_groups', [{ id: group, company_id, name: 'Imports' }]);
  // Inserted directly, since `createSupplier` doesn't take `is_active`. The row names no status,
  // yet the product list below expects it among the active ones, so the test relies on the
  // column's default.
  await insert('suppliers', [{ company_id, name: 'Off', is_active: false }]);
  await createSupplier({ name: 'Good', supplier_group_id: group });
  const gone = await createSupplier({ name: 'Gone' });
  await deleteSupplier(gone.id);
  await updateSupplierStatus((await createSupplier({ name: 'Bad' })).id, 'blacklisted');

  expect((await fetchSuppliers()).map((row) => [row.name, row.supplier_group_name])).toEqual([
    ['Bad', null],
    ['Good', 'Imports'],
    ['Off', null],
  ]);
  // "Off" is missing only from the showroom's list, which also asks for `is_active`; "Bad" is
  // missing from both because of its status.
  expect(names(await fetchSuppliersForProducts())).toEqual(['Good', 'Off']);
  expect(names(await fetchSuppliersForShowroom())).toEqual(['Good']);
  // Deleting sets a flag and leaves the status alone, and a lookup by id doesn't filter by that
  // flag.
  expect(await fetchSupplier(gone.id)).toMatchObject({ is_deleted: true, status: 'active' });

  // These 1100 rows and the three listed above make 1103, more than a thousand. They share one
  // name, so the order by name alone doesn't tell them apart.
  await sql(`insert into suppliers (company_id, name) select $1, 'Same' from generate_series(1, 1100)`, [
    company_id,
  ]);
  expect(await fetchSuppliers()).toHaveLength(1103);
});

test("another company's supplier can be neither read nor changed, and its code is free", async () => {
  await signInPurchaser();
  const { id } = await createSupplier({ name: 'Theirs', code: 'VND-1' });
  // The `catch` turns the refusal into a value, so that `isCodeTaken` gets the error itself.
  expect(isCodeTaken(await createSupplier({ name: 'Twin', code: 'VND-1' }).catch((error) => error))).toBe(
    true,
  );
  // From here on a purchaser of another company is signed in, for whom the same code is still
  // free.
  await signInPurchaser();
  await createSupplier({ name: 'Ours', code: 'VND-1' });
  expect(await fetchSupplier(id)).toBeNull();
  await expect(updateSupplier(id, { name: 'Mine' })).rejects.toThrow('The record was not found');
  // Unlike the edit above, this resolves without an error, as its update matches no row. The row
  // is therefore read by plain SQL, which isn't bound to the signed-in company, to show that it is
  // unchanged.
  await deleteSupplier(id);
  expect(await sql('select name, is_deleted from suppliers where id = $1', [id])).toEqual([
    { name: 'Theirs', is_deleted: false },
  ]);
  // Without a company the list has to fail, not run without its company filter.
  clearCompanyContext();
  await expect(fetchSuppliers()).rejects.toThrow('No company ID found');
});
