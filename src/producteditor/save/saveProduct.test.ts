/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { uploadImageToS3 } from '@/app/backend/files/uploads';
import { newId } from '@/app/backend/ids';
import { openStore, type Store } from '@/inventory/testRows';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { type Draft, loadProductForEdit, newDraft } from '../form/draft';
import { EMPTY_FORM, type ProductFormData } from '../form/formData';
import { objectionTo, productEdits } from './productInput';
import { refusalOf, saveProduct } from './saveProduct';

jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn(), confirm: jest.fn() }));
jest.mock('@/app/backend/files/uploads', () => ({
  S3_FOLDERS: { PRODUCTS: 'products' },
  uploadImageToS3: jest.fn(),
}));

const TABLE = { name: 'Oak Table', selling_price: '1,500' };
let store: Store;
beforeAll(() => {
  hurryRetries();
  for (const level of ['error', 'warn', 'log'] as const) jest.spyOn(console, level).mockImplementation();
});
beforeEach(async () => {
  jest.clearAllMocks();
  store = await openStore();
});

const aDraft = () => newDraft({ current: newId() }, EMPTY_FORM);

/** An open form: each call edits it and taps the button, and answers the title of a refusal. */
function editor(draft: Draft = aDraft(), photo: string | null = null) {
  const form = { ...draft.start };
  const editsIn = productEdits(draft.start);
  const uploaded = new Map<string, string>();
  const onSku = (sku: string) => Object.assign(form, { sku });
  return (edits: Partial<ProductFormData> = {}) =>
    saveProduct({ draft, form: { ...Object.assign(form, edits) }, editsIn, photo, uploaded, onSku }).then(
      (saved) => (saved ? undefined : 'not saved'),
      (error) => refusalOf(error, '')[0],
    );
}
const alerts = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);
const added = async () => (await store.rows('products')).slice(1);
const chair = async () => (await store.rows('products'))[0];

test.each<[Partial<ProductFormData>, string | null]>([
  [{ name: ' ' }, 'Product name is required'],
  [{ selling_price: '.' }, 'Selling price must be greater than 0'],
  [{ selling_price: '0.001' }, 'Selling price must be greater than 0'],
  [{ tax_rate: '5%' }, 'Tax Rate (%): Enter a number'],
  [{ cost_price: '-1' }, 'Cost Price: Cannot be negative'],
  [{ cost_price: '2000', margin_percent: '-25', mrp: '1' }, null],
])('%j is met with: %s', (edits, objection) => {
  expect(objectionTo({ ...EMPTY_FORM, ...TABLE, ...edits })).toBe(objection);
});

test('a taken SKU is replaced, and a failed photo stops nothing', async () => {
  jest.mocked(uploadImageToS3).mockResolvedValue({ success: false, error: 'refused' });
  const edits = {
    ...TABLE,
    sku: ' CHR ',
    brand: ' ',
    cost_price: '0.125',
    selling_price: '1,500.125',
    max_discount_percent: '',
    low_stock_threshold: '12.9',
  };
  expect(await editor(aDraft(), 'file:///a.jpg')(edits)).toBeUndefined();
  expect(alerts()).toEqual(['SKU Auto-Adjusted', 'Warning']);
  expect(await added()).toMatchObject([
    {
      sku: expect.stringMatching(/^GEN-CAT-SUB-\d{6}-OT000$/),
      cost_price: 0.125,
      selling_price: 1500.13,
      mrp: 1500.13,
      max_discount_percent: 0,
      low_stock_threshold: 12,
      brand: null,
      image_url: null,
    },
  ]);
});

test('a photo is filed under a name that is safe in an address', async () => {
  jest.mocked(uploadImageToS3).mockResolvedValue({ success: true, url: 'https://files/a.jpg', key: 'a' });
  await editor(aDraft(), 'file:///a.jpg')({ ...TABLE, sku: 'A/B #1_x.2' });
  expect(uploadImageToS3).toHaveBeenCalledWith('file:///a.jpg', 'products', 'A-B-1_x.2');
  expect(await added()).toMatchObject([{ sku: 'A/B #1_x.2', image_url: 'https://files/a.jpg' }]);
});

test('two phones that save one name at once end with two SKUs', async () => {
  // Both have looked for a free SKU before either writes.
  let arrived = 0;
  let release = () => {};
  const both = new Promise<void>((resolve) => {
    release = resolve;
  });
  jest.mocked(uploadImageToS3).mockImplementation(async () => {
    if (++arrived === 2) release();
    await both;
    return { success: true, url: 'https://files/a.jpg', key: 'a' };
  });
  const phones = [editor(aDraft(), 'file:///a.jpg'), editor(aDraft(), 'file:///b.jpg')];
  const saved = await Promise.all(phones.map((save) => save(TABLE)));
  expect(saved).toEqual(expect.arrayContaining(['Duplicate SKU', undefined]));
  expect(await phones[saved.indexOf('Duplicate SKU')]?.()).toBeUndefined();
  expect((await added()).map(({ sku }) => String(sku).slice(-5))).toEqual(['OT000', 'OT001']);
});

test('a create that landed unseen leaves one product, with its SKU and the price as corrected since', async () => {
  const save = editor();
  const restore = loseFrom('POST rpc/commit_writes');
  expect(await save(TABLE)).toBe('Error');
  restore();
  expect(await save({ selling_price: '1600' })).toBeUndefined();
  expect(await added()).toMatchObject([{ sku: expect.stringMatching(/OT000$/), selling_price: 1600 }]);
});

test('an update writes what was edited or emptied, and leaves the rest to the row and to colleagues', async () => {
  await sql(
    `update products set mrp = null, max_discount_percent = null, brand = 'Fjord', image_url = 'x', sku = 'CHR ', barcode = '5012 '
     where id = $1`,
    [store.chair],
  );
  const before = await chair();
  const save = editor(await loadProductForEdit(store.chair));
  await save();
  expect(await chair()).toEqual(before);

  await sql('update products set selling_price = 120 where id = $1', [store.chair]);
  await save({ name: 'Armchair', brand: '', barcode: '5012' });
  expect(await chair()).toEqual({
    ...before,
    name: 'Armchair',
    brand: null,
    barcode: '5012',
    selling_price: 120,
    updated_by: store.userId,
    updated_at: expect.any(String),
  });
});

test('a stored product without a SKU gets one when it is saved', async () => {
  await sql('update products set sku = null where id = $1', [store.chair]);
  await editor(await loadProductForEdit(store.chair))();
  expect(await chair()).toMatchObject({ sku: expect.stringMatching(/^GEN-CAT-SUB-\d{6}-CH000$/) });
});

test('a price that is set back after a lost answer is set back in the row', async () => {
  const save = editor(await loadProductForEdit(store.chair));
  const restore = loseFrom('POST rpc/commit_writes');
  expect(await save({ selling_price: '10' })).toBe('Error');
  restore();
  await save({ selling_price: '100' });
  expect(await chair()).toMatchObject({ selling_price: 100, sku: 'CHR' });
});

test('a colleague’s newer price is replaced only on the user’s word', async () => {
  const save = editor(await loadProductForEdit(store.chair));
  await sql('update products set selling_price = 120, updated_at = now() where id = $1', [store.chair]);
  for (const [isAgreed, outcome, selling_price] of [
    [false, 'not saved', 120],
    [true, undefined, 110],
  ] as const) {
    jest.mocked(confirm).mockResolvedValue(isAgreed);
    expect([await save({ selling_price: '110' }), await chair()]).toMatchObject([outcome, { selling_price }]);
  }
});
