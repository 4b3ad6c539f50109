/*
 * Fills the product form as a shopkeeper would and compares the stored rows with what was entered.
 * The first test follows one new product from photo and scan to another employee's cart, with the
 * answer to its save lost on the way. The second saves an existing product unchanged and then
 * makes two new ones from a single form. The simulated camera code is shared state, so it is
 * cleared after each test.
 */
import { join } from 'node:path';
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { holdCode, takeCodeAway } from './support/camera';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, enter, press, sees, told } from './support/taps';

/**
 * A valid EAN-13: the first twelve digits weigh 89, and the check digit 1 brings them to 90. The
 * last six digits come back in the expected SKU.
 */
const BARCODE = '4006381333931';
/** 1,608 pixels. */
const WIDE_PICTURE = join(__dirname, '..', 'assets', 'screens.png');

// Also runs after a failed test, so a code that is still held does not reach the next scanner.
afterEach(takeCodeAway);
afterAll(closeApps);

/**
 * Serves the material, category and supplier dialogs alike. Waiting for the notice keeps the next
 * tap from coming before the entry is there.
 */
async function addEntry(page: Page) {
  await press(page, 'Add');
  await told(page, 'added successfully!');
}

test('a product with photo, barcode and a new material is added through a lost answer, scanned and sold', async () => {
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'InventoryHub');
  await press(tariq, 'Add product');
  await press(tariq, 'Add Photo');
  await chooseFile(button(tariq, 'Choose from Library'), WIDE_PICTURE);
  // Waits until the picture has been scaled down from its 1,608 pixels. The stored file is
  // measured against the same width later.
  await tariq.waitForFunction(() => [...document.images].some(({ naturalWidth }) => naturalWidth === 1200));
  await press(tariq, 'Scan barcode');
  await sees(tariq, 'Align barcode within the frame');
  holdCode(BARCODE, 'ean13');
  // The scanner closes by itself once it has read the code, so the frame text going away is the
  // sign of success.
  await tariq.getByText('Align barcode within the frame').waitFor({ state: 'detached' });
  takeCodeAway();
  await enter(tariq, 'Product Name *', 'Souk Stool');

  await press(tariq, 'Material: Select Material');
  await enter(tariq, 'Search', 'Mango wood');
  await press(tariq, 'Add New Material');
  await enter(tariq, 'Cost Modifier', '1.2');
  await addEntry(tariq);
  await enter(tariq, 'Cost Price', '200');
  await enter(tariq, 'Markup %', '60');
  // 60 % on a cost of 200 is 120, which gives a price of 320. The margin is measured on that
  // price: 120 / 320 = 37.5 %.
  await sees(tariq, 'Profit: AED 120.00 (60.0% markup · 37.5% margin)');

  const isWriting = (request: string) => request === 'POST rpc/commit_writes';
  // The write may be stored although its answer is lost. The second press must then lead to the
  // same product, which the list of exactly one stool below confirms.
  const gap = await cutNetwork(tariq, 'before its answer arrives', isWriting);
  await press(tariq, 'Create Product');
  await told(tariq, 'No Answer');
  gap.restore();
  await press(tariq, 'Create Product');
  await press(tariq, 'View Product');
  await sees(tariq, 'Stock by Warehouse');
  // A left join, so a product saved without its material would still be found and show up as a
  // mismatch.
  const stools = await sql<{ id: string; image_url: string }>(
    `select p.*, m.name as material, m.cost_modifier from products p left join product_materials m on m.id = material_id
     where p.name = 'Souk Stool'`,
  );
  expect(stools).toMatchObject([
    {
      barcode: BARCODE,
      sku: 'SKU-333931',
      selling_price: 320,
      mrp: 400,
      material: 'Mango wood',
      cost_modifier: 1.2,
    },
  ]);
  // Lists load it whole. A PNG has its width there.
  const photo = Buffer.from(await (await fetch(stools[0]?.image_url ?? '')).arrayBuffer());
  // In a PNG, 8 bytes of signature, 4 of chunk length and 4 of chunk type come before the width,
  // which is a big-endian number.
  expect(photo.readUInt32BE(16)).toBe(1200);

  // Puts four pieces into a warehouse before Sara opens the app and scans the product.
  await sql(
    'insert into warehouse_stock (company_id, product_id, warehouse_id, quantity_on_hand) values ($1, $2, $3, 4)',
    [demoId('company:oasis'), stools[0]?.id, demoId('warehouse:2')],
  );
  const sara = await openApp('sara');
  await openRoute(sara, 'QRScanner');
  await press(sara, 'Barcode');
  holdCode(BARCODE, 'ean13');
  await press(sara, 'Add to Cart');
  await button(sara, 'View Bucket').waitFor();
  expect(
    await sql('select quantity, line_total from sales_bucket where product_id = $1', [stools[0]?.id]),
  ).toEqual([{ quantity: 1, line_total: 320 }]);
});

test('a stored product stays as it is; a new subcategory and supplier serve two products in a row', async () => {
  // Set before the app opens. The supplier made below is given no country or currency, yet must
  // end up with these two.
  await sql("update companies set country = 'Oman', currency = 'OMR' where id = $1", [
    demoId('company:oasis'),
  ]);
  const productId = demoId('product:13');
  // Reads every column, so a value that was merely rounded or reformatted by the save would break
  // the comparison.
  const stored = () => sql('select * from products where id = $1', [productId]);
  const before = await stored();
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'EditProduct', { productId });
  await press(tariq, 'Update Product');
  await told(tariq, 'Product updated successfully!');
  expect(await stored()).toEqual(before);
  // The old form has to be gone before the next one opens, or the following taps could land on it.
  await button(tariq, 'Update Product').waitFor({ state: 'detached' });

  await openRoute(tariq, 'AddProduct');
  await press(tariq, 'Category: Select Category');
  await press(tariq, 'New category');
  await enter(tariq, 'Name', 'Poufs');
  await press(tariq, 'Add');
  // Without a parent the entry is refused, but the dialog keeps the name, which is not typed
  // again.
  await told(tariq, 'Please select a parent category for subcategory');
  await press(tariq, 'Sofas');
  await enter(tariq, 'HSN Code', '940180');
  await enter(tariq, 'GST Rate', '12');
  await addEntry(tariq);
  await press(tariq, 'Category: Poufs');
  // Searching for the parent's name must also find the subcategory below it.
  await enter(tariq, 'Search', 'sofas');
  await press(tariq, 'Poufs');
  await press(tariq, /^Supplier: /);
  await press(tariq, 'New supplier');
  await enter(tariq, 'Name', 'Nizwa Crafts');
  await addEntry(tariq);

  // Enters just name and price. Category and supplier are chosen once, so the second product shows
  // whether the form has kept them.
  const create = async (name: string) => {
    await enter(tariq, 'Product Name *', name);
    await enter(tariq, 'Selling Price *', '90');
    await press(tariq, 'Create Product');
  };
  // The first save ends while a notice is open on top.
  const writing = '**/rpc/commit_writes';
  // Holds the write back until the Inbox lies over the form, then lets it go on its way. The save
  // therefore ends while its own screen is covered.
  await tariq.route(writing, async (route) => {
    await openRoute(tariq, 'Inbox');
    await route.fallback();
  });
  await create('Round Pouf');
  await told(tariq, 'Product created successfully!');
  // Removed before the second product, whose write would otherwise open the Inbox again.
  await tariq.unroute(writing);
  await tariq.goBack();
  await create('Red Pouf');
  await press(tariq, 'Add Another');
  const pouf = {
    category: 'Sofas',
    subcategory: 'Poufs',
    hsn_code: '940180',
    tax_rate: 12,
    country: 'Oman',
    currency: 'OMR',
  };
  expect(
    await sql(
      `select p.*, s.country, s.currency from products p join suppliers s on s.id = supplier_id
       where s.name = 'Nizwa Crafts' order by p.created_at`,
    ),
  ).toMatchObject([
    { ...pouf, sku: expect.stringMatching(/^NZWCR-SFS-PFS-\d{6}-R[OP]000$/) },
    { ...pouf, sku: expect.stringMatching(/^NZWCR-SFS-PFS-\d{6}-R[EP]00[01]$/) },
  ]);
});
