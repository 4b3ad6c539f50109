/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, pressUnheard } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import {
  fetchLowStockItems,
  fetchProductTransactionSummary,
  getInventoryStats,
  getLowStockItems,
} from '../stock/figures';
import { fetchWarehouseStock } from '../stock/stockLevels';
import { openStore, type Store } from '../testRows';
import {
  createWarehouse,
  deleteWarehouse,
  fetchWarehouse,
  fetchWarehouses,
  listWarehouses,
  setDefaultWarehouse,
} from './warehouses';

let store: Store;
beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  hurryRetries();
});
beforeEach(async () => {
  store = await openStore();
});

const defaults = async () =>
  (await listWarehouses()).filter(({ is_default }) => is_default).map(({ name }) => name);

test('warehouses and figures count what the shelves hold', async () => {
  const lamp = await store.own('products', { name: 'Lamp', cost_price: 10, low_stock_threshold: 0 });
  await store.own('products', { name: 'Old', status: 'inactive' });
  await createWarehouse({ name: 'Annex', is_active: false, manager_id: store.userId });
  await store.stock(store.main, 50);
  await store.stock(store.shop, 3);
  await store.stock(store.main, 9, lamp);
  await store.stock(store.shop, -2, lamp);

  expect(await fetchWarehouses()).toMatchObject([
    { name: 'Main', product_count: 2, total_stock_value: 2090 },
    { name: 'Annex', product_count: 0, total_stock_value: 0, manager_name: 'Tariq', country: 'UAE' },
    { name: 'Shop', product_count: 1, total_stock_value: 100 },
  ]);
  expect(await fetchWarehouse(store.shop)).toMatchObject({ product_count: 1, total_stock_value: 120 });
  expect(await fetchWarehouseStock(store.shop)).toMatchObject(Array(2).fill({ warehouse: { name: 'Shop' } }));
  expect(await getInventoryStats()).toEqual({
    total_products: 3,
    active_products: 2,
    out_of_stock_products: 1,
    low_stock_products: 1,
    total_stock_value: 2190,
    total_warehouses: 3,
    active_warehouses: 2,
  });
  expect(await getLowStockItems(2)).toMatchObject([
    { product_name: 'Lamp', product_sku: '-', warehouse_name: 'Shop', low_stock_threshold: 10 },
    { product_name: 'Chair', quantity_on_hand: 3 },
  ]);
  expect(await fetchLowStockItems()).toMatchObject([{ name: 'Old' }]);
});

test('a product’s lines are counted, the invoiced ones by their order’s invoices', async () => {
  for (const [isSplit, status] of [
    [false, 'unpaid'],
    [true, 'paid'],
    [false, 'cancelled'],
  ] as const) {
    const order_id = await store.own('sales_orders', { order_number: status });
    const named = { parent_sales_order_id: order_id, sales_order_id: isSplit ? null : order_id };
    const invoice = { ...named, total: 200, status };
    for (const nth of [1, 2]) await store.own('invoices', { ...invoice, invoice_number: `${status} ${nth}` });
    await store.own('sales_order_items', {
      order_id,
      product_id: store.chair,
      name: 'Chair',
      quantity: 2,
      unit_price: 100,
    });
  }
  expect(await fetchProductTransactionSummary(store.chair)).toEqual({
    quoted: 0,
    ordered: 3,
    invoiced: 2,
    returned: 0,
  });
});

test('there stays one default: after a refusal, a new one and several at once', async () => {
  await expect(createWarehouse({ name: 'New', is_default: true, manager_id: newId() })).rejects.toBeDefined();
  await expect(setDefaultWarehouse(newId())).rejects.toBeDefined();
  expect(await defaults()).toEqual(['Main']);

  const input = { id: newId(), name: 'New', is_default: true };
  await createWarehouse(input);
  expect(await defaults()).toEqual(['New']);

  const all = [store.main, store.shop, input.id];
  await Promise.all([...all, ...all, ...all].map(setDefaultWarehouse));
  expect(await defaults()).toHaveLength(1);
  expect(await listWarehouses()).toHaveLength(3);
});

test('a new warehouse becomes the default when that is ticked after a lost answer, and stays it', async () => {
  const id = newId();
  const save = (typed: object) => createWarehouse({ id, name: 'Annex', ...typed });
  await pressUnheard(() => save({}));
  expect(await defaults()).toEqual(['Main']);
  await pressUnheard(() => save({ is_default: true }), 1);
  expect(await defaults()).toEqual(['Annex']);
  await save({ is_default: true, code: 'ANX' });
  expect(await defaults()).toEqual(['Annex']);
});

test('the default warehouse comes first, also where the flag of another one is empty', async () => {
  await sql('alter table warehouses alter is_default drop not null');
  await sql('update warehouses set is_default = null where id = $1', [store.shop]);
  expect(await listWarehouses()).toMatchObject([{ name: 'Main' }, { name: 'Shop' }]);
});

test('a warehouse is deactivated only when it is known to be empty', async () => {
  await store.stock(store.main, 1);
  await store.stock(store.shop, 0);
  await expect(deleteWarehouse(store.main)).rejects.toThrow('Cannot delete warehouse with stock.');
  const network = cutNetwork('before it is sent', (request) => request === 'GET warehouse_stock');
  await expect(deleteWarehouse(store.main).finally(network.restore)).rejects.toBeDefined();
  await deleteWarehouse(store.shop);
  expect(await listWarehouses()).toMatchObject([{ is_active: true }, { is_active: false }]);
});
