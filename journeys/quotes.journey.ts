/*
 * Follows quotes and orders through the hands of several employees, where one screen shows a state
 * that another has already changed. The tests write their own quotes straight into the database,
 * open them on one or two phones, and settle who has loaded what before anyone saves. That order
 * is the heart of each race: both sides must hold the old state first. The outcome is read from
 * the screen and mostly from the rows as well.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { press, told } from './support/taps';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');

afterAll(closeApps);

/** Two oak tables at 1,500 with 40 % off, as a showroom cart leaves them. */
async function writeQuote(number: string, fields: object = {}) {
  // The sums belong together: 2 x 1,500 = 3,000, less 40 % (1,200) leaves 1,800, and 5 % tax (90)
  // makes 1,890. They are stored on the line and again on the quote, so a change to one needs the
  // others.
  const table = { name: 'Oak table', is_custom: true, quantity: 2, unit_price: 1500 };
  const id = demoId(number);
  // The caller's fields are spread last and win over the defaults. Merely passing
  // discount_approval_status marks the line as needing approval, whatever its value.
  await insert('quotes', [
    {
      id,
      company_id,
      quote_number: number,
      customer_name: 'Aisha Rahman',
      created_by: demoId('user:sara'),
      items: [
        {
          ...table,
          discount_percentage: 40,
          discount_amount: 1200,
          tax_percentage: 5,
          tax_amount: 90,
          total: 1890,
          requires_approval: 'discount_approval_status' in fields,
        },
      ],
      original_price: 3000,
      discount_amount: 1200,
      taxable_amount: 1800,
      tax_amount: 90,
      grand_total: 1890,
      final_price: 1890,
      ...fields,
    },
  ]);
  return id;
}

/** Draws the sales menu in from the left edge and opens a record of one of its lists. */
async function openFromSales(page: Page, list: 'Quotes' | 'Orders', number: string) {
  await page.getByRole('tab', { name: 'Sales' }).click();
  // The sales screen must be there before the drag, or the gesture goes to the screen before it.
  await page.getByRole('button', { name: 'Scan QR' }).first().waitFor();
  await page.mouse.move(4, 600);
  await page.mouse.down();
  // Several steps give several move events, as a finger does; a single jump would send just one.
  await page.mouse.move(180, 600, { steps: 8 });
  await page.mouse.up();
  await press(page, list);
  await press(page, new RegExp(number));
}

test('a refused discount is lowered, and the customer gets a quotation that adds up', async () => {
  await writeQuote('QT-J-LOWER', { discount_approval_status: 'rejected', valid_until: '2020-03-05' });
  const sara = await openApp('sara');
  // Replaces the system's share sheet with one that keeps the text on the window. It belongs to
  // the loaded page, so a reload before Share would lose it.
  await sara.evaluate(() => {
    const share = ({ text }: ShareData) => Promise.resolve(void Object.assign(window, { sent: text }));
    Object.assign(navigator, { share });
  });
  await openFromSales(sara, 'Quotes', 'QT-J-LOWER');
  await press(sara, 'Convert to Order');
  await sara.getByText('The approver declined the discount on this quotation.').waitFor();
  await press(sara, 'Close');

  await press(sara, 'Edit');
  // 50 off each of two tables is 100 in place of 1,200. The click that follows is dispatched
  // without a pointer, so the field does not lose focus first and its value must still count.
  await typeInto(sara.getByLabel('Disc/Unit'), '50');
  // Saved straight from the field.
  await sara.getByRole('button', { name: /^Save/ }).dispatchEvent('click');
  await sara.getByText('The discount was rejected').waitFor({ state: 'detached' });
  await press(sara, 'Share');
  await sara.waitForFunction(() => 'sent' in window);
  const sent = await sara.evaluate(() => (window as unknown as { sent: string }).sent);
  // The message has to add up: 3,000 - 100 = 2,900, plus 5 % (145) is 3,045. Blank lines are
  // dropped, and a no-break space stands between currency and amount.
  expect(sent.split('\n').filter(Boolean)).toEqual([
    '📝 *Quote QT-J-LOWER*',
    'Dear Aisha Rahman,',
    "Here's your quotation:",
    '1. Oak table x2 - AED\u00A03,045.00',
    '------------------------',
    'Subtotal: AED\u00A03,000.00',
    'Discount: -AED\u00A0100.00',
    'Tax: AED\u00A0145.00',
    '*Grand Total: AED\u00A03,045.00*',
    '------------------------',
    'Valid until: 05 Mar 2020',
    'Thank you for your business!',
  ]);
});

test('an edit leaves what another phone has saved meanwhile, and asks before it takes its place', async () => {
  const quoteId = await writeQuote('QT-J-BOTH');
  const phones = await Promise.all(['khalid', 'layla'].map((employee) => openApp(employee)));
  const [khalid, layla] = phones as [Page, Page];
  // Both forms are open before either is saved, so Khalid's still holds two tables when Layla
  // stores three.
  await Promise.all(
    phones.map(async (phone) => {
      await openFromSales(phone, 'Quotes', 'QT-J-BOTH');
      await press(phone, 'Edit');
    }),
  );
  await typeInto(layla.getByLabel('Qty'), '3');
  await press(layla, /^Save/);
  await layla.getByText('Convert to Order').waitFor();

  const stored = () => sql('select notes, original_price from quotes where id = $1', [quoteId]);
  await typeInto(khalid.getByLabel('Notes'), 'With assembly');
  await press(khalid, /^Save/);
  await khalid.getByText('Convert to Order').waitFor();
  // 3 x 1,500 = 4,500 is Layla's change. Had Khalid's save written his whole form, the price would
  // be back at 3,000.
  expect(await stored()).toEqual([{ notes: 'With assembly', original_price: 4500 }]);

  await Promise.all(phones.map((phone) => press(phone, 'Edit')));
  await typeInto(layla.getByLabel('Qty'), '4');
  await press(layla, /^Save/);
  await layla.getByText('Convert to Order').waitFor();
  // Now both have changed the same thing, the items. Khalid is asked, and until he answers Layla's
  // 4 x 1,500 = 6,000 stays, not his 1,500.
  await typeInto(khalid.getByLabel('Qty'), '1');
  await press(khalid, /^Save/);
  await khalid.getByText('Items was changed.').waitFor();
  expect(await stored()).toMatchObject([{ original_price: 6000 }]);
});

test('the approvers are asked about the discount as it is, also where a colleague has raised it meanwhile', async () => {
  const sara = await openApp('sara');
  // Plays the colleague by writing past the app: 50 % of 3,000 is 1,500, and the remaining 1,500
  // with 5 % tax makes 1,575.
  const raise = (id: string) =>
    sql(
      `update quotes set items = jsonb_set(jsonb_set(items, '{0,discount_percentage}', '50'), '{0,discount_amount}', '1500'),
         discount_amount = 1500, grand_total = 1575 where id = $1`,
      [id],
    );
  // The amount is read with ->, which keeps it a JSON number, while ->> gives the description as
  // text.
  const asked = (id: string) =>
    sql(
      `select summary ->> 'description' as about, summary -> 'amount' as amount from approval_instances where source_id = $1`,
      [id],
    );
  const raised = [{ about: 'Oak table (50% off)', amount: 1575 }];

  const [shown, edited] = [
    await writeQuote('QT-J-SHOWN', { discount_approval_status: 'pending_approval' }),
    await writeQuote('QT-J-EDITED', { discount_approval_status: 'pending_approval' }),
  ];
  await openFromSales(sara, 'Quotes', 'QT-J-SHOWN');
  // The button shows that the quote has been loaded at 40 %. Raised any earlier, the screen would
  // simply show the new discount and prove nothing.
  await sara.getByRole('button', { name: 'Send for approval' }).waitFor();
  await raise(shown);
  await press(sara, 'Send for approval');
  expect(await told(sara, 'Approval Needed')).toContain('Approvers have been notified.');
  expect(await asked(shown)).toEqual(raised);

  await openRoute(sara, 'QuoteForm', { quoteId: edited });
  await typeInto(sara.getByLabel('Notes'), 'With assembly');
  // The same race from the form: it was opened at 40 %, and saving a mere note must still ask
  // about 50 %.
  await raise(edited);
  await press(sara, /^Save/);
  expect(await told(sara, 'Approval Needed')).toContain('Approvers have been notified.');
  expect(await asked(edited)).toEqual(raised);
});

test('two phones convert one quote after its last day: one order is made, the other phone is led to it', async () => {
  const quoteId = await writeQuote('QT-J-TWICE', { valid_until: '2020-03-05' });
  const phones = await Promise.all(['khalid', 'layla'].map((employee) => openApp(employee)));
  // Both phones wait at the question before either confirms, so neither has heard of the other's
  // order.
  await Promise.all(
    phones.map(async (phone) => {
      await openFromSales(phone, 'Quotes', 'QT-J-TWICE');
      await press(phone, 'Convert to Order');
      await phone.getByText('It was valid until 05 Mar 2020.').waitFor();
    }),
  );
  await Promise.all(
    phones.map((phone) => phone.getByRole('button', { name: 'Convert', exact: true }).click()),
  );

  // An order number appears on the winner's phone and on the other one. It is awaited first, since
  // isVisible answers at once without waiting.
  const told = await Promise.all(
    phones.map(async (phone) => {
      await phone
        .getByText(/SO-\d{4}-\d{5}/)
        .last()
        .waitFor();
      return phone.getByRole('heading', { name: 'Already converted' }).isVisible();
    }),
  );
  // Which phone wins is open. Sorting puts false before true, so either outcome passes as long as
  // there is one of each.
  expect(told.sort()).toEqual([false, true]);
  expect(await sql('select id from sales_orders where quote_id = $1', [quoteId])).toHaveLength(1);
});

test('an order is moved on by one of two phones; the other one hears of it', async () => {
  await insert('sales_orders', [
    { company_id, order_number: 'SO-J-MOVE', status: 'confirmed', grand_total: 500 },
  ]);
  const [khalid, layla] = await Promise.all([openApp('khalid'), openApp('layla')]);
  await Promise.all([khalid, layla].map((phone) => openFromSales(phone, 'Orders', 'SO-J-MOVE')));
  const askForNext = (phone: Page) => press(phone, 'Change the order status');
  await askForNext(khalid);
  // Layla's menu is opened while the order is still confirmed and goes on offering what was
  // possible then.
  await askForNext(layla);

  await press(khalid, 'Processing');
  // Only an order in processing can be made ready.
  await askForNext(khalid);
  await khalid.getByRole('button', { name: 'Ready' }).waitFor();
  await press(layla, 'On Hold');
  await layla.getByText('This order has moved to "Processing" in the meantime.').waitFor();
  await press(layla, 'OK');
  // Ready in her menu shows that her phone has taken over the new status, beyond just reporting
  // it.
  await askForNext(layla);
  await layla.getByRole('button', { name: 'Ready' }).waitFor();
});

test('the retry of an order that could not be loaded brings its invoices too', async () => {
  // Any paid invoice that has an order will do; its number is what must appear after the retry.
  const [invoice] = await sql(
    `select invoice_number, sales_order_id from invoices where company_id = $1 and sales_order_id is not null and status = 'paid' limit 1`,
    [demoId('company:oasis')],
  );
  const page = await openApp('layla');
  await openRoute(page, 'Orders');
  // The live connection stays: when it comes back, the app reads again by itself.
  const gap = await cutNetwork(page, 'before it is sent', () => true);
  // Every request is cut at this point, so the order and its invoices both fail to load.
  await openRoute(page, 'OrderDetail', { orderId: String(invoice?.sales_order_id) });
  await page.getByText('Could not load this order').waitFor();
  gap.restore();
  await page.getByRole('button', { name: 'Retry' }).last().click();
  await page.getByText(String(invoice?.invoice_number)).waitFor();
});
