import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { holdCode, takeCodeAway } from '../support/camera';
import { button, enter, openTab, openTool, openWork, press, sees, told } from '../support/taps';
import { typeInto } from '../support/typing';
import { BED, CHAIR, CUSTOMER, GATE_CODE } from './sale';

/** The receptionist takes down a visitor's name and hands her to sara, whose phone tells her. */
export async function welcome(reem: Page, sara: Page) {
  await openTool(reem, 'Front Office');
  await press(reem, 'Assign', 'Add customer');
  await enter(reem, 'Customer Name *', CUSTOMER);
  await enter(reem, 'Phone Number', '+971 50 777 1234');
  await press(reem, 'Create Customer', 'OK', /Sara.* active/);
  await reem.getByRole('alertdialog').getByRole('button', { name: 'Assign' }).click();
  await sees(sara, `${CUSTOMER} is waiting for you in the showroom.`);
}

/** Sara holds the chair's barcode before the camera, once for each unit, and goes back to where she was. */
async function scan(sara: Page, quantity: number) {
  const [label] = await sql<{ barcode: string }>('select barcode from products where id = $1', [
    demoId('product:13'),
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

/** Three chairs off the floor, and three beds to be made. */
export async function fillCart(sara: Page) {
  await openTab(sara, 'Sales');
  // She has two customers already, and turns to the new one.
  await press(sara, new RegExp(`^${CUSTOMER}, SS-`));
  await press(sara, 'Add custom product', /^Beds - Fabric/);
  await enter(sara, 'Cost Price (Optional)', '5,200.20');
  await enter(sara, 'Selling Price *', '8,899.80');
  await press(sara, 'Add to Cart • AED 8,899.80', 'Go to Cart');
  for (const total of ['17,799.60', '26,699.40']) {
    await press(sara, /^More quantity/);
    await sees(sara, `AED ${total}`);
  }
  await scan(sara, 3);
}

/** The company's tax rate comes a moment after the page. */
export async function addVat(page: Page) {
  await press(page, 'Auto');
  await sees(page, 'Tax (5% VAT)');
}

/** Gives more off than sara may, and turns the cart into a quote. Answers its number. */
export async function quoteWithDiscount(sara: Page, product: string, amount: string) {
  await typeInto(sara.getByLabel(`Discount on ${product}`), amount);
  await press(sara, /^Complete Sale/);
  await press(sara, 'Continue');
  await enter(sara, 'Delivery instructions / notes (optional)', GATE_CODE);
  await addVat(sara);
  await press(sara, 'Create Quote');
  const told = await sara.getByText('Approvers have been notified.').innerText();
  await press(sara, 'OK');
  return told.split(' ')[1] ?? '';
}

/** It shows for a few seconds, so whoever is to see it looks out for it from before it comes. */
export const discountNotice = (manager: Page) => button(manager, /^Discount Approval.* QT-\S+: /);

export async function approveFromQueue(manager: Page, quote: string) {
  await openWork(manager, `Quote ${quote}`);
  await press(manager, 'Approve');
  await manager.getByRole('alertdialog').getByRole('button', { name: 'Approve' }).click();
  await sees(manager, 'Removed from your Mission');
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

export async function sendQuote(sara: Page, quote: string) {
  // 3 × 8,899.80 and 3 × 950 less 400.55, each with 5 % VAT.
  expect(await share(sara)).toEqual([
    `📝 *Quote ${quote}*`,
    `Dear ${CUSTOMER},`,
    "Here's your quotation:",
    `1. ${BED} x3 - AED\u00A028,034.37`,
    `2. ${CHAIR} x3 - AED\u00A02,571.92`,
    '------------------------',
    'Subtotal: AED\u00A029,549.40',
    'Discount: -AED\u00A0400.55',
    'Tax (5%): AED\u00A01,457.44',
    '*Grand Total: AED\u00A030,606.29*',
    '------------------------',
    expect.stringMatching(/^Valid until: \d\d \w{3} \d{4}$/),
    'Thank you for your business!',
  ]);
}

export async function convert(page: Page) {
  await press(page, 'Convert to Order', 'Convert');
  await sees(page, 'Order total');
}

/** Takes 2,000 from the list of payments. Answers the receipt's number. */
export async function takeDeposit(cashier: Page, order: string) {
  await openTool(cashier, 'Payments');
  await press(cashier, 'Record a receipt or payment', 'Receipt', /^Customer \/ Order/);
  await typeInto(cashier.getByLabel(/^Search by name/), 'salma walk');
  await press(cashier, new RegExp(`^${CUSTOMER}`), /^Sales Order/, order);
  await sees(cashier, 'Record Receipt • AED 30,606.29');
  await enter(cashier, 'Amount', '2,000');
  await press(cashier, 'Record Receipt • AED 2,000.00');
  const receipt = (await told(cashier, 'Success', 'Done')).match(/RCT-\d+/)?.[0] ?? '';
  await button(cashier, new RegExp(`^${receipt}.*${CUSTOMER}.*\\+ AED\\s2,000.00`)).waitFor();
  return receipt;
}

/** Takes another 10,000 with "Collect" on the invoice. */
export async function collectInstalment(cashier: Page, quote: string) {
  await openTool(cashier, 'Invoices');
  await press(cashier, /AED\s30,606.29/);
  await sees(cashier, `Quote (${quote})`);
  await press(cashier, 'Collect');
  await sees(cashier, /^Balance: AED\s28,606.29/);
  await enter(cashier, 'Amount', '10,000');
  await press(cashier, 'Record Receipt • AED 10,000.00');
  await told(cashier, 'Success', 'Done');
  await sees(cashier, 'AED 18,606.29');
}
