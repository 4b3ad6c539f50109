/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { NoAnswer } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { nextQueueOrderNumber } from '../numbers';
import { cancelPurchaseOrder, getPurchaseOrders, sendPurchaseOrder } from '../orders/orders';
import { type Office, openOffice } from '../testRows';
import { createPOFromManufacturingItems } from './createOrder';
import { getGroupedByVendor, getPendingManufacturingItems } from './queue';
import type { ManufacturingQueueItem } from './queueItems';

let office: Office;
let items: ManufacturingQueueItem[];

beforeAll(() => {
  // Keeps the failures that the tests provoke on purpose out of the test output.
  for (const level of ['log', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  hurryRetries();
});

beforeEach(async () => {
  office = await openOffice();
  await office.sell('Sofa', 10);
  await office.sell('Bed', 2);
  // Must stay out of the queue: the tests below count on two lines, Sofa and Bed.
  await office.sell('Unwanted', 1, { status: 'cancelled' });
  items = await getPendingManufacturingItems();
});

/**
 * Uses `items` as they are at the call, so a test that changes the rows has to read them again
 * first. Without an `id`, each call makes an order of its own.
 */
const create = (options = {}, id?: string) =>
  createPOFromManufacturingItems(items, { supplier_id: office.supplier, ...options }, id);
const queued = async () => (await getPendingManufacturingItems()).map((item) => item.product_name);

// The empty colour is left out, with no stray comma. Bed comes first because it was sold last and
// the queue is newest first.
test('the order tells the supplier the size and the instructions of what is made', async () => {
  const specifications = { color: '', dimensions: '3.20 m x 1.10 m', notes: 'Rounded corners' };
  await sql("update custom_products set specifications = $1 where name = 'Bed'", [specifications]);
  // On the quote the salesperson can make another thing of a line.
  await sql("update custom_products set specifications = $1, name = 'Chaise' where name = 'Sofa'", [
    specifications,
  ]);
  // The order's lines take their description from the items passed in, so the changed
  // specifications only show after a new read.
  items = await getPendingManufacturingItems();
  expect((await create()).items.map(({ description }) => description)).toEqual([
    'Bed: 3.20 m x 1.10 m, Rounded corners',
    'Sofa: 3.20 m x 1.10 m, Rounded corners (entered for Chaise)',
  ]);
});

test('the lines leave the queue with their order, and return when it is cancelled', async () => {
  // 12 is a quantity, 10 sofas and 2 beds, not a number of lines.
  expect(await getGroupedByVendor()).toMatchObject([{ total_items: 12, total_value: 1200 }]);
  const itemTaxRates = Object.fromEntries(items.map(({ id }) => [id, 5]));
  const { po } = await create({
    itemTaxRates,
    shipping_cost: 50,
    discount_amount: 100,
    payment_terms_days: 0,
  });
  // Tax is 5 % of the full 1200, so 60, with the discount not yet taken off. The total is 1200 -
  // 100 + 60 + 50 = 1210. Payment terms of 0 days have to survive and not turn into the default of
  // 30.
  expect(po).toMatchObject({
    po_number: 'PO-0001',
    currency: 'AED',
    tax_amount: 60,
    total_amount: 1210,
    payment_terms_days: 0,
  });
  expect(await queued()).toEqual([]);
  await expect(create()).rejects.toThrow('on a purchase order already: Bed (SO-Bed), Sofa (SO-Sofa)');

  // Cancelling has to free a line whose received quantity is null as well.
  await sql("update sales_order_items set received_qty = null where name = 'Bed'");
  await cancelPurchaseOrder(po.id);
  await expect(sendPurchaseOrder(po.id)).rejects.toThrow('PO-0001 is cancelled by now');
  expect((await office.rows('sales_order_items')).some((line) => line.purchase_order_created)).toBe(false);
  expect(await queued()).toEqual(['Bed', 'Sofa']);
  // The cancelled order keeps its number, so the same items now get the next one.
  expect((await create()).po.po_number).toBe('PO-0002');
});

// The two calls have different order ids, so they compete for the same sold lines. Which one wins
// is open, hence the sorting.
test('of two purchasers at once one orders, and no empty order stays', async () => {
  const results = await Promise.allSettled([create(), create()]);
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(await getPurchaseOrders()).toMatchObject([{ items_count: 2 }]);
});

// Both tries carry the same `id`, so there is one order in the end, still PO-0001 and with two
// lines. Its total has the shipping of the second try: 1200 + 30.
test('an order that landed unseen is completed with what the form holds now', async () => {
  const id = newId();
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(create({}, id)).rejects.toThrow(NoAnswer);
  restore();
  await create({ shipping_cost: 30 }, id);
  expect(await getPurchaseOrders()).toMatchObject([
    { po_number: 'PO-0001', items_count: 2, total_amount: 1230 },
  ]);
});

// The digits at the end count, and a year before them is dropped. The order made last decides, not
// the highest number: after PO-0100 and then PO-0005 comes PO-0006. A number without digits, such
// as RUSH, is passed over, and 9999 grows to five digits.
test.each([
  [['PO-9999'], 'PO-10000'],
  [['PO-2025-0007'], 'PO-0008'],
  [['PO-0100', 'PO-0005'], 'PO-0006'],
  [['PO-0001', 'PO-0002', 'RUSH'], 'PO-0003'],
])('after %j comes %s', async (numbers, next) => {
  for (const po_number of numbers) await office.order([], { po_number });
  expect(await nextQueueOrderNumber(office.companyId)).toBe(next);
});

test('without the last number no order is made', async () => {
  // Fails the read of the last number, which happens while the writes are still being put
  // together.
  const network = cutNetwork('before it is sent', (request) => request === 'GET purchase_orders');
  await expect(create()).rejects.toThrow(NoAnswer);
  network.restore();
  expect(await getPurchaseOrders()).toEqual([]);
});
