import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { formatCurrency } from '@/ui/amounts/money';
import { closeApps, openApp, signIn, signOut } from './support/app';
import { openRequest } from './support/approvals';
import { holdCode, takeCodeAway } from './support/camera';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');

afterAll(closeApps);

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

const sees = (page: Page, text: string | RegExp) => page.getByText(text).last().waitFor();

/** Sara holds a product's barcode before the camera, once for each unit, and goes back to where she was. */
async function scan(sara: Page, product: string, quantity: number) {
  const [label] = await sql<{ barcode: string }>('select barcode from products where id = $1', [
    demoId(product),
  ]);
  await press(sara, /^Scan/);
  await press(sara, 'Barcode');
  holdCode(label?.barcode ?? '', 'ean13');
  for (let unit = 1; unit <= quantity; unit++) {
    await sees(sara, 'Swipe down to close');
    if (unit === quantity) takeCodeAway();
    await press(sara, 'Add to Cart');
    await press(sara, 'Scan Another');
  }
  await press(sara, 'Close scanner');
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
  await openRequest(page, `Discount Approval - Quote ${quote}`);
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

/** Records what the form holds, and leaves it. Answers the receipt's number. */
async function record(page: Page, amount: string) {
  await press(page, `Record Receipt • ${amount}`);
  const told = await page.getByRole('alertdialog', { name: 'Success' }).innerText();
  await press(page, 'Done');
  return told.match(/RCT-\d+/)?.[0] ?? '';
}

/** Takes a deposit for the order that the quote has become, from the finance hub, which then counts it. Answers the journal's number. */
async function receiveDeposit(page: Page, quote: string) {
  // A receipt needs a customer, so the office puts the walk-in's order under one.
  const [sale] = await sql<{ order_number: string }>(
    `with named as (insert into customers (company_id, code, name) values ($1, 'CUS-WALK-IN', 'Salma Walker') returning id)
     update sales_orders set customer_id = named.id from named, quotes
     where quotes.id = quote_id and quotes.company_id = $1 and quote_number = $2 returning order_number`,
    [company_id, quote],
  );
  const figure = async (label: RegExp) => {
    const shown = await page
      .getByText(label)
      .last()
      .locator('xpath=ancestor::*[contains(., "AED")][1]')
      .innerText();
    return Number(shown.match(/[\d,]+\.\d\d/)?.[0].replaceAll(',', ''));
  };
  await openRoute(page, 'FinanceHub');
  const [cashIn, owed] = [await figure(/^Cash In$/), await figure(/^Receivables$/)];
  await press(page, 'Record Receipt');
  await press(page, 'Receipt');
  await press(page, /^Customer \/ Order/);
  await typeInto(page.getByLabel(/^Search by name/), 'salma walk');
  await press(page, 'Salma Walker');
  await press(page, /^Sales Order/);
  await press(page, sale?.order_number ?? '');
  await sees(page, 'Record Receipt • AED 5,616.87');
  await typeInto(page.getByLabel('Amount', { exact: true }), '2,000');
  const receipt = await record(page, 'AED 2,000.00');

  await sees(page, formatCurrency(cashIn + 2000));
  await sees(page, formatCurrency(owed + 3616.87));
  await press(page, 'Payments');
  await press(page, 'Search payments');
  await typeInto(page.getByPlaceholder(/^Search number/), 'Salma Walker');
  await press(page, new RegExp(`^${receipt}.*Salma Walker.*\\+ AED 2,000.00`));
  await press(page, 'Close');
  await page.goBack();
  await page.goBack();
  return `SJ-${receipt}`;
}

/** Takes the rest with "Collect" on the invoice. */
async function collectRest(page: Page) {
  await page.goBack();
  await openRoute(page, 'Invoices');
  await press(page, /AED 5,616.87/);
  await press(page, 'Collect');
  await sees(page, /^Balance: AED 3,616.87/);
  await record(page, 'AED 3,616.87');
  await page.getByRole('button', { name: 'Collect', exact: true }).waitFor({ state: 'detached' });
}

/** The receptionist hands an unnamed visitor to sara, whose phone tells her. */
async function handOverWalkIn(sara: Page) {
  const reem = await openApp('reem');
  await openRoute(reem, 'FrontOffice');
  await press(reem, 'Assign');
  await press(reem, /Sara.* active/);
  await reem.getByRole('alertdialog').getByRole('button', { name: 'Assign' }).click();
  await sees(sara, 'A walk-in customer is waiting for you in the showroom.');
  await reem.close();
}

test('a walk-in buys at a discount that two managers allow, and the books agree to the cent', async () => {
  const [sara, khalid, layla, nadia] = await Promise.all([
    openApp('sara'),
    openApp('khalid'),
    openApp('layla'),
    openApp('nadia'),
  ]);
  await handOverWalkIn(sara);
  await sara.getByRole('tab', { name: 'Sales' }).click();
  // She has two customers already, and turns to the new one.
  await press(sara, /^Session 1, SS-/);
  await scan(sara, 'product:13', 3);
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

  const journal = await receiveDeposit(nadia, quote);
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

  await collectRest(nadia);
  await sara.goBack();
  await press(sara, 'Convert to Order');
  await press(sara, /^Open Sales Order/);
  await sees(sara, 'Paid');

  // Her feed, under the screens that she has opened since, has the sale already.
  const post = sara.getByLabel(/^SO-\S+ for /).filter({ hasText: 'AED 5,616.87' });
  await post.waitFor({ state: 'attached' });
}, 180_000);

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
