/** @jest-environment ./backend/testing/environment.ts */
import { loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { receiptAmounts } from '@/payables/bills/amounts';
import { canBeCancelled, cancelPurchaseOrder, getPurchaseOrder } from '../orders/orders';
import { getPendingManufacturingItems } from '../queue/queue';
import { createGoodsReceipt } from '../receipts/receipts';
import { column, type Office, openOffice } from '../testRows';
import { loadReceiveFlow } from '../wizard/flowData';
import { toReceiveLines } from '../wizard/lines';
import { countDraft } from '../wizard/testRows';
import { buildQAPayload, type LineForQA, obstacleTo } from './decisions';
import { completeGRNItemInspection, getGRNItemsForQA } from './inspection';

// The empty module takes the place of the real one, so importing the code under test doesn't load
// it.
jest.mock('@/platform/files/readFile', () => ({}));

/**
 * Both variables are replaced before each test, so helpers must read them when called and not keep
 * them across tests.
 */
let office: Office;
let orderId: string;

beforeAll(() => {
  for (const level of ['log', 'error'] as const) jest.spyOn(console, level).mockImplementation();
});

/** Ten chairs and two sofas for a customer are on order. */
beforeEach(async () => {
  // A new office for each test keeps the counts apart. The chairs are ordered without a sale,
  // while the sofas come from a sale of 2, so only they can show what reaches the customer's
  // order.
  office = await openOffice();
  orderId = await office.order([
    { product_id: office.chair, quantity: 10, unit_price: 40 },
    { ...(await office.sell('Sofa', 2)), quantity: 2, unit_price: 100 },
  ]);
});

/**
 * Counts follow the order's lines: chairs first, then sofas. A plain number accepts all that came;
 * a pair such as [10, 8] means 10 received and 8 accepted. The receipt stays a draft until
 * run.submit() is called.
 */
async function count(...counts: Parameters<typeof countDraft>[2]) {
  const { companyId, userId, main } = office;
  const { id } = await createGoodsReceipt(companyId, userId, {
    purchase_order_id: orderId,
    warehouse_id: main,
  });
  return { id, run: await countDraft(office, id, counts) };
}

/**
 * Sorting by received quantity, largest first, puts 10 chairs before 2 sofas, so tests can take
 * the lines apart by position.
 */
const linesOf = async (receiptId: string) =>
  (await getGRNItemsForQA(office.companyId, receiptId)).sort(
    (one, other) => other.received_qty - one.received_qty,
  );

/**
 * The result is typed as a pair, but a test that counts only chairs may use just the first entry.
 */
async function deliver(...counts: Parameters<typeof countDraft>[2]) {
  const { id, run } = await count(...counts);
  await run.submit();
  return (await linesOf(id)) as [LineForQA, LineForQA];
}

/**
 * Passes 'partial' for any quantity and lets buildQAPayload settle the status: 0 becomes 'failed',
 * the full quantity 'passed'. The reason is given each time because a rejected quantity is refused
 * without one.
 */
const accept = (line: LineForQA, quantity: number) =>
  completeGRNItemInspection(
    line,
    buildQAPayload('partial', line.received_qty, quantity, 'Defective'),
    office.userId,
    '',
  );

/**
 * Gathers in one object the places that an inspection must keep in step: stock, order status,
 * received quantities, billable amount and the customer's order. The order lines are sorted by
 * creation, so chairs come before sofas.
 */
const books = async () => ({
  stock: (await office.held())[0],
  order: (await office.rows('purchase_orders'))[0]?.status,
  orderLines: await column(
    'select received_quantity from purchase_order_items where purchase_order_id = $1 order by created_at',
    orderId,
  ),
  billable: receiptAmounts(await office.rows('goods_receipt_items')).subtotal,
  sold: (await office.rows('sales_order_items')).map((sold) => [sold.received_qty, sold.goods_received]),
});

test('sofas that fail are due again, for their customer too, however often that is written', async () => {
  const [, sofas] = await deliver(10, 2);
  // The first attempt fails at the commit request. After restore() the same decision is sent twice
  // at once, each time with the counts as first seen, so a repetition must be recognised and not
  // refused as changed.
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(accept(sofas, 0)).rejects.toThrow();
  restore();
  await Promise.all([accept(sofas, 0), accept(sofas, 0)]);
  // The two sofas are taken off once: 2 - 2 = 0, not -2. Billable are 10 chairs at 40, which is
  // 400.
  expect(await books()).toEqual({
    stock: 10,
    order: 'partial',
    orderLines: [10, 0],
    billable: 400,
    sold: [[0, false]],
  });
  await deliver(0, 2);
  // The replacement sofas add 2 × 100 to the 400 and complete both the order and the sale.
  expect(await books()).toEqual({
    stock: 10,
    order: 'received',
    orderLines: [10, 2],
    billable: 600,
    sold: [[2, true]],
  });
});

test('an order of which nothing was accepted can be cancelled, and its receipt stays', async () => {
  // Ties the sale to this order, which keeps the sofa out of the queue of things still to be
  // ordered until the order is cancelled.
  await sql('update sales_order_items set purchase_order_id = $1, purchase_order_created = true', [orderId]);
  const [chairs, sofas] = await deliver(10, 2);
  await accept(chairs, 0);
  const canBe = async () => canBeCancelled(await getPurchaseOrder(orderId));
  // With the chairs at 0, the two accepted sofas still stand in the way of cancelling.
  expect(await canBe()).toBe(false);
  await expect(cancelPurchaseOrder(orderId)).rejects.toThrow('is partial by now');
  await accept(sofas, 0);
  // Once nothing is accepted the order can be cancelled, but the sofa returns to the queue only
  // after that has really happened.
  expect([await canBe(), await getPendingManufacturingItems()]).toEqual([true, []]);
  await cancelPurchaseOrder(orderId);
  expect(await books()).toMatchObject({ order: 'cancelled', orderLines: [0, 0], sold: [[0, false]] });
  expect(await getPendingManufacturingItems()).toMatchObject([{ product_name: 'Sofa' }]);

  // The line is read again so that its counts are current. The refusal then comes from obstacleTo
  // and not from the earlier comparison of counts.
  const [first] = await linesOf(chairs.goods_receipt_id);
  await expect(accept(first as LineForQA, 4)).rejects.toThrow('Not in stock');
  expect(await office.rows('goods_receipt_items')).toMatchObject([
    { received_qty: 10, accepted_qty: 0, qa_status: 'failed' },
    { received_qty: 2, accepted_qty: 0, qa_status: 'failed' },
  ]);
});

test('chairs accepted after all are not received again, nor accepted beyond the order', async () => {
  const [chairs] = await deliver([10, 8]);
  await accept(chairs, 10);
  // Accepting 10 where 8 were counted adds 2 to the order line but leaves the stock at 8, because
  // an inspection moves no goods.
  expect(await books()).toMatchObject({ stock: 8, orderLines: [10, 0] });
  const { poItems } = await loadReceiveFlow(office.companyId, { poId: orderId });
  expect(toReceiveLines(poItems, [])[0]?.remaining).toBe(0);

  const [again] = await linesOf(chairs.goods_receipt_id);
  // Going from 10 down to 7 frees 3 on the order, which the next delivery fills. Stock is then 8 +
  // 3 = 11, and this line can't rise above 7 again.
  await accept(again as LineForQA, 7);
  await deliver(3);
  const [full] = await linesOf(chairs.goods_receipt_id);
  expect(obstacleTo(8, full as LineForQA)).toContain('More than ordered');
  await expect(accept(full as LineForQA, 8)).rejects.toThrow('At most 7');
  expect(await books()).toMatchObject({ stock: 11, orderLines: [10, 0] });
});

test('fewer chairs are billed at the price that their line has by then', async () => {
  const [chairs] = await deliver(10);
  // The price changes between delivery and inspection, so the total is compared with the unit
  // price that the receipt line itself holds.
  await sql('update purchase_order_items set unit_price = 36 where purchase_order_id = $1', [orderId]);
  await accept(chairs, 9);
  const [line] = await office.rows('goods_receipt_items');
  expect(line?.line_total).toBe(9 * Number(line?.unit_price));
});

test('a rejected chair is not billed, also where the price has more decimals than the phone can hold', async () => {
  // A third of 100 has endless decimals. Two chairs come to 66.67, whereas a price rounded to
  // 33.33 beforehand would give 66.66.
  await sql('update purchase_order_items set unit_price = 100.0 / 3 where purchase_order_id = $1', [orderId]);
  const [chairs] = await deliver(3);
  await accept(chairs, 2);
  expect(await books()).toMatchObject({ billable: 66.67 });
});

test('what a bill was made from stays as it was billed', async () => {
  const [chairs] = await deliver(10);
  const bill = await office.own('vendor_bills', {
    bill_number: 'BILL-1',
    goods_receipt_id: chairs.goods_receipt_id,
  });
  await sql('update goods_receipts set vendor_bill_id = $1', [bill]);
  // Read again to carry the bill's id. The older chairs object lacks it, yet its decision is
  // refused below, because the stored receipt is what counts.
  const [billed] = await linesOf(chairs.goods_receipt_id);
  expect(obstacleTo(8, billed as LineForQA)).toContain('Already billed');
  // A missing accepted quantity counts as 0, so deciding on 0 changes nothing and is allowed
  // despite the bill.
  expect(obstacleTo(0, { ...billed, accepted_qty: null } as unknown as LineForQA)).toBeNull();
  await expect(accept(chairs, 8)).rejects.toThrow('Already billed');
  // Confirming the billed quantity is still possible: the verdict is stored while the counts stay
  // as they were.
  await accept(chairs, 10);
  expect(await office.rows('goods_receipt_items')).toMatchObject([{ accepted_qty: 10, qa_status: 'passed' }]);
});

test('a decision on counts that have changed since, or on a draft, is refused', async () => {
  const [chairs] = await deliver(10);
  // Changes the count behind the inspector's back, so the line in hand says 10 while the stored
  // one says 4.
  await sql('update goods_receipt_items set received_qty = 4 where id = $1', [chairs.id]);
  await expect(accept(chairs, 10)).rejects.toThrow('received 4, accepted 10');
  const [counted] = await linesOf((await count(0, 2)).id);
  await expect(accept(counted as LineForQA, 0)).rejects.toThrow('Still a draft');
  // One row is the chairs of the first receipt, the other the sofas of the draft. Both stay
  // pending, so a refusal leaves no half-written decision.
  expect(await office.rows('goods_receipt_items')).toMatchObject([
    { qa_status: 'pending' },
    { qa_status: 'pending' },
  ]);
});
