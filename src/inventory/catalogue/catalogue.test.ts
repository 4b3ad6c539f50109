/** @jest-environment ./backend/testing/environment.ts */
import { afterFirst, cutNetwork } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { openStore, type Store } from '../testRows';
import { fetchKitComponentIds, getKitComponents } from './kits';
import {
  createProduct,
  deleteProduct,
  fetchProduct,
  fetchProducts,
  getProductByBarcode,
  getProductCategories,
  updateProduct,
} from './products';
import { generateBaseSKU, initialsOf } from './skuCodes';
import { checkSkuExists, getNextAvailableSku, getNextFullSku } from './skus';

let store: Store;
// The silence on console.log holds for all tests in here.
beforeAll(() => jest.spyOn(console, 'log').mockImplementation());
beforeEach(async () => {
  store = await openStore();
});

test('the catalogue is read whole, with stock over all warehouses, and never with zeros for a failed read', async () => {
  // These 2400 and the store's chair make the 2401 products expected below. Their old date puts
  // them behind the chair, and just one of them has the category "chairs", which a read that loses
  // rows could miss.
  await sql(
    `insert into products (company_id, name, category, updated_at)
     select $1, 'Stool ' || n, case when n = 2400 then 'chairs' else 'Tables' end, '2020-01-01' from generate_series(1, 2400) n`,
    [store.companyId],
  );
  // The chair has 2 pieces here and 3 in the shop, with 6 reserved. That makes 5 in total and -1
  // available: a shortage is not cut to 0.
  await store.stock(store.main, 2, store.chair, 6);
  await store.stock(store.shop, 3);
  // A colleague saves the product that would come last.
  afterFirst('GET products', () =>
    sql(
      `update products set updated_at = now() where id = (
         select id from products where company_id = $1 and name <> 'Chair' order by id desc limit 1)`,
      [store.companyId],
    ),
  );
  const products = await fetchProducts();
  expect(products).toHaveLength(2401);
  // The product that the colleague saved is the latest change and comes first, so the chair is
  // second.
  expect(products[1]).toMatchObject({
    name: 'Chair',
    total_stock: 5,
    reserved_stock: 6,
    available_stock: -1,
  });
  // The plain sort compares character codes, which puts the capital T before the small c.
  expect(await getProductCategories()).toEqual(['Tables', 'chairs']);

  // Only the stock read is cut. Both calls must fail as a whole, since a product without its stock
  // would look sold out.
  const network = cutNetwork('before it is sent', (request) => request === 'GET warehouse_stock');
  // Waiting for both to settle keeps the network from being restored while one is still reading.
  const reads = await Promise.allSettled([fetchProduct(store.chair), getProductByBarcode('CHR')]);
  network.restore();
  expect(reads.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
});

test('a scanned code is a barcode before it is a SKU, of one product that is not deleted', async () => {
  // The lamp's barcode is the chair's SKU, so one code fits two products in different columns.
  const lamp = await store.own('products', { name: 'Lamp', barcode: 'CHR' });
  expect(await getProductByBarcode('CHR')).toMatchObject({ id: lamp, total_stock: 0 });
  const twin = await store.own('products', { name: 'Twin', barcode: 'CHR' });
  // Two products now share the barcode, and the lookup refuses to pick one.
  await expect(getProductByBarcode('CHR')).rejects.toBeDefined();
  await deleteProduct(lamp);
  await deleteProduct(twin);
  // With both deleted no barcode fits any more, and the search goes on to the SKU.
  expect(await getProductByBarcode('CHR')).toMatchObject({ id: store.chair });
  // Deleting twice is no error, because an edit that sets is_deleted does not ask for an undeleted
  // row. The plain edit after it does, and finds none.
  await deleteProduct(lamp);
  await expect(updateProduct(lamp, { name: 'Lamp 2' })).rejects.toThrow('The record was not found');
  expect(await fetchProduct(lamp)).toMatchObject({ name: 'Lamp', is_deleted: true, status: 'inactive' });
  expect(await getProductByBarcode('chr')).toBeNull();
});

test('a barcode of 12 digits is found also where it is stored with a 0 before it, and the other way round', async () => {
  const [short, long] = ['036000291452', '0012345678905'];
  const tray = await store.own('products', { name: 'Tray', barcode: short });
  const vase = await store.own('products', { name: 'Vase', barcode: long });
  // No barcode or SKU is exactly this code, so it is found only by the third lookup, which takes
  // the 0 off.
  expect(await getProductByBarcode(`0${short}`)).toMatchObject({ id: tray });
  expect(await getProductByBarcode(long.slice(1))).toMatchObject({ id: vase });
  // Whoever has exactly this code comes first.
  const bowl = await store.own('products', { name: 'Bowl', sku: `0${short}` });
  // The bowl has the code as its SKU, which is tried before the tray's other form of the barcode.
  expect(await getProductByBarcode(`0${short}`)).toMatchObject({ id: bowl });
});

test('a product is created and queued, keeps a 0 and a false, and belongs to its company', async () => {
  // The 0 and the false survive because createProduct replaces only null and undefined in these
  // columns. The empty SKU becomes null, and the name keeps its spaces; only the queued alias is
  // trimmed.
  const input = { id: newId(), name: ' Oak Table ', sku: '', low_stock_threshold: 0, track_inventory: false };
  expect(await createProduct(input)).toMatchObject({ ...input, sku: null, mrp: 0, created_by: store.userId });
  expect(await store.rows('product_identity_queue', 'dedupe_key')).toMatchObject([
    { dedupe_key: `q|manual|-|-|${input.id}`, facts: { alias: 'oak table', barcode: null } },
  ]);
  await expect(createProduct({ name: 'Other', sku: 'CHR' })).rejects.toThrow('products_company_sku_unique');
  // Null clears a column, while undefined leaves it as it was.
  expect(await updateProduct(store.chair, { sku: null, name: undefined })).toMatchObject({
    sku: null,
    name: 'Chair',
  });
  // Another store is opened, so the edit now looks for the product in a different company.
  await openStore();
  await expect(updateProduct(input.id, { name: 'Taken' })).rejects.toBeDefined();
});

test('SKUs are spelt from the names', () => {
  // The base SKU ends with the day, month and year, so the clock is set to 5 March 2027.
  jest.useFakeTimers({ now: new Date(2027, 2, 5) });
  const bases = [
    generateBaseSKU(),
    generateBaseSKU('Acme Tiles', 'Tiles', 'Aeo'),
    generateBaseSKU('Eau', 'B', '--'),
  ];
  // The real clock returns before the expectations, so a failing one does not leave the fake clock
  // to later tests.
  jest.useRealTimers();
  expect(bases).toEqual(['GEN-CAT-SUB-050327', 'ACMTL-TLS-AEO-050327', 'E-B-SUB-050327']);
  // Two words give their initials, and one word its first two letters. A single letter is doubled,
  // a leading number is passed over, and an empty name gives XX.
  expect(['Oak Table', 'Table', 'X', '3 Seater Sofa', ''].map(initialsOf)).toEqual([
    'OT',
    'TA',
    'XX',
    'SS',
    'XX',
  ]);
});

test('the next SKU is the lowest that no other product holds, deleted or not', async () => {
  const hold = (sku: string, is_deleted = false) =>
    store.own('products', { name: `Holds ${sku}`, sku, is_deleted });
  const first = await hold('B-OT000');
  // 001 is held in small letters and 002 by a deleted product, and both count as taken. B-OT0031
  // only begins like 003 and does not hold it, so 003 is free.
  await Promise.all([hold('b-ot001'), hold('B-OT002', true), hold('B-OT0031'), hold('B'), hold('B-1', true)]);
  expect(await getNextFullSku('B', 'Oak Table')).toBe('B-OT003');
  // A product's own SKU does not stand in its way when its id is given.
  expect(await getNextFullSku('B', 'Oak Table', first)).toBe('B-OT000');
  expect(await getNextAvailableSku('B')).toBe('B-2');
  expect(await checkSkuExists('B-OT002')).toBe('Holds B-OT002');
  expect(await checkSkuExists('B-OT000', first)).toBeNull();
});

test('a kit lists its active lines in order', async () => {
  const kit = await store.own('products', { name: 'Set', is_kit: true });
  const lamp = await store.own('products', { name: 'Lamp' });
  const line = (component_product_id: string, component_name: string, more: object) =>
    store.own('bom_components', { parent_product_id: kit, component_product_id, component_name, ...more });
  // The line that comes second is stored first, so the order below must come from sequence_order.
  await line(store.chair, 'Spare', { sequence_order: 2, is_optional: true });
  await line(store.chair, 'Chairs', { sequence_order: 1, quantity: 6 });
  await line(lamp, 'Lamp', { is_active: false });
  expect(await getKitComponents(kit)).toMatchObject([
    {
      component_name: 'Chairs',
      component_sku: 'CHR',
      quantity: 6,
      unit: 'pcs',
      cost_price: 40,
      is_optional: false,
    },
    { component_name: 'Spare', is_optional: true },
  ]);
  // The chair is on two lines but is listed once, and the lamp's only line is inactive.
  expect(await fetchKitComponentIds()).toEqual(new Set([store.chair]));
});
