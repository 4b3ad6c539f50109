/** @jest-environment ./backend/testing/environment.ts */
import { TAX_CODES } from '@backend/demo/goods/taxCodes';
import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { insert } from '@backend/testing/rows';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { openStore } from '../testRows';
import { getHSNByCode, searchHSNCodes } from './hsnCodes';
import {
  createProductCategory,
  createProductMaterial,
  createProductPriceTier,
  fetchProductLookupOptions,
  hasProductLookupData,
} from './lookups';

beforeAll(() => {
  // Silences the app's own logging, so that the test output shows results only.
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
});

test('a name is found as it stands or written anew, but not when the look for it fails', async () => {
  const store = await openStore();
  // Read as a pattern, `100% Cotton` would match this name too, since `%` stands for any text.
  await store.own('product_materials', { name: '100 Egyptian Cotton' });
  // A modifier of 0 is stored as 1, the factor that leaves the cost unchanged.
  const cotton = await createProductMaterial({ name: '100% Cotton', cost_modifier: 0 });
  expect(cotton).toMatchObject({ name: '100% Cotton', cost_modifier: 1 });
  expect(await createProductMaterial({ name: ' 100% cotton ' })).toMatchObject({ id: cotton.id });
  const tried = { id: newId(), name: 'Mango wood' };
  const restore = loseFrom('POST rpc/commit_writes');
  // The row is saved although the call fails, so the next try under the same id but another name
  // is refused.
  await expect(createProductMaterial(tried).finally(restore)).rejects.toBeDefined();
  await expect(createProductMaterial({ ...tried, name: '100% Cotton' })).rejects.toThrow(AlreadyRecorded);
  // A failed look must not pass for "no such name", or a second row would be written.
  const network = cutNetwork('before it is sent', (request) => request.startsWith('GET'));
  await expect(createProductMaterial({ name: '100% Cotton' }).finally(network.restore)).rejects.toBeDefined();
  // Only categories count here, and so far there are just materials.
  expect(await hasProductLookupData()).toBe(false);

  const tiles = await createProductCategory({ name: ' Wall & Floor Tiles', default_gst_rate: 0 });
  // The same name under a parent is a different category, so this adds a second row.
  await createProductCategory({ name: 'wall & floor tiles', parent_id: tiles.id });
  await createProductPriceTier({ name: 'Top', min_price: 900, max_price: 0 });
  const { categories, materials, price_tiers } = await fetchProductLookupOptions();
  expect(tiles).toMatchObject({ slug: 'wall-floor-tiles', default_gst_rate: 0 });
  // `sort` compares null as the text "null", which comes after the capital W.
  expect(categories.map(({ parent_name }) => parent_name).sort()).toEqual([tiles.name, null]);
  // Egyptian Cotton, 100% Cotton and Mango wood: no repeat has added a row.
  expect(materials).toHaveLength(3);
  expect(price_tiers).toMatchObject([{ max_price: null }]);
});

test('tax codes are searched from two characters on; before that the chapters show', async () => {
  await insert('hsn_codes', TAX_CODES);
  const codes = async (text: string) => (await searchHSNCodes(text, 2)).map(({ code }) => code);
  // A single character gives the chapters whatever it is, so 44 and 57 appear for "9".
  expect([await codes('9'), await codes(' "94" ')]).toEqual([
    ['44', '57'],
    ['94', '9401'],
  ]);
  expect([await getHSNByCode('9405'), await getHSNByCode('1')]).toMatchObject([
    { full_path: '9405', gst_rate: 18 },
    null,
  ]);
});
