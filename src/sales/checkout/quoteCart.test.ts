/** @jest-environment ./backend/testing/environment.ts */
import { countRounds, hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { readQuoteRequest } from '@/approvals/discounts/quoteRequest';
import { addToBucketV2 } from '../cart/addToCart';
import { itemOfLine, totalsOf } from '../cart/bucketItems';
import { getBucketV2, updateBucketItem } from '../cart/cart';
import type { SaleCustomer } from '../saleCustomer';
import { createSalesSession } from '../sessions/sessions';
import { openTestShowroom } from '../testRows';
import { quoteLineOf } from './checkoutQuote';
import { readTaxConfiguration } from './checkoutReads';
import { type CheckedOutCart, quoteCart } from './quoteCart';

/**
 * Replaced before each test. The helpers below read it when they are called, so they follow a test
 * that opens a second showroom.
 */
let at: Awaited<ReturnType<typeof openTestShowroom>>;
beforeAll(hurryRetries);
beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  at = await openTestShowroom();
});

/**
 * Null stands for a walk-in, who has no name either. Any given customer is called Ana Costa here,
 * so a test that checks the name of someone else can't take it from this sale.
 */
async function serve(customerId: string | null): Promise<SaleCustomer & { sessionId: string }> {
  const { session_id: sessionId = '' } = await createSalesSession({ customerId });
  return { sessionId, customerId, customerName: customerId && 'Ana Costa', opportunityId: null };
}

/** A cart of one sofa as the checkout has it. */
async function checkOut(sale: SaleCustomer, discountAmount = 0): Promise<CheckedOutCart> {
  await addToBucketV2({ productId: at.sofa, quantity: 1, discountAmount, sessionId: sale.sessionId });
  // The backend may work out the total of a line and keep none.
  await sql('update sales_bucket set line_total = null where session_id = $1', [sale.sessionId]);
  // Read back after the update, so the items have to get their final price without a stored line
  // total.
  const items = (await getBucketV2(sale.sessionId)).items.map(itemOfLine);
  const { totalDiscount } = totalsOf(items);
  // The misspelled note is deliberate: the first test corrects it in a later press. At a tax rate
  // of 0 the sofa's quote comes to 1000.
  const terms = { items: items.map((item) => quoteLineOf(item, 0)), notes: 'Bleu legs' };
  return { sale, items, terms, totalDiscount };
}

const sessions = () =>
  sql('select status, outcome, notes from sales_sessions where company_id = $1 order by started_at', [
    at.company,
  ]);
/**
 * The table name is put into the text because SQL takes parameters for values only, not for
 * identifiers.
 */
const count = async (table: string) =>
  (await sql(`select id from ${table} where company_id = $1`, [at.company])).length;

test('a cart becomes a quote, is emptied, and its session ends with it, once', async () => {
  const cart = await checkOut(await serve(at.ana));
  const id = newId();
  await pressUnheard(() => quoteCart(id, cart));

  // Another tax would make another quote, for which there is no cart any more.
  const taxed = { ...cart, terms: { ...cart.terms, items: cart.items.map((item) => quoteLineOf(item, 5)) } };
  // The id is already recorded and the items differ in their tax, which belongs to the subject of
  // the commit. That is refused as already recorded, and the caller gets the message about the
  // earlier press.
  await expect(quoteCart(id, taxed)).rejects.toThrow('Your earlier press has saved this cart');
  // A new id has no record to meet, so this press gets as far as reading the cart, finds the lines
  // gone and fails with the other message.
  await expect(quoteCart(newId(), taxed)).rejects.toThrow('The cart no longer holds these items');

  // She presses again, with a word corrected.
  const terms = { ...cart.terms, notes: 'Blue legs' };
  // Notes are not part of the subject, so the same id with a corrected note is taken as the same
  // quote, and the new text is stored.
  const { quote, isFlagged } = await quoteCart(id, { ...cart, terms });
  expect(quote).toMatchObject({ customer_name: 'Ana Costa', grand_total: 1000, notes: 'Blue legs' });
  expect(isFlagged).toBe(false);
  expect((await getBucketV2(cart.sale.sessionId)).items).toEqual([]);
  const notes = `Quote ${quote.quote_number} created`;
  expect(await sessions()).toEqual([{ status: 'completed', outcome: 'quoted', notes }]);
  expect(await count('quotes')).toBe(1);
});

test("a quote takes the company's own tax, and none that is deducted at source", async () => {
  const { company } = at;
  at = await openTestShowroom();
  // Each is older than the next.
  for (const tax of [{ company_id: company }, { is_tds: true }, { is_active: false }, { tax_rate: 5 }])
    await insert('tax_configurations', [{ company_id: at.company, tax_name: 'Tax', tax_rate: 18, ...tax }]);
  expect(await readTaxConfiguration(at.company)).toMatchObject({ tax_rate: 5 });
});

test('a discount over the limit asks the approvers, in four rounds of requests', async () => {
  const cart = await checkOut(await serve(at.ana), 400);
  // Nobody in this showroom can approve yet, so the quote is saved as flagged although no one was
  // asked.
  expect(await quoteCart(newId(), cart)).toMatchObject({ isFlagged: true, isAsked: false });

  const manager = newId();
  await insert('users', [
    { id: manager, company_id: at.company, email: 'layla@test.example', name: 'Layla' },
  ]);
  await insert('user_roles', [{ company_id: at.company, user_id: manager, role_name: 'admin' }]);
  // The odd amount gives a total with four decimals: 1000 - 400.55 = 599.45, plus 5 %. The request
  // counts as live only if its total matches the quote's own, so both must be derived in the same
  // way.
  const next = await checkOut(await serve(at.ana), 400.55);
  // With 5 % tax it comes to 629.4225.
  next.terms.items = next.items.map((item) => quoteLineOf(item, 5));
  const id = newId();
  let quoted: ReturnType<typeof quoteCart> | undefined;
  // The count is what this call returns, so the quote's promise is kept in a variable outside.
  // Reading the cart and preparing the approval run side by side; one after the other they could
  // take more rounds.
  const rounds = await countRounds(() => {
    quoted = quoteCart(id, next);
    return quoted;
  });
  expect(rounds).toBeLessThanOrEqual(4);
  // TypeScript doesn't follow the assignment inside the callback, hence the cast.
  const { quote, isAsked } = (await quoted) as Awaited<ReturnType<typeof quoteCart>>;
  expect([isAsked, (await readQuoteRequest(quote)).live]).toEqual([true, true]);
  // The title must end in a digit, which shows that the number given to the quote within the same
  // commit has reached the message.
  expect(await sql('select title from inbox_items where user_id = $1', [manager])).toEqual([
    { title: expect.stringMatching(/^Discount Approval: Discount Approval - Quote .*\d$/) },
  ]);
});

test('two phones of one salesperson quote a cart once, and a line changed meanwhile is not quoted as it was', async () => {
  const cart = await checkOut(await serve(at.ana));
  // The checkout still holds a quantity of 1, so the comparison with the cart fails before
  // anything is written.
  await updateBucketItem(cart.items[0]?.id ?? '', { quantity: 2 });
  await expect(quoteCart(newId(), cart)).rejects.toThrow('The cart no longer holds these items');

  const items = (await getBucketV2(cart.sale.sessionId)).items.map(itemOfLine);
  // Two different ids, so neither press can be recognised as a repeat of the other. Only the state
  // of the cart lines lets one through.
  const presses = [1, 2].map(() => quoteCart(newId(), { ...cart, items }));
  const outcomes = await Promise.allSettled(presses);
  // Either press may win, so the outcomes are sorted before they are compared.
  expect(outcomes.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(await count('quotes')).toBe(1);
});

test('a walk-in whom the desk has linked meanwhile is quoted under that name', async () => {
  const cart = await checkOut(await serve(null));
  // The checkout was made before the link and still has no customer. The quote has to take both id
  // and name from the cart as it is read at the press.
  await sql('select link_session_to_customer($1, $2)', [cart.sale.sessionId, at.ben]);
  expect((await quoteCart(newId(), cart)).quote).toMatchObject({
    customer_id: at.ben,
    customer_name: 'Ben Haddad',
  });
});

test('a session in whose cart something is left goes on after the quote', async () => {
  const cart = await checkOut(await serve(at.ben));
  // The lamp comes in after the checkout was put together, so it is not among the quoted items. It
  // doesn't block the quote, stays in the cart and keeps the session open.
  await addToBucketV2({ productId: at.lamp, quantity: 1, sessionId: cart.sale.sessionId });
  await quoteCart(newId(), cart);
  expect(await sessions()).toMatchObject([{ status: 'active' }]);
  expect((await getBucketV2(cart.sale.sessionId)).items).toHaveLength(1);
});
