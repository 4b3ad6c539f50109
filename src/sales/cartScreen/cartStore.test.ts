/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { addToBucketV2 } from '../cart/addToCart';
import { clearBucket, getBucketV2 } from '../cart/cart';
import { createSalesSession } from '../sessions/sessions';
import { openTestShowroom } from '../testRows';
import { createCart } from './cartStore';

let at: Awaited<ReturnType<typeof openTestShowroom>>;
let cart: ReturnType<typeof createCart>;
/**
 * The id of the sofa's cart line, not of the product; the changes in the tests are addressed to
 * it.
 */
let sofa: string;
/**
 * The real `fetch`, taken before a test replaces it, so that wrappers can pass requests on and
 * `afterEach` can put it back.
 */
const online = globalThis.fetch;

beforeAll(hurryRetries);
// Each test starts with two stored lines, one sofa at 1000 and one lamp at 200, and a cart that
// has read them. The sofa is added first because the tests expect it at index 0.
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  at = await openTestShowroom();
  const { session_id: sessionId = '' } = await createSalesSession({ customerId: at.ana });
  const add = { quantity: 1, sessionId, productId: at.sofa, unitPrice: 1000 };
  sofa = (await addToBucketV2(add)).bucketId ?? '';
  await addToBucketV2({ ...add, productId: at.lamp, unitPrice: 200 });
  cart = createCart(sessionId);
  await cart.load();
});
afterEach(() => {
  globalThis.fetch = online;
});

const goOffline = () => {
  globalThis.fetch = () => Promise.reject(new TypeError('Network request failed'));
};
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/**
 * Asks the backend and not the cart, so it shows what was really saved.
 */
const stored = async () => (await getBucketV2(cart.sessionId)).items[0];

test('quick taps show at once and all arrive', async () => {
  let updates = 0;
  globalThis.fetch = (input, init) => {
    if (String(input).includes('update_sales_bucket_item')) updates += 1;
    return online(input, init);
  };
  for (let tap = 0; tap < 9; tap++) cart.changeQuantity(sofa, 1);
  // Checked before anything is awaited, so the figures must come from the cart's own state: 10 ×
  // 1000 + 200 = 10200.
  expect(cart.get().totals).toMatchObject({ subtotal: 10200, totalAmount: 10200 });
  expect(await cart.settle()).toBe(true);
  expect(await stored()).toMatchObject({ quantity: 10 });
  // Nine taps may cost two update requests at most, so they have to be gathered.
  expect(updates).toBeLessThan(3);
});

test('a lower quantity can lift a discount above its limit', async () => {
  for (let tap = 0; tap < 9; tap++) cart.changeQuantity(sofa, 1);
  cart.typeDiscount(sofa, '1,000');
  // Still being typed when the sale is completed.
  await cart.settle();
  // 1000 off 10 × 1000 is 10 percent, which equals the limit and still passes. After eight steps
  // down the line is worth 2000, and the same 1000 is 50 percent.
  expect(cart.get().items[0]).toMatchObject({ discountPercent: 10, requiresApproval: false, maxAllowed: 10 });
  for (let tap = 0; tap < 8; tap++) cart.changeQuantity(sofa, -1);
  await cart.settle();
  expect(cart.get()).toMatchObject({
    totals: { requiresApproval: true, totalDiscount: 1000 },
    items: [{ discountPercent: 50, requiresApproval: true, maxAllowed: 10 }, {}],
  });
  // The discount was typed once, however often the quantity has changed.
  const requests = "select quantity_enquired from product_enquiry_logs where action = 'discount_requested'";
  expect(await sql(`${requests} and company_id = $1`, [at.company])).toHaveLength(1);
});

test('a discount cut by a lower quantity stays cut when the quantity rises again', async () => {
  cart.changeQuantity(sofa, 1);
  cart.typeDiscount(sofa, '1500');
  // One sofa is worth 1000, so the 1500 is cut here, without `applyDiscount` having been called.
  // Going back to two must not revive the typed figure.
  cart.changeQuantity(sofa, -1);
  cart.changeQuantity(sofa, 1);
  expect(cart.get().items[0]).toMatchObject({ quantity: 2, discountAmount: 1000 });
  await cart.settle();
  expect(await stored()).toMatchObject({ quantity: 2, discount_amount: 1000 });
});

// 5000 on a line worth 1000 is cut to 1000, which leaves a price of 0.
test.each([
  ['above the line', '5000', { discountAmount: 1000, finalPrice: 0, discountPercent: 100 }],
  ['nothing', ' ', { discountAmount: 0 }],
  ['less than nothing', '-5', { discountAmount: 0 }],
  ['no number', '12abc', { discountAmount: 0 }],
])('a typed discount: %s', async (_name, text, expected) => {
  cart.typeDiscount(sofa, text);
  cart.applyDiscount(sofa);
  expect(cart.get().items[0]).toMatchObject(expected);
  // The text stays as it was typed even where the amount applied differs from it.
  expect(cart.get().drafts[sofa]?.text).toBe(text);
  await cart.settle();
  expect(await stored()).toMatchObject({ discount_amount: expected.discountAmount });
});

test('changes made without a network are kept, stop the sale, and arrive later', async () => {
  goOffline();
  cart.changeQuantity(sofa, 4);
  cart.remove(cart.get().items[1]?.id ?? '');
  expect(await cart.settle()).toBe(false);
  // The failure leaves the local changes standing: 1 + 4 sofas, and the lamp still gone.
  expect(cart.get()).toMatchObject({ status: 'failed', items: [{ quantity: 5 }] });
  cart.typeDiscount(sofa, '100');

  globalThis.fetch = online;
  expect(await cart.settle()).toBe(true);
  expect((await getBucketV2(cart.sessionId)).items).toMatchObject([{ quantity: 5, discount_amount: 100 }]);
});

test('a tap while the cart is being read again stays', async () => {
  globalThis.fetch = async (input, init) => {
    const answer = await online(input, init);
    // The read comes late, when the change that it does not know of has long been saved.
    if (String(input).includes('get_sales_bucket_v2')) await pause(150);
    return answer;
  };
  // Not awaited yet, so that the tap falls between the request and its delayed answer.
  const reading = cart.load();
  await pause(60);
  cart.changeQuantity(sofa, 1);
  await reading;
  expect(cart.get().items[0]).toMatchObject({ quantity: 2 });
});

test('a change that gets lost on the way is not given up while the cart can be read', async () => {
  let lost = 2;
  globalThis.fetch = async (input, init) => {
    // `lost` is counted down only for update requests, so the first two fail and reads get through
    // throughout.
    if (String(input).includes('update_sales_bucket_item') && lost-- > 0)
      throw new TypeError('Network request failed');
    return online(input, init);
  };
  cart.changeQuantity(sofa, 1);
  await cart.settle();
  expect(cart.get().items[0]).toMatchObject({ quantity: 2 });
  expect(await stored()).toMatchObject({ quantity: 2 });
});

test('a change that the backend refuses is undone and stops the sale', async () => {
  // Empties the stored cart behind the loaded one, so the change refers to a line that no longer
  // exists.
  await clearBucket();
  cart.changeQuantity(sofa, 4);
  expect(await cart.settle()).toBe(false);
  // The status is `ready` because the backend did answer; `failed` is what the offline tests
  // expect.
  expect(cart.get()).toMatchObject({ status: 'ready', items: [] });
});

test('a cart that cannot be read is not an empty one', async () => {
  // Offline from the start, so this cart has never read anything it could show.
  goOffline();
  const unread = createCart(null);
  await unread.load();
  expect(unread.get().status).toBe('failed');
});
