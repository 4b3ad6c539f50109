/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { deleteSupplier } from '@/inventory/suppliers/suppliers';
import { openTestShowroom } from '../testRows';
import { createEntry, findEntry, readLookupLists } from './customLookups';

test('an entry of the very name is found, every character taken as it stands, active ones first', async () => {
  const { company, sofas } = await openTestShowroom();
  const material = (name: string, is_active = true) => ({ company_id: company, name, is_active });
  // The first two names differ only in case, so the search for "100% WOOL" shows that the active
  // row wins over the inactive one.
  await insert('product_materials', [
    material('100% Wool', false),
    material('100% wool'),
    material('100x Wool'),
    material('Linen*'),
  ]);
  const find = (name: string) => findEntry({ companyId: company, kind: 'material', name });
  expect(await find('100% WOOL')).toMatchObject({ name: '100% wool' });
  expect(await find('linen*')).toMatchObject({ name: 'Linen*' });
  // As patterns, "Line%" would match "Linen*" and "100_ Wool" would match "100x Wool"; finding
  // neither proves that both signs are taken literally.
  expect(await find('Line%')).toBeUndefined();
  expect(await find('100_ Wool')).toBeUndefined();

  // A type counts under its own category only.
  const type = { companyId: company, kind: 'subcategory' as const, name: 'Sofas' };
  // Sofas is itself a category without a parent, so it is not found as a type under its own id,
  // though the same name is found as a category.
  expect(await findEntry({ ...type, parentId: sofas })).toBeUndefined();
  expect(await findEntry({ ...type, kind: 'category' })).toMatchObject({ id: sofas });
});

test('a new entry stands in its list', async () => {
  const { company, sofas } = await openTestShowroom();
  const entry = { companyId: company, kind: 'subcategory' as const, name: 'Daybeds', parentId: sofas };
  const id = newId();
  expect(await createEntry(entry, id)).toMatchObject({ id, name: 'Daybeds' });
  expect((await readLookupLists(company)).subcategory.data).toMatchObject([{ id, parent_name: 'Sofas' }]);
  // Categories and types share one table: the count of 2 is Sofas plus the new Daybeds.
  expect(await sql('select id from product_categories where company_id = $1', [company])).toHaveLength(2);
});

test('a supplier added on the spot is offered, and one that is deleted no longer', async () => {
  const { company, supplier } = await openTestShowroom();
  // With these column defaults a new supplier is active only because createEntry sends both values
  // itself.
  await sql("alter table suppliers alter is_active set default false, alter status set default 'pending'");
  const { id } = await createEntry({ companyId: company, kind: 'supplier', name: 'Oak Yard' }, newId());
  await deleteSupplier(supplier);
  // The exact comparison also shows that just id and name are read for a supplier.
  expect((await readLookupLists(company)).supplier.data).toEqual([{ id, name: 'Oak Yard' }]);
});
