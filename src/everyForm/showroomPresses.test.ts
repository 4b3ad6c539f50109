/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { deleteCustomer } from '@/customers/service/customers';
import { linkCustomer, reopenSession, transferSession } from '@/frontoffice/sessions/sessionChanges';
import { updateOrderStatus, updateSalesOrder } from '@/quotes/orders/orders';
import { clearBucket, removeFromBucket, updateBucketItem } from '@/sales/cart/cart';
import type { BucketItemChanges } from '@/sales/cart/cartRecords';
import { updateBucketQuantity } from '@/sales/cart/firstCart';
import { updateOpportunityStage } from '@/sales/cart/opportunities';
import { endSalesSession } from '@/sales/sessions/sessions';
import { press, testPresses } from './everyPress';

/**
 * demoId turns a readable key into the id used in SQL and in the service calls, so both speak of
 * the same row.
 */
const OASIS = demoId('company:oasis');
const [SARA, OMAR] = [demoId('user:sara'), demoId('user:omar')];
const [SESSION, ORDER, CUSTOMER] = [demoId('session:open:1'), demoId('order:1'), demoId('customer:9')];
/**
 * LINE and OPPORTUNITY are the ids of rows that the before steps insert themselves. SOFA is the
 * product on that cart line, and two of the cart calls need it along with the line's id.
 */
const [LINE, SOFA, OPPORTUNITY] = [demoId('line'), demoId('product:13'), demoId('opportunity')];

/** These services answer whether they have succeeded. */
const orFail = async (answer: Promise<boolean | { success: boolean; cause?: unknown }>) => {
  // A bare boolean is wrapped so that one check serves both kinds of answer. It carries no cause,
  // so a plain false ends in the TypeError below.
  const told = await answer;
  const { success, cause } = typeof told === 'boolean' ? { success: told } : told;
  // A failure must become a rejection, because a promise that resolves to false looks like success
  // to a caller that merely awaits it. A given cause is thrown unchanged; { success: false } alone
  // becomes the error that React Native's fetch throws when the network fails.
  if (!success) throw cause ?? new TypeError('Network request failed');
};

// Two different employees take part here, unlike in the cart cases further down.
testPresses(OASIS, [SARA, OMAR], {
  'end a session': press<string>({
    row: ['sales_sessions', SESSION],
    one: ['quoted', { status: 'completed', outcome: 'quoted' }],
    other: ['browsing', { status: 'completed', outcome: 'browsing' }],
    // The same word goes in as the outcome and is expected back in the outcome column, while the
    // status becomes completed for both words.
    press: (outcome) => orFail(endSalesSession({ sessionId: SESSION, outcome })),
  }),
  'reopen a session': press<null>({
    row: ['sales_sessions', SESSION],
    one: [null, { status: 'active', outcome: null }],
    other: null,
    // Ends the session first. On a session that is active and has no outcome, the expected values
    // would hold without any press.
    before: () =>
      sql(`update sales_sessions set status = 'completed', outcome = 'quoted' where id = $1`, [SESSION]),
    press: () => reopenSession(OASIS, SESSION),
  }),
  'link a walk-in to a customer': press<string>({
    row: ['sales_sessions', SESSION],
    one: [CUSTOMER, { customer_id: CUSTOMER }],
    other: [demoId('customer:10'), 'another customer'],
    // Without a customer the session counts as a walk-in, so a customer_id found afterwards comes
    // from the press.
    before: () => sql('update sales_sessions set customer_id = null where id = $1', [SESSION]),
    press: (customer) => linkCustomer([SESSION], customer),
  }),
  'transfer a session': press<string>({
    row: ['sales_sessions', SESSION],
    one: ['omar', { status: 'transferred', notes: 'Likes oak\nTransferred to another salesman' }],
    other: ['khalid', 'it was already transferred'],
    // The note written here must equal the one handed to transferSession below, since the expected
    // text is that note, a line break and the added sentence.
    before: () =>
      sql(
        `update sales_sessions set status = 'active', notes = 'Likes oak', customer_id = null where id = $1`,
        [SESSION],
      ),
    // One name yields both ids: 'omar' becomes worker:omar and user:omar.
    press: (salesman) =>
      transferSession(
        OASIS,
        { id: SESSION, notes: 'Likes oak', customer_id: null, assigned_by: null },
        { id: demoId(`worker:${salesman}`), user_id: demoId(`user:${salesman}`) },
      ),
  }),
  'change an opportunity': press<number>({
    row: ['sales_opportunities', OPPORTUNITY],
    one: [60, { probability: 60 }],
    other: [40, { probability: 40 }],
    // The fixed id with "on conflict do nothing" makes this repeatable: a second run keeps the row
    // as it stands, including a probability saved before.
    before: () =>
      sql(
        'insert into sales_opportunities (id, company_id, customer_id, assigned_salesman_id) values ($1, $2, $3, $4) on conflict do nothing',
        [OPPORTUNITY, OASIS, CUSTOMER, SARA],
      ),
    // Just the probability is sent, so 60 has to arrive in the column as 60.
    press: (probability) => orFail(updateOpportunityStage({ opportunityId: OPPORTUNITY, probability })),
  }),
  'move an order': press<string>({
    row: ['sales_orders', ORDER],
    one: ['processing', { status: 'processing' }],
    other: ['ready', { status: 'ready' }],
    // Puts the order back to confirmed, the status that the press below states as the current one.
    // The two must agree.
    before: () => sql(`update sales_orders set status = 'confirmed' where id = $1`, [ORDER]),
    press: (status) => updateOrderStatus({ id: ORDER, company_id: OASIS, status: 'confirmed' }, status, SARA),
  }),
  'change an order': press<string>({
    row: ['sales_orders', ORDER],
    one: ['Call first', { notes: 'Call first' }],
    other: ['Second gate', { notes: 'Second gate' }],
    // The two notes differ, so the text left in the row tells which change was saved.
    press: (notes) => updateSalesOrder(ORDER, { notes }),
  }),
  'delete a customer': press<null>({
    row: ['customers', CUSTOMER],
    one: [null, { is_deleted: true }],
    other: null,
    // Deleting sets a flag and keeps the row, which is why the result can be read back from it.
    press: () => deleteCustomer(CUSTOMER),
  }),
});

// A cart is its salesperson's alone.
const inCart = () =>
  sql(
    `insert into sales_bucket (id, company_id, user_id, product_id, product_name, quantity, unit_price) values ($1, $2, $3, $4, 'Sofa', 1, 950)
     on conflict do nothing`,
    [LINE, OASIS, SARA, SOFA],
  );
// Sara stands on both sides because inCart puts the line into her cart.
testPresses(OASIS, [SARA, SARA], {
  'change a cart line': press<BucketItemChanges>({
    row: ['sales_bucket', LINE],
    one: [
      { quantity: 2, discountAmount: 20 },
      { quantity: 2, discount_amount: 20 },
    ],
    other: [{ quantity: 3 }, { quantity: 3, discount_amount: 20 }],
    before: inCart,
    // The second change leaves the discount out but still expects 20: a field that isn't sent
    // keeps what the first change saved. inCart doesn't reset it, as its insert skips a line that
    // exists.
    press: (changes) => orFail(updateBucketItem(LINE, changes, SOFA)),
  }),
  'remove a cart line': press<null>({
    row: ['sales_bucket', LINE],
    one: [null, { status: 'removed' }],
    other: null,
    before: inCart,
    // A removed line stays in the table with another status.
    press: () => orFail(removeFromBucket(LINE, SOFA)),
  }),
  'empty the cart': press<null>({
    row: ['sales_bucket', LINE],
    one: [null, { status: 'removed' }],
    other: null,
    before: inCart,
    // No line is named, so the one from inCart serves as the sample that shows the cart was
    // emptied.
    press: () => orFail(clearBucket()),
  }),
  'change a line of the first cart': press<number>({
    row: ['sales_bucket', LINE],
    one: [4, { quantity: 4 }],
    other: [5, { quantity: 5 }],
    before: inCart,
    // This call comes from another module than the three above but changes the same table.
    press: (quantity) => orFail(updateBucketQuantity(LINE, quantity)),
  }),
});
