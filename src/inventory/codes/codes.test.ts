/** @jest-environment ./backend/testing/environment.ts */
import { sql } from '@backend/testing/rows';
import { openStore } from '../testRows';
import { productQrImage } from './productQr';
import { scanQRCode } from './resolveCode';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
});

test('a product’s own code holds its barcode, SKU or id, encoded', () => {
  const product = { id: '7', sku: 'A&B #1', barcode: '', qr_code_url: '' };
  expect(productQrImage(product)).toMatch(/\/v1\/create-qr-code\/\?size=200x200&data=A%26B%20%231$/);
  expect(productQrImage({ ...product, sku: null })).toMatch(/data=7$/);
});

test('a code is a barcode before it is a SKU or an id, in its own company, and the cost goes only to who may see it', async () => {
  const store = await openStore();
  const scan = (qrIdentifier: string) => scanQRCode({ qrIdentifier });
  await store.stock(store.main, 2);
  await store.stock(store.shop, 5, store.chair, 1);
  const chair = await scan('CHR');
  expect(chair.inventory).toEqual({
    inStock: true,
    availableQuantity: 6,
    quantity: 7,
    reservedQuantity: 1,
    warehouse: 'Shop',
  });
  expect(chair).not.toHaveProperty('costPrice');

  const role_id = await store.own('roles', { name: 'manager' });
  await store.own('qr_scan_permissions', { role_id, can_see_cost_price: true, can_see_margin: true });
  await sql('update users set role_id = $1 where id = $2', [role_id, store.userId]);
  expect(await scan(store.chair)).toMatchObject({ name: 'Chair', costPrice: 40, margin: 150 });

  await store.own('products', { name: 'Lamp', barcode: 'CHR' });
  await store.own('products', { name: 'Rug', barcode: '0036000291452' });
  expect([await scan('CHR'), await scan('036000291452')]).toMatchObject([{ name: 'Lamp' }, { name: 'Rug' }]);
  await store.own('products', { name: 'Vase', barcode: '042100005264' });
  expect(await scan('0042100005264')).toMatchObject({ name: 'Vase' });
  await openStore();
  expect(await scan(store.chair)).toEqual({ success: false, message: 'Product not found' });
});
