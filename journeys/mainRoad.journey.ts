import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { createTransaction } from '@/accounting/posting/posting';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { closeApps, openApp, signIn, signOut } from './support/app';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');

afterAll(closeApps);

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

const sees = (page: Page, text: string | RegExp) => page.getByText(text).last().waitFor();

/** What has no screen yet is done by the services, as that employee. */
function actAs(employee: string) {
  setCompanyContext(company_id);
  setUserContext(demoId(`user:${employee}`));
}

/** Sara scans a product for the walk-in whom she serves. */
async function scan(product: string, quantity: number) {
  actAs('sara');
  const [session] = await sql<{ id: string }>(
    "select id from sales_sessions where salesman_id = $1 and status = 'active' and customer_id is null",
    [demoId('user:sara')],
  );
  const added = await addToBucketV2({ productId: demoId(product), quantity, sessionId: session?.id });
  expect(added).toMatchObject({ success: true });
}

/** Gives more off than sara may, and turns the cart into a quote. Answers its number. */
async function quoteWithDiscount(sara: Page, product: string, amount: string) {
  await typeInto(sara.getByLabel(`Discount on ${product}`), amount);
  await press(sara, /^Complete Sale/);
  await press(sara, 'Continue');
  await press(sara, 'Auto');
  await press(sara, 'Create Quote');
  const told = await sara.getByText('Approvers have been notified.').innerText();
  await press(sara, 'OK');
  return told.split(' ')[1] ?? '';
}

/** Taps the notice that comes in, finds the request in the inbox and decides it. The badge then counts one less. */
async function decide(page: Page, decision: 'Approve' | 'Reject', quote: string) {
  await press(page, new RegExp(`^Discount Approval.* ${quote}: `));
  await press(page, 'Approvals');
  await page
    .getByRole('button', { name: `Discount Approval - Quote ${quote}`, exact: true })
    .first()
    .click();
  await sees(page, 'Approval Flow');
  const badge = page.getByRole('button', { name: /^Inbox, \d+ unread/ }).last();
  const unread = Number((await badge.getAttribute('aria-label'))?.match(/\d+/));
  await press(page, decision);
  await press(page, /^Confirm/);
  await sees(page, /The request /);
  await page
    .getByRole('button', { name: `Inbox, ${unread - 1} unread` })
    .last()
    .waitFor();
}

/** The quotation as the customer gets it. */
async function share(page: Page): Promise<string[]> {
  await page.evaluate(() => {
    const keep = ({ text }: ShareData) => Promise.resolve(void Object.assign(window, { sent: text }));
    Object.assign(navigator, { share: keep });
  });
  await press(page, 'Share');
  await page.waitForFunction(() => 'sent' in window);
  const sent = await page.evaluate(() => (window as unknown as { sent: string }).sent);
  return sent.split('\n').filter(Boolean);
}

async function convert(page: Page) {
  await press(page, 'Convert to Order');
  await press(page, 'Convert');
  await sees(page, 'Order total');
}

/** The cashier takes cash for the order that the quote has become. Answers the journal's number. */
async function receive(quote: string, amount: number) {
  actAs('yusuf');
  const [sale] = await sql<{ order_id: string; customer_id: string | null }>(
    `select sales_orders.id as order_id, sales_orders.customer_id
     from sales_orders join quotes on quotes.id = quote_id where quote_number = $1`,
    [quote],
  );
  const [till] = await sql<{ id: string; coa_id: string; receivables: string }>(
    `select accounts.id, coa_id, chart.id as receivables
     from accounts join chart_of_accounts chart using (company_id)
     where company_id = $1 and accounts.account_type = 'cash' and is_default and account_code = '1210'`,
    [company_id],
  );
  const receipt = await createTransaction({
    id: newId(),
    company_id,
    transaction_type: 'receipt',
    transaction_subtype: 'customer_payment',
    amount,
    sales_order_id: sale?.order_id,
    customer_id: sale?.customer_id,
    account_id: till?.id,
    coa_id: till?.coa_id,
    contra_coa_id: till?.receivables,
    payment_method: 'cash',
    status: 'completed',
    created_by: demoId('user:yusuf'),
  });
  return `SJ-${receipt.transaction_number}`;
}

test('a walk-in buys at a discount that two managers allow, and the books agree to the cent', async () => {
  const [sara, khalid, layla, nadia] = await Promise.all([
    openApp('sara'),
    openApp('khalid'),
    openApp('layla'),
    openApp('nadia'),
  ]);
  await openRoute(sara, 'CustomerSelect');
  await press(sara, 'Walk-in Customer');
  await press(sara, 'OK');
  await scan('product:13', 3);
  await sara.getByRole('tab', { name: 'Sales' }).click();
  await press(sara, 'Add custom product');
  await press(sara, /^Beds - Fabric/);
  await typeInto(sara.getByLabel('Selling Price *'), '2,899.95');
  await press(sara, 'Add to Cart • AED 2,899.95');
  await press(sara, 'Go to Cart');
  const quote = await quoteWithDiscount(sara, 'Fjord Dining Chair', '400.55');

  await press(sara, new RegExp(quote));
  const waiting = sara.getByText('Discount exceeds the allowed limit — awaiting manager approval');
  await waiting.waitFor();
  await decide(khalid, 'Approve', quote);
  await decide(layla, 'Approve', quote);
  await waiting.waitFor({ state: 'detached' });

  // 3 × 950 less 400.55 and 2,899.95, each with 5 % VAT.
  expect(await share(sara)).toEqual([
    `📝 *Quote ${quote}*`,
    'Dear Customer,',
    "Here's your quotation:",
    '1. Fjord Dining Chair x3 - AED 2,571.92',
    '2. Bedroom - Sand x1 - AED 3,044.95',
    '------------------------',
    'Subtotal: AED 5,749.95',
    'Discount: -AED 400.55',
    'Tax (5%): AED 267.47',
    '*Grand Total: AED 5,616.87*',
    '------------------------',
    expect.stringMatching(/^Valid until: \d\d \w{3} \d{4}$/),
    'Thank you for your business!',
  ]);
  await convert(sara);
  await sees(sara, 'AED 5,616.87');
  await sees(sara, 'Unpaid');

  const journal = await receive(quote, 2000);
  await openRoute(nadia, 'Invoices');
  await press(nadia, /AED 5,616.87/);
  await sees(nadia, `Quote (${quote})`);
  for (const amount of ['AED 5,616.87', 'AED 2,000.00', 'AED 3,616.87']) await sees(nadia, amount);
  await nadia.goBack();
  await nadia.goBack();
  await openRoute(nadia, 'Transactions');
  await press(nadia, new RegExp(journal));
  await sees(nadia, 'Dr AED 2,000.00');
  await sees(nadia, 'Cr AED 2,000.00');
  await sees(nadia, 'Balanced');

  await receive(quote, 3616.87);
  await sara.goBack();
  await press(sara, 'Convert to Order');
  await press(sara, /^Open Sales Order/);
  await sees(sara, 'Paid');
});

test('a discount that the owner refuses is lowered, and the customer still gets the rugs', async () => {
  const [sara, khalid, layla] = await Promise.all([openApp('sara'), openApp('khalid'), openApp('layla')]);
  await sara.getByRole('tab', { name: 'Sales' }).click();
  const quote = await quoteWithDiscount(sara, 'Nordvik Outdoor Rug', '500');
  await press(sara, new RegExp(quote));
  await decide(khalid, 'Approve', quote);
  await decide(layla, 'Reject', quote);

  const refused = sara.getByText('The discount was rejected — edit the quote to reduce it');
  await refused.waitFor();
  await press(sara, 'Edit');
  await typeInto(sara.getByLabel('Disc/Unit'), '100');
  await press(sara, /^Save/);
  await refused.waitFor({ state: 'detached' });
  await convert(sara);
  // 2 × 750 less 200, with 5 % VAT.
  await sees(sara, 'AED 1,365.00');
});

test('the phone changes hands halfway: nothing of it stays, not even what arrives late', async () => {
  const phone = await openApp('sara');
  await phone.getByRole('tab', { name: 'Sales' }).click();
  const more = phone.getByRole('button', { name: /^More quantity/ }).first();
  await more.waitFor();

  const late: Promise<void>[] = [];
  await phone.route('**/rest/v1/**', (route) => {
    const request = route.request();
    const isHers = `${request.url()}${request.postData()}`.includes(demoId('user:sara'));
    const answer = new Promise((resolve) => setTimeout(resolve, isHers ? 4000 : 0)).then(() =>
      route.continue(),
    );
    if (isHers) late.push(answer);
    return answer;
  });
  await more.click();
  await phone.getByRole('tab', { name: 'Home' }).click();
  await openRoute(phone, 'Quotes');
  await phone.goBack();
  await signOut(phone);

  for (const next of ['omar', 'arjun@meridian.example']) {
    await signIn(phone, next);
    await phone.getByRole('tab', { name: 'Sales' }).click();
    await sees(phone, 'Cart is Empty');
    await Promise.all(late);
    await sees(phone, 'Start a session to begin selling');
    await phone.getByRole('tab', { name: 'Home' }).click();
    await openRoute(phone, 'Quotes');
    await phone.getByRole('button', { name: /^QT-/ }).first().waitFor();
    expect(await phone.getByText('Sara Haddad').count()).toBe(0);
    await phone.goBack();
    await signOut(phone);
  }
});
