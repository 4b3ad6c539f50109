import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { holdCode, takeCodeAway } from './support/camera';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

const productId = demoId('product:13');
const CHAIR = { name: 'Fjord Dining Chair', barcode: '' };

beforeAll(async () => {
  Object.assign(CHAIR, (await sql('select barcode from products where id = $1', [productId]))[0]);
});
afterEach(takeCodeAway);
afterAll(closeApps);

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const press = (page: Page, name: string | RegExp) => button(page, name).click();
const sees = (page: Page, text: string | RegExp) => page.getByText(text).last().waitFor();
const offered = (page: Page) =>
  page
    .getByRole('dialog')
    .getByRole('button')
    .evaluateAll((buttons) => buttons.map((one) => one.ariaLabel));

async function scanChair(page: Page) {
  await press(page, 'Barcode');
  holdCode(CHAIR.barcode, 'ean13');
  await page.getByRole('dialog').getByText('Swipe down to close').waitFor();
  takeCodeAway();
}

test('a barcode becomes a sheet for a salesperson, and a cart line with a discount within her limit', async () => {
  const sara = await openApp('sara');
  await openRoute(sara, 'QRScanner');
  holdCode('no such product');
  await sees(sara, 'Product not found');
  takeCodeAway();
  await press(sara, 'OK');

  await scanChair(sara);
  expect(await offered(sara)).toEqual(['Details', 'Add to Cart', 'Scan Again']);
  expect(await sara.getByText(/^(Cost|Margin|Supplier)$/).count()).toBe(0);
  await typeInto(sara.getByLabel('Discount percent'), '50');
  await sees(sara, 'Min price: AED 855');
  await cutNetwork(sara, 'before its answer arrives', (request) =>
    request.endsWith('add_to_sales_bucket_v2'),
  );
  await press(sara, 'Add to Cart');
  await press(sara, 'View Bucket');
  expect(await sara.getByLabel(`Discount on ${CHAIR.name}`).last().inputValue()).toBe('95');
  expect(await sara.locator('video').count()).toBe(0);
  const mine = [productId, demoId('user:sara')];
  expect(
    await sql(
      "select quantity, line_total from sales_bucket where product_id = $1 and user_id = $2 and status = 'active'",
      mine,
    ),
  ).toEqual([{ quantity: 1, line_total: 855 }]);

  await openRoute(sara, 'ProductDetail', { productId });
  await sees(sara, 'Stock by Warehouse');
  expect(
    await sara.getByRole('button', { name: /Stock$|Transfer|Edit product|Delete Product/ }).count(),
  ).toBe(0);
});

test('the storekeeper scans the same chair, writes some off through a gap in the network, and moves the rest', async () => {
  const main = demoId('warehouse:2');
  await sql('delete from warehouse_stock where product_id = $1', [productId]);
  await sql(
    'insert into warehouse_stock (company_id, product_id, warehouse_id, quantity_on_hand) values ($1, $2, $3, 12)',
    [demoId('company:oasis'), productId, main],
  );
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'InventoryHub');
  await press(tariq, 'Scan product');
  await scanChair(tariq);
  expect(await offered(tariq)).toEqual(['Details', 'Adjust', 'Transfer', 'Edit', 'Scan Again']);
  await press(tariq, 'Adjust');
  await sees(tariq, 'Current Total Stock: 12');
  expect(await tariq.locator('video').count()).toBe(0);

  await press(tariq, 'Remove Stock');
  await press(tariq, 'Damaged/Expired');
  await typeInto(tariq.getByLabel('Quantity', { exact: true }), '13');
  await press(tariq, 'Remove Stock');
  await sees(tariq, 'Adjustment would result in negative stock');
  await press(tariq, 'OK');
  await typeInto(tariq.getByLabel('Quantity', { exact: true }), '2');
  await cutNetwork(tariq, 'before its answer arrives', (request) =>
    /^(PATCH warehouse_stock|POST inventory_movements)/.test(request),
  );
  await press(tariq, 'Remove Stock');
  await sees(tariq, 'Stock removed successfully!');
  await press(tariq, 'OK');
  expect(await sql("select description from transactions where transaction_number like 'ADJ-JE-%'")).toEqual([
    { description: 'Inventory adjustment (damage): Damaged/Expired' },
  ]);

  await press(tariq, 'Close scanner');
  await press(tariq, 'Search products');
  await typeInto(tariq.getByLabel('Search products, vendors...'), CHAIR.barcode);
  await press(tariq, new RegExp(CHAIR.name));
  await sees(tariq, '10 in stock');
  await press(tariq, 'Transfer');
  await press(tariq, 'Jebel Ali Warehouse, 10 units');
  await press(tariq, 'Al Quoz Showroom');
  await press(tariq, 'All');
  await press(tariq, 'Transfer Stock');
  await tariq.getByRole('alertdialog').getByRole('button', { name: 'Transfer' }).click();
  await sees(tariq, 'Stock transferred successfully');
  await press(tariq, 'OK');
  expect(
    await sql('select quantity_on_hand as held from warehouse_stock where product_id = $1 order by 1', [
      productId,
    ]),
  ).toEqual([{ held: 0 }, { held: 10 }]);
});
