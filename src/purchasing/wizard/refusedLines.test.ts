/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { NoAnswer } from '@/app/backend/commit/errors';
import { approveGoodsReceipt } from '../inspection/inspection';
import { cancelPurchaseOrder } from '../orders/orders';
import { createGoodsReceipt } from '../receipts/receipts';
import { column } from '../testRows';
import { ALL_RECEIVED, countDraft, openReceiving } from './testRows';

// Jest hoists this call above the imports, so the modules under test receive an empty object for
// the file reader and its real code is not loaded.
jest.mock('@/platform/files/readFile', () => ({}));

beforeAll(() => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  hurryRetries();
});

/**
 * Gives each test a receipt of its own, counted as 10 of the first line and 2 of the second. The
 * receipt has to be created first, because `countDraft` works on its `id`.
 */
async function openDraft() {
  const office = await openReceiving();
  const { orderId, companyId, userId, main } = office;
  const draft = { purchase_order_id: orderId, warehouse_id: main };
  const { id } = await createGoodsReceipt(companyId, userId, draft);
  return { id, companyId, orderId, books: office.books, run: await countDraft(office, id, [10, 2]) };
}

test('a refused line holds up no other, and is neither billable nor in stock until its retry', async () => {
  const { orderId, books, run } = await openDraft();
  // The sofas are the order line without a `product_id`. With null in place of its sales order
  // item that line is refused, while the other one goes through.
  const buyFor = (sofa: string | null) =>
    sql(
      'update purchase_order_items set sales_order_item_id = $2 where purchase_order_id = $1 and product_id is null',
      [orderId, sofa],
    );
  // Has to be read before `buyFor(null)` overwrites it, since the same value is put back later.
  const [sofa] = await column(
    'select sales_order_item_id from purchase_order_items where purchase_order_id = $1 and product_id is null',
    orderId,
  );
  await buyFor(null);
  // The connection is lost once the sofas are refused, before the others go on.
  let reads = 0;
  // `reads++` yields 0 for the first matching request, which therefore passes, and 1 or more
  // afterwards, so the cut begins with the second read of the receipt.
  const network = cutNetwork('before it is sent', (request) => request === 'GET goods_receipts' && !!reads++);
  await expect(run.submit()).rejects.toThrow(NoAnswer);
  network.restore();
  expect(await run.submit()).toMatchObject([
    { receiveState: 'success' },
    { receiveState: 'failed', receiveError: 'This line was not bought for that sales order' },
  ]);
  await buyFor(sofa as string);
  // Mending the order moves nothing by itself: the sofas stay at 0 until `submit` runs again.
  expect(await books()).toMatchObject({ stock: [10, 0], billable: [400, 0], receipts: ['partial'] });
  // The retry loses its connection as well. The submission after it must end at exactly
  // `ALL_RECEIVED`, so nothing may be booked twice.
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(run.submit()).rejects.toThrow(NoAnswer);
  restore();
  expect(await run.submit()).toMatchObject([{ receiveState: 'success' }, { receiveState: 'success' }]);
  expect(await books()).toEqual(ALL_RECEIVED);
});

test('when every line is refused the receipt stays a draft, which is not approved', async () => {
  const { id, companyId, orderId, books, run } = await openDraft();
  // Cancelling comes after the counting, so both counted lines are refused on submission.
  await cancelPurchaseOrder(orderId);
  expect(await run.submit()).toMatchObject([{ receiveState: 'failed' }, { receiveState: 'failed' }]);
  await expect(approveGoodsReceipt(companyId, id)).rejects.toThrow('still a draft');
  // The keys that are not overridden keep their values from `ALL_RECEIVED` and are compared too.
  expect(await books()).toEqual({
    ...ALL_RECEIVED,
    stock: [0, 0],
    orderLines: [0, 0],
    order: 'cancelled',
    receipts: ['draft'],
    tasks: 0,
  });
});
