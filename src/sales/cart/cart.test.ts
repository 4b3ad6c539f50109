/** @jest-environment ./backend/testing/environment.ts */

import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { withLinkedCustomer } from '../saleCustomer';
import { createSalesSession, endSalesSession } from '../sessions/sessions';
import { openTestShowroom } from '../testRows';
import { addToBucketV2 } from './addToCart';
import { clearBucket, getBucketV2, removeFromBucket, updateBucketItem } from './cart';
import type { CustomBucketItem } from './cartRecords';
import { getMatchingDiscountRule } from './discountRules';
import { addToBucket, getBucketSummary } from './firstCart';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let ana: string;
beforeAll(hurryRetries);
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  at = await openTestShowroom();
  ana = (await createSalesSession({ customerId: at.ana })).session_id ?? '';
});

const addSofa = (more: Partial<Parameters<typeof addToBucketV2>[0]> = {}) =>
  addToBucketV2({ productId: at.sofa, quantity: 1, unitPrice: 1000, sessionId: ana, ...more });

/** What has been logged for Ana so far; the log is written without anybody waiting for it. */
async function loggedActions(count: number) {
  for (let tries = 0; tries < 400; tries++) {
    const rows = await sql<{ action: string }>(
      'select action from product_enquiry_logs where session_id = $1 order by created_at',
      [ana],
    );
    if (rows.length >= count) return rows.map(({ action }) => action);
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
  return [];
}

test('a cart line is priced, changed and removed', async () => {
  const added = await addSofa({ quantity: 10, discountAmount: 1000 });
  expect(added).toMatchObject({
    requiresApproval: false,
    discountPercent: 10,
    maxAllowedDiscount: 10,
    floorPrice: 900,
  });
  const line = added.bucketId ?? '';
  // The next customer's cart holds one too.
  await addSofa({ sessionId: (await createSalesSession({ customerId: at.ben })).session_id });

  // The amount stays when the quantity falls, so the same discount is now 50 %.
  expect(await updateBucketItem(line, { quantity: 2 }, at.sofa)).toMatchObject({
    requiresApproval: true,
    maxAllowed: 10,
  });
  expect(await getBucketV2(ana)).toMatchObject({
    items: [
      {
        product_name: 'Corner Sofa',
        sku: 'SOF-1',
        quantity: 2,
        discount_percent: 50,
        line_total: 1000,
        tax_rate: 5,
      },
    ],
    totals: {
      items_count: 2,
      products_count: 1,
      subtotal: 2000,
      total_discount: 1000,
      total: 1000,
      requires_approval: true,
    },
    customer: { name: 'Ana Costa' },
  });
  expect(await updateBucketItem(line, { discountAmount: 0 }, at.sofa)).toMatchObject({
    requiresApproval: false,
  });
  expect(await removeFromBucket(line, at.sofa)).toBe(true);
  expect(await updateBucketItem(line, { quantity: 3 })).toEqual({ success: false });
  expect((await getBucketV2(ana)).items).toEqual([]);
  expect(await loggedActions(3)).toEqual(['added_to_bucket', 'quantity_changed', 'removed_from_bucket']);
});

test('a discount that is more than what is left of its line makes it free', async () => {
  const { bucketId = '' } = await addSofa({ quantity: 2, discountAmount: 1500 });
  await updateBucketItem(bucketId, { quantity: 1 }, at.sofa);
  expect((await getBucketV2(ana)).totals).toMatchObject({ total: 0 });
});

test('the same product at the same price joins its line, also when scanned twice at once', async () => {
  await Promise.all([addSofa({ discountAmount: 50 }), addSofa({ discountAmount: 20 })]);
  await addSofa({ unitPrice: 1250 });
  expect((await getBucketV2(ana)).items).toMatchObject([
    { quantity: 2, discount_amount: 70 },
    { quantity: 1, unit_price: 1250 },
  ]);
});

test.each([
  ['an amount of 0 wins over the percentage', { discountAmount: 0, discountPercent: 10 }, 0, false],
  ['a percentage alone', { discountPercent: 10 }, 10, false],
  ['a discount above the limit', { discountPercent: 10.5 }, 10.5, true],
  ['a price above the list leaves more room', { unitPrice: 1250, discountAmount: 350 }, 28, false],
  ['down to the same lowest price', { unitPrice: 1250, discountAmount: 351 }, 28.08, true],
  [
    'a rounded cent is not over the limit',
    { unitPrice: 1000, quantity: 3, discountAmount: 300.01 },
    10,
    false,
  ],
])('discounts: %s', async (_name, input, discountPercent, requiresApproval) => {
  expect(await addSofa(input)).toMatchObject({ discountPercent, requiresApproval });
});

test('a unit whose answer is lost is in the cart once, at the price of that try', async () => {
  const unit = { id: newId(), discountAmount: 100 };
  const restore = loseFrom('POST rpc/commit_writes');
  expect(await addSofa(unit).finally(restore)).toMatchObject({ success: false });
  expect((await addSofa({ ...unit, discountAmount: 50 })).cause).toBeInstanceOf(AlreadyRecorded);
  expect(await addSofa(unit)).toMatchObject({ success: true });
  expect((await getBucketV2(ana)).items).toMatchObject([{ quantity: 1, discount_amount: 100 }]);
});

test('a discount corrected after a press that never arrived is the one that counts', async () => {
  const unit = { id: newId(), discountAmount: 100 };
  const { restore } = cutNetwork('before it is sent', (request) => request === 'POST rpc/commit_writes');
  await addSofa(unit).finally(restore);
  const corrected = { ...unit, discountAmount: 50 };
  await addSofa(corrected).finally(loseFrom('POST rpc/commit_writes'));
  expect(await addSofa(corrected)).toMatchObject({ success: true });
  expect((await getBucketV2(ana)).items).toMatchObject([{ quantity: 1, discount_amount: 50 }]);
});

test('a discount that a manager has approved passes until it is raised', async () => {
  const { bucketId = '' } = await addSofa({ discountPercent: 20 });
  const workflow = newId();
  await insert('approval_instances', [
    {
      id: workflow,
      company_id: at.company,
      source_type: 'sales_discount',
      status: 'approved',
      metadata: { items: [{ id: bucketId, discount: 20 }] },
    },
  ]);
  await sql('update sales_bucket set approval_instance_id = $1 where id = $2', [workflow, bucketId]);
  expect((await getBucketV2(ana)).totals.requires_approval).toBe(false);
  expect(await updateBucketItem(bucketId, { discountAmount: 210 })).toMatchObject({ requiresApproval: true });
});

test('the most specific rule limits a discount, whatever the order of the rules, else the product does', async () => {
  await sql('update products set max_discount_percent = 5 where id = $1', [at.sofa]);
  expect(await addSofa()).toMatchObject({ maxAllowedDiscount: 5 });
  const another = newId();
  await insert('companies', [{ id: another, company_name: 'Lux' }]);
  for (const table of ['suppliers', 'product_categories'])
    await insert(table, [{ id: another, company_id: at.company, name: 'Lux' }]);
  const rule = (max: number, names: object) => ({
    company_id: at.company,
    max_discount_percent: max,
    ...names,
  });
  await insert('discount_rules', [
    rule(10, { category_id: at.sofas }),
    rule(20, { product_id: at.sofa }),
    rule(90, { product_id: at.lamp }),
    rule(95, { is_active: false, product_id: at.sofa, category_id: at.sofas }),
    // Of another supplier, category and company.
    rule(3, { category_id: at.sofas, supplier_id: another }),
    rule(4, { category_id: another, supplier_id: at.supplier }),
    rule(5, { company_id: another, category_id: at.sofas, supplier_id: at.supplier }),
  ]);
  expect(await getMatchingDiscountRule(at.sofa, at.company)).toMatchObject({
    maxDiscount: 20,
    minDiscount: 0,
  });
  expect(await addSofa()).toMatchObject({ maxAllowedDiscount: 20 });
  await insert('discount_rules', [rule(12, { category_id: at.sofas, supplier_id: at.supplier })]);
  expect(await getMatchingDiscountRule(at.sofa, at.company)).toMatchObject({ maxDiscount: 12 });
  expect(await addSofa()).toMatchObject({ maxAllowedDiscount: 12 });
  expect(await getMatchingDiscountRule(newId(), at.company)).toBeNull();
});

const sofas = async (sessionId?: string | null) =>
  (await getBucketV2(sessionId)).items.reduce((sum, { quantity }) => sum + quantity, 0);

test('each customer has a cart, which stays with its session, also when that ends and the next customer comes', async () => {
  const { session_id: walkIn = '' } = await createSalesSession();
  for (const sessionId of [ana, walkIn]) await addSofa({ sessionId });
  await endSalesSession({ sessionId: walkIn });
  await endSalesSession({ sessionId: ana });
  const { session_id: ben } = await createSalesSession({ customerId: at.ben });
  expect(await Promise.all([ana, walkIn, ben, null].map(sofas))).toEqual([1, 1, 0, 0]);
  expect(await clearBucket()).toMatchObject({ success: true });
  expect(await Promise.all([ana, walkIn].map(sofas))).toEqual([0, 0]);
});

test('a backend that answers all carts when no session is named shows no customer’s items to the next one', async () => {
  await addSofa();
  const online = globalThis.fetch;
  globalThis.fetch = (input, init) => {
    const body = init?.body && String(init.body).replace('"p_session_id":null', `"p_session_id":"${ana}"`);
    return online(input, { ...init, body });
  };
  const unnamed = await sofas(null).finally(() => {
    globalThis.fetch = online;
  });
  expect(unnamed).toBe(0);
});

test('a walk-in who was taken for another customer takes only the own lines along, and the nameless session ends', async () => {
  await addSofa({ quantity: 3 });
  const { session_id: walkIn = '' } = await createSalesSession();
  const { bucketId = '' } = await addSofa({ sessionId: walkIn });
  await createSalesSession({ customerId: at.ana, lines: [bucketId], walkIn });
  expect(await sofas(ana)).toBe(4);
  const { session_id: ben } = await createSalesSession({
    customerId: at.ben,
    lines: [bucketId],
    walkIn: ana,
  });
  expect(await Promise.all([ana, ben].map(sofas))).toEqual([3, 1]);
  expect(
    await sql('select status, customer_id from sales_sessions where company_id = $1 order by started_at', [
      at.company,
    ]),
  ).toEqual([
    { status: 'active', customer_id: at.ana },
    { status: 'transferred', customer_id: null },
    { status: 'active', customer_id: at.ben },
  ]);
});

test('a walk-in whom the desk has linked to a customer is quoted, and fills the cart, as that customer', async () => {
  const { session_id: sessionId = '' } = await createSalesSession();
  const walkIn = { sessionId, customerId: null, customerName: null, opportunityId: null };
  expect(await withLinkedCustomer(walkIn)).toEqual(walkIn);
  await sql('select link_session_to_customer($1, $2)', [sessionId, at.ben]);
  const linked = { ...walkIn, customerId: at.ben, customerName: 'Ben Haddad' };
  expect(await withLinkedCustomer(walkIn)).toEqual(linked);
  await addSofa({ sessionId, customerId: null });
  expect(await sql('select customer_id from sales_bucket where session_id = $1', [sessionId])).toEqual([
    { customer_id: at.ben },
  ]);
});

describe('a made-to-order item', () => {
  const item: CustomBucketItem = {
    product_id: null,
    product_name: 'Corner Sofa - Teak',
    sku: 'CSTM-SOF-TEA-0427',
    quantity: 2,
    unit_price: 4000,
    cost_price: 2500,
    discount_percent: 0,
    is_custom: true,
    custom_data: {
      category_id: null,
      category_name: 'Sofas',
      subcategory_id: null,
      subcategory_name: 'Corner Sofa',
      material_id: null,
      material_name: 'Teak',
      material_modifier: 1.15,
      finish_id: null,
      finish_name: '',
      finish_modifier: 1,
      supplier_id: null,
      supplier_name: '',
      color: 'Walnut',
      dimensions: '3 m',
      notes: '',
      estimated_delivery_days: 45,
    },
  };

  test('is not added to a session that has ended, nor is any other, and the salesperson is told', async () => {
    await endSalesSession({ sessionId: ana });
    const refused = { success: false, error: expect.stringContaining('This session has ended.') };
    expect(await addSofa()).toMatchObject(refused);
    expect(await addSofa({ customProduct: item })).toMatchObject(refused);
  });

  test('becomes a product and a line, once, however often it is sent', async () => {
    const customProduct = { ...item, custom_data: { ...item.custom_data, supplier_id: at.supplier } };
    const add = () =>
      addToBucketV2({ productId: null, quantity: 9, sessionId: ana, customProduct, id: lineId });
    const lineId = newId();
    const restore = loseFrom('POST rpc/commit_writes');
    expect(await add().finally(restore)).toMatchObject({ success: false });
    expect(await add()).toEqual({
      success: true,
      bucketId: lineId,
      requiresApproval: false,
      discountPercent: 0,
    });
    const { items } = await getBucketV2(ana);
    expect(items).toMatchObject([
      {
        supplier_id: at.supplier,
        quantity: 2,
        line_total: 8000,
        sku: item.sku,
        is_custom: true,
        custom_data: customProduct.custom_data,
      },
    ]);
    expect(
      await sql('select specifications, estimated_delivery_days from custom_products where id = $1', [
        items[0]?.custom_product_id,
      ]),
    ).toEqual([
      { specifications: { color: 'Walnut', dimensions: '3 m', notes: '' }, estimated_delivery_days: 45 },
    ]);
    expect(await loggedActions(1)).toEqual(['custom_product_added']);
  });

  test('that cannot become a line leaves nothing behind and says why', async () => {
    const answer = await addToBucketV2({
      productId: null,
      quantity: 1,
      customProduct: { ...item, quantity: 0 },
    });
    expect(answer).toMatchObject({
      success: false,
      error: expect.stringContaining('sales_bucket_quantity_check'),
    });
    expect(await sql('select name from custom_products where company_id = $1', [at.company])).toEqual([]);
  });
});

test('the first cart sums up all lines', async () => {
  await addToBucket({ productId: at.sofa, quantity: 2, unitPrice: 1000, discountPercent: 5 });
  expect(await getBucketSummary()).toEqual({
    itemCount: 1,
    subtotal: 2000,
    totalDiscount: 100,
    totalTax: 95,
    grandTotal: 1995,
    requiresApproval: false,
  });
});
