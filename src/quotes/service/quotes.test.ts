/** @jest-environment ./backend/testing/environment.ts */

import { hurryRetries, loseFrom, pressUnheard } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { causeOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import type { QuoteCreateInput } from '../quoteRecords';
import { QuoteChangeRefused } from '../rules/quoteRefusals';
import {
  ACME,
  AISHA,
  COMPANY,
  insertShowroom,
  OMAR,
  OTHER_COMPANY,
  SARA,
  SOFA,
  sofaLine,
  tableLine,
} from '../testRows';
import { convertQuoteToOrder } from './quoteConversion';
import { fetchQuoteStats, fetchQuoteStatusCounts, fetchQuotes } from './quoteLists';
import { searchProductsForQuote, searchSuppliersForQuote } from './quotePickers';
import { fetchQuoteById, findOpenQuotesForCustomer } from './quoteReads';
import { cancelQuote, createQuote, updateQuote, updateQuoteStatus } from './quotes';

/**
 * Creates a quote with one sofa line by Sara. The input is spread last, so a test can replace each
 * default, also with null.
 */
const write = (input: Partial<QuoteCreateInput> = {}) =>
  createQuote({ company_id: COMPANY, items: [sofaLine], created_by: SARA, ...input });

beforeAll(insertShowroom);
beforeAll(hurryRetries);
// The showroom rows are inserted once and stay. `cascade` also empties the tables that refer to
// quotes, such as the copied lines.
afterEach(() => sql('truncate quotes cascade'));

describe('a new quote', () => {
  test('is a numbered draft with the sums of its lines, and copies them', async () => {
    const quote = await write({ customer_id: AISHA, items: [sofaLine, tableLine], delivery_latitude: 0 });
    // The sofa line comes to 3000 less 300, which is 2700, plus 135 tax: 2835. The table adds 500
    // without tax or discount, so the total is 3335.
    expect(quote).toMatchObject({
      quote_number: expect.stringMatching(/^QT-\d{4}-\d{5}$/),
      status: 'draft',
      original_price: 3500,
      discount_amount: 300,
      tax_amount: 135,
      grand_total: 3335,
      final_price: 3335,
      delivery_type: 'pickup',
      items: [sofaLine, tableLine],
    });
    const rows = await sql('select * from quote_items where quote_id = $1 order by unit_price desc', [
      quote.id,
    ]);
    // The supplier's name is stored with the sofa, and the table's plain text has been wrapped as
    // `notes`.
    expect(rows).toMatchObject([
      { is_custom: false, taxable_amount: 2700, final_price: 2835, supplier_name: 'Acme Furniture' },
      { is_custom: true, final_price: 500, specifications: { notes: 'Rounded corners' } },
    ]);
  });

  test('whose answer got lost is the same quote when it is sent again, with what was corrected since', async () => {
    const id = newId();
    // The write reaches the database and only its answer is lost, so the user can't tell whether
    // the quote exists.
    const restore = loseFrom('POST rpc/commit_writes');
    await expect(write({ id, notes: 'Bleu legs' })).rejects.toThrow('No answer came');
    restore();
    expect(await write({ id, notes: 'Blue legs' })).toMatchObject({
      id,
      notes: 'Blue legs',
      status: 'draft',
    });
    // The lines are part of what identifies an entry, the notes are not. Other lines under the
    // same id are therefore refused, where a corrected note was accepted.
    await expect(write({ id, items: [tableLine] })).rejects.toThrow('Your earlier entry was recorded');
    // One row shows that sending the quote again has not copied its line twice.
    expect(await sql('select name from quote_items where quote_id = $1', [id])).toHaveLength(1);
  });

  test('stands although its lines could not be copied, and says why it could not be written', async () => {
    jest.spyOn(console, 'warn').mockImplementation();
    jest.spyOn(console, 'error').mockImplementation();
    // No product has this id, so the database refuses the copied line but not the quote, which
    // keeps its lines in its own `items` column.
    const unknown = { ...sofaLine, product_id: newId() };
    expect((await write({ items: [unknown] })).items).toEqual([unknown]);
    // Here the quote row itself breaks a foreign key. That write may not fail quietly, and the
    // database's reason must reach the message.
    await expect(write({ company_id: newId() })).rejects.toThrow(/^Failed to create quote: .*foreign key/);
    jest.restoreAllMocks();
  });
});

describe('an edit', () => {
  test('writes what it names, clears what is null and reckons the totals from the lines', async () => {
    const { id } = await write({
      notes: 'Blue legs',
      discount_approval_status: 'pending_approval',
      freight_charges: 50,
      delivery_address: 'Villa 4',
      delivery_flat_no: '3105',
      delivery_latitude: 25.1,
      delivery_longitude: 55.2,
    });
    // The edit does not name `delivery_address`, so the flat and the coordinates stay.
    const kept = await updateQuote(id, { discount_approval_status: null });
    expect(kept).toMatchObject({
      notes: 'Blue legs',
      discount_approval_status: null,
      delivery_flat_no: '3105',
      delivery_latitude: 25.1,
    });

    // The wrong flat in front of the address was deleted.
    const edited = await updateQuote(id, { items: [tableLine], delivery_address: 'Villa 4', notes: null });
    // The address text is the same as before, yet naming it is enough to clear the parts and
    // coordinates. The total is 500 for the table plus the stored freight of 50.
    expect(edited).toMatchObject({
      notes: null,
      grand_total: 550,
      status: 'draft',
      delivery_flat_no: null,
      delivery_latitude: null,
      delivery_longitude: null,
    });
    // The discount given with the edit replaces the line's 300: 3000 plus 135 tax plus 50 freight
    // makes 3185. A 0 must count as given, not as missing.
    expect(await updateQuote(id, { discount_amount: 0, items: [sofaLine] })).toMatchObject({
      discount_amount: 0,
      grand_total: 3185,
    });
  });

  test('gives another customer no gate code of the first, and a walk-in who is named keeps theirs', async () => {
    // The stored quote has no customer yet, so the notes belong to whoever is named next.
    const walkIn = await write({ customer_id: null, delivery_notes: 'Gate code 4471' });
    const named = await updateQuote(walkIn.id, { customer_id: AISHA }, walkIn);
    expect(named).toMatchObject({ delivery_notes: 'Gate code 4471' });
    // Naming the same customer again is no change of customer and must not clear the notes.
    expect(await updateQuote(named.id, { notes: 'Call', customer_id: AISHA }, named)).toMatchObject({
      delivery_notes: 'Gate code 4471',
    });
    // Each call passes the same `named` as the known quote, as a screen does that has not loaded
    // the quote again. It still holds Aisha and her gate code.
    const give = (customer_id: string | null) => updateQuote(named.id, { customer_id }, named);
    // The edit is started first, but the loss takes hold before its request goes out. `loseFrom`
    // returns the function that ends the loss, and `finally` calls it.
    await expect(give(null).finally(loseFrom('POST rpc/commit_writes'))).rejects.toThrow('No answer');
    // The unheard edit has already cleared the notes in the database. Going back to Aisha restores
    // them from the known quote.
    expect(await give(AISHA)).toMatchObject({ delivery_notes: 'Gate code 4471' });
    expect(await give(null)).toMatchObject({ delivery_notes: null });
  });

  test('of a quote that has become an order meanwhile is refused and leads to the order', async () => {
    const quote = await write();
    const orderId = await convertQuoteToOrder(quote.id, COMPANY, OMAR);
    // The error is caught as a value so that both its class and its explanation can be checked. If
    // the edit went through, the value would be a quote and the next line would fail.
    const refusal = await updateQuote(quote.id, { items: [tableLine] }).catch((error) => error);
    expect(refusal).toBeInstanceOf(QuoteChangeRefused);
    expect(refusal.explanation).toMatchObject({
      title: 'This quotation is locked',
      goTo: { mobile: { params: { orderId } } },
    });
    await expect(cancelQuote(quote.id, COMPANY, SARA, 'Late')).rejects.toThrow(
      'Cancel the sales order instead',
    );
    // The lines are still the sofa, so the refused edit has written nothing.
    expect(await fetchQuoteById(quote.id, COMPANY)).toMatchObject({ status: 'converted', items: [sofaLine] });
  });

  test('does not write over what another phone has saved since, unless it is told to', async () => {
    const opened = await write();
    await updateQuote(opened.id, { items: [tableLine] }, opened);
    const late = { items: [sofaLine], notes: 'late' };
    // `late` starts from the quote as it was first opened, whose lines have been replaced since.
    const refusal = await updateQuote(opened.id, late, opened).catch((error) => error);
    // The conflict arrives wrapped in the general failure, so `causeOf` looks for it inside. Its
    // row is the stored quote, which lets a screen show what the other phone saved.
    expect(causeOf(refusal, ChangedMeanwhile)?.row).toMatchObject({ items: [tableLine] });
    // Only edited columns are compared. The notes were not touched by the other phone, so this
    // edit passes and keeps the other's table and its total of 500.
    expect(await updateQuote(opened.id, { notes: 'late' }, opened)).toMatchObject({
      items: [tableLine],
      grand_total: 500,
      notes: 'late',
    });
    // Without a known quote there is nothing to compare with, and the last writer wins.
    expect(await updateQuote(opened.id, late)).toMatchObject(late);
  });

  test('is no conflict where somebody else has changed a field to the same', async () => {
    const opened = await write();
    // This stands for the other user, who sets the same date first.
    await updateQuote(opened.id, { valid_until: '2026-09-01' }, opened);
    const mine = { valid_until: '2026-09-01', notes: 'With assembly' };
    expect(await updateQuote(opened.id, mine, opened)).toMatchObject(mine);
  });

  test('that has landed unheard does not stand in the way of the next try', async () => {
    const opened = await write();
    const restore = loseFrom('POST rpc/commit_writes');
    await expect(updateQuote(opened.id, { notes: 'Blue legs' }, opened)).rejects.toThrow('No answer');
    restore();
    // The row now differs from `opened`, but through the user's own unheard edit. That must not be
    // taken for a change by somebody else.
    expect(await updateQuote(opened.id, { notes: 'Oak legs' }, opened)).toMatchObject({ notes: 'Oak legs' });
  });
});

test('a quote is cancelled once, with its reason trimmed', async () => {
  const { id } = await write();
  // Blanks alone count as no reason, and this is checked before anything is sent.
  await expect(cancelQuote(id, COMPANY, SARA, '  ')).rejects.toThrow('A cancellation reason is required');
  await cancelQuote(id, COMPANY, SARA, ' Moved abroad ');
  expect(await fetchQuoteById(id, COMPANY)).toMatchObject({
    status: 'cancelled',
    cancelled_by: SARA,
    cancellation_reason: 'Moved abroad',
  });
  // The first cancellation was answered, so a second one is a new action, and a cancelled quote
  // does not allow it.
  await expect(cancelQuote(id, COMPANY, OMAR, 'Again')).rejects.toBeInstanceOf(QuoteChangeRefused);
});

test('a quote that became an order after its cancellation got no answer is not cancelled again', async () => {
  const { id } = await write();
  // After an unheard cancellation the next try also accepts a quote that is already cancelled, so
  // that its reason can be corrected.
  await pressUnheard(() => cancelQuote(id, COMPANY, SARA, 'Too dear'));
  // The status is set directly in the database, to put the conversion between the two tries.
  await sql("update quotes set status = 'converted' where id = $1", [id]);
  // The wider choice of statuses covers "cancelled" but not "converted", so the order's quote is
  // left alone.
  await expect(cancelQuote(id, COMPANY, SARA, 'Too late')).rejects.toBeInstanceOf(QuoteChangeRefused);
});

test('a quote is read with its customer and creator, and only by its company', async () => {
  const { id } = await write({ customer_id: AISHA });
  // The creator's name also proves that the first read worked, as the fallback without that join
  // would leave null here.
  expect(await fetchQuoteById(id, COMPANY)).toMatchObject({
    customer: { name: 'Aisha Rahman' },
    created_by_user: { id: SARA, name: 'Sara' },
  });
  // Another company gets null, the same answer as for a quote that does not exist.
  expect(await fetchQuoteById(id, OTHER_COMPANY)).toBeNull();
});

describe('the list', () => {
  // Despite its name it returns the customer names in list order, which makes the expected results
  // readable.
  const numbers = async (options: Partial<Parameters<typeof fetchQuotes>[0]>) => {
    const page = await fetchQuotes({ companyId: COMPANY, ...options });
    return page.data.map((quote) => quote.customer_name).join(' ');
  };

  beforeEach(async () => {
    await write({ customer_name: 'first', quote_date: '2026-03-01' });
    // Only the second quote is Omar's. The first has no customer id, so a search for Aisha can't
    // find it.
    await write({ customer_name: 'second', quote_date: '2026-03-02', customer_id: AISHA, created_by: OMAR });
    const third = await write({ customer_name: 'third', quote_date: '2026-03-03', customer_id: AISHA });
    await updateQuoteStatus(third.id, 'sent');
  });

  // "Rahman" appears on no quote and is found through the customer. It matches the second and
  // third, and the ownership filter then leaves only Sara's. With three quotes and pages of two,
  // page 3 starts past the end and must come back empty, not fail.
  test.each([
    ['newest first', {}, 'third second first'],
    ['by customer', { search: ' (aisha) ' }, 'third second'],
    ['by name on the quote', { search: 'FIRS' }, 'first'],
    ['by nothing but marks', { search: '(,%)' }, 'third second first'],
    ['own ones that match', { search: 'Rahman', dataScope: 'own', userId: SARA }, 'third'],
    ['own without a user', { dataScope: 'own' }, 'third second first'],
    ['by status', { status: 'sent' }, 'third'],
    ['of any status', { status: 'all', dateFrom: '2026-03-02' }, 'third second'],
    ['up to a day, that day included', { dateTo: '2026-03-02' }, 'second first'],
    ['the last page', { page: 2, pageSize: 2 }, 'first'],
    ['past the end', { page: 3, pageSize: 2 }, ''],
  ])('%s', async (_, options, found) => {
    expect(await numbers(options)).toBe(found);
  });

  test('counts what matches, and the company by status', async () => {
    // Three quotes in pages of two need two pages: 3 / 2 is rounded up.
    expect(await fetchQuotes({ companyId: COMPANY, pageSize: 2 })).toMatchObject({ total: 3, totalPages: 2 });
    expect(await fetchQuotes({ companyId: OTHER_COMPANY })).toMatchObject({ total: 0, totalPages: 0 });
    // `toEqual` asks for exactly these four states, with a 0 where no quote stands.
    expect(await fetchQuoteStatusCounts(COMPANY)).toEqual({ draft: 2, sent: 1, accepted: 0, rejected: 0 });
    expect(await fetchQuoteStatusCounts(COMPANY, OMAR)).toMatchObject({ draft: 1, sent: 0 });
    // Each of the three quotes holds one sofa line of 2835, which makes 8505.
    expect(await fetchQuoteStats(COMPANY)).toMatchObject({
      total_quotes: 3,
      draft_quotes: 2,
      total_value: 8505,
    });
    // A refused count must throw, or it would pass for zero quotes.
    await expect(fetchQuoteStatusCounts('nobody')).rejects.toThrow('Failed to count quotes');
  });

  test("a customer's open quotes leave out what is over", async () => {
    const over = await write({ customer_id: AISHA });
    await cancelQuote(over.id, COMPANY, SARA, 'Twice');
    // The second and third quotes, a draft and a sent one, remain; the cancelled one is left out.
    expect(await findOpenQuotesForCustomer(COMPANY, AISHA)).toHaveLength(2);
  });
});

test('products are found by name and code, whatever characters are typed', async () => {
  const found = async (text: string) => (await searchProductsForQuote(COMPANY, text)).length;
  expect(await searchProductsForQuote(COMPANY, 'luna')).toMatchObject([
    { id: SOFA, mrp: 1200, supplier_id: ACME, supplier_name: 'Acme Furniture' },
  ]);
  // Quotes, brackets, commas and backslashes have a meaning in the filter syntax. "a,name.eq.b"
  // must be looked for as text and not be read as a second condition.
  expect(await Promise.all(['sof-1', '"Luna" 3', 'Luna) 3', 'a,name.eq.b', '"\\'].map(found))).toEqual([
    1, 1, 0, 0, 1,
  ]);
});

test('a deleted supplier is no longer offered', async () => {
  // The name matches the search as well, so only the deletion mark can keep this supplier out.
  await sql(`insert into suppliers (company_id, name, is_deleted) values ($1, 'Acme Gone', true)`, [COMPANY]);
  expect(await searchSuppliersForQuote(COMPANY, 'acme')).toEqual([{ id: ACME, name: 'Acme Furniture' }]);
});
