/** @jest-environment ./backend/testing/environment.ts */
import { openPurchasing } from '../testRows';
import {
  assignTagToSupplier,
  createSupplierTag,
  deleteSupplierTag,
  fetchSupplierTagAssignments,
  fetchSupplierTags,
  removeTagFromSupplier,
  seedDefaultTags,
} from './tags';

/**
 * Sorted, because the assignments are compared without regard to the order they are read in.
 */
const names = (tags: { name: string }[]) => tags.map(({ name }) => name).sort();

test('a deleted tag leaves every supplier; a system tag stays with its assignments', async () => {
  await openPurchasing();
  await createSupplierTag({ name: 'Theirs' });
  const { teak, oak } = await openPurchasing();
  const own = await createSupplierTag({ name: 'Artisan' });
  // Seeding twice must still give four system tags. They come before the company's own, which is
  // why "Artisan" stands last, and "Theirs" is absent because it belongs to the company opened
  // first.
  await seedDefaultTags();
  await seedDefaultTags();
  const tags = await fetchSupplierTags();
  expect(tags.map(({ name }) => name)).toEqual(['Import', 'Local', 'Preferred', 'Under Review', 'Artisan']);
  const system = tags[0]?.id ?? '';

  // Teak gets both tags twice, and each must still be listed once.
  for (const supplier of [teak, teak, oak])
    for (const tag of [own.id, system]) await assignTagToSupplier(supplier, tag);
  await removeTagFromSupplier(oak, system);
  expect(names(await fetchSupplierTagAssignments(teak))).toEqual(['Artisan', 'Import']);
  // Deleting the system tag raises no error and changes nothing.
  await deleteSupplierTag(system);
  await deleteSupplierTag(own.id);
  expect(names(await fetchSupplierTagAssignments(teak))).toEqual(['Import']);
  expect(await fetchSupplierTagAssignments(oak)).toEqual([]);
});
