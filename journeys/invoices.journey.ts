/*
 * Three browser tests cover the invoice list, collecting a payment and the ledger. `beforeAll`
 * adds one customer and four invoices to the demo company. The first test finds these rows by
 * name, while the second expects the same search to find nothing for another employee. The third
 * test reads the ledger and uses none of these rows. Each test opens its own employee's app, and
 * `afterAll` closes the apps once at the end.
 */
import { demoId } from '@backend/demo/ids';
import { insert } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { shiftIsoDate } from '@/app/company/tenantClock';
import { closeApps, openApp } from './support/app';
import { openRoute } from './support/routes';
import { press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');
const customer_id = demoId('customer:rashid');

afterAll(closeApps);

/**
 * Today is the UTC date, and negative days go back. Due dates lie well inside their age group (45
 * days in 30-60), so a tenant date that differs by one day changes nothing.
 */
const daysFromNow = (days: number) => shiftIsoDate(new Date().toISOString().slice(0, 10), days);

beforeAll(async () => {
  const customer_name = 'Rashid Quintero';
  // `due` counts days from today, and the invoice date is 30 days before it: -45 gives an invoice
  // of 75 days ago. `fields` is spread last, so it can override any default.
  const invoice = (invoice_number: string, due: number, fields: object) => ({
    company_id,
    customer_id,
    customer_name,
    invoice_number,
    invoice_date: daysFromNow(due - 30),
    due_date: daysFromNow(due),
    subtotal: 1000,
    total: 1000,
    created_by: demoId('user:omar'),
    ...fields,
  });
  // The phone has a leading 00, spaces and a dash. The reminder test expects the chat link to
  // carry just 971505550101.
  await insert('customers', [
    { id: customer_id, company_id, name: customer_name, phone: '00971 50 555-0101', status: 'active' },
  ]);
  await insert('invoices', [
    invoice('J-LATE', -45, { status: 'partial', paid_amount: 250 }),
    invoice('J-VERY-LATE', -120, { status: 'unpaid' }),
    invoice('J-OPEN', 10, { status: 'unpaid' }),
    invoice('J-PAID', -40, { status: 'paid', paid_amount: 1000 }),
  ]);
});

/**
 * The option is looked up inside the dialog, so a button of the same name on the screen behind it
 * is not pressed.
 */
async function choose(page: Page, option: string) {
  await press(page, /^Filter:/);
  await page.getByRole('dialog').getByRole('button', { name: option }).click();
}

const cardsOf = (page: Page) => page.getByRole('button', { name: /Balance Due/ });

test('an accountant finds what is late, reminds the customer and goes on to collect', async () => {
  const nadia = await openApp('nadia');
  await openRoute(nadia, 'Invoices');
  await cardsOf(nadia).first().waitFor();
  await press(nadia, 'Search invoices');
  await typeInto(nadia.getByLabel('Search invoices...'), 'quintero');
  // `detached` is also met when no card is left at all, so the next line waits for a card.
  // `allInnerTexts` itself does not wait.
  await cardsOf(nadia).filter({ hasNotText: 'Quintero' }).first().waitFor({ state: 'detached' });
  await cardsOf(nadia).first().waitFor();
  const found = (await cardsOf(nadia).allInnerTexts()).map((text) => text.split('\n')[0]);
  // The expected order runs from the latest due date to the earliest: +10, -40, -45, -120 days.
  expect(found).toEqual(['J-OPEN', 'J-PAID', 'J-LATE', 'J-VERY-LATE']);

  // The route is set on the context, not on the page, so that it also covers the popup.
  await nadia.context().route('https://wa.me/**', (route) => route.fulfill({ body: '' }));
  const remind = () => nadia.getByRole('button', { name: 'Send reminder' }).first().click();
  // A blocked window is told, and the next press may open one.
  await nadia.evaluate(() => {
    const { open } = window;
    window.open = () => {
      window.open = open;
      return null;
    };
  });
  await remind();
  await told(nadia, 'Could not open https://wa.me/');
  // The wait for the popup begins before the press, or a popup that opens at once would be missed.
  const opening = nadia.waitForEvent('popup');
  await remind();
  const chat = await opening;
  expect(await chat.evaluate(() => window.opener)).toBeNull();
  const { pathname, searchParams } = new URL(chat.url());
  expect(pathname).toBe('/971505550101');
  expect(searchParams.get('text')).toContain('Invoice J-OPEN. Amount due: AED\u00A01,000.00. Due date: ');

  await press(nadia, 'Close search');
  await choose(nadia, 'Overdue');
  await choose(nadia, '30-60 Days');
  const late = nadia.getByRole('button', { name: /J-LATE/ });
  await late.waitFor();
  // This loop would pass on an empty list; the wait for J-LATE above rules that out. J-LATE is 45
  // days late, J-VERY-LATE 120.
  for (const card of await cardsOf(nadia).allInnerTexts()) {
    expect(card).toMatch(/\n30-60 Days\n[\s\S]+\nOverdue\n/);
  }

  await late.click();
  await nadia.getByText('No sales order linked to this invoice').waitFor();
  // 1,000 less the 250 already paid leaves 750. `isVisible` does not wait, so the text above must
  // be there first.
  expect(await nadia.getByText('AED 750.00').last().isVisible()).toBe(true);
  await press(nadia, 'Collect');
  await nadia.waitForURL('**/RecordPayment');
});

test("a salesperson sees the own invoices only, and no colleague's salary where they are paid", async () => {
  const sara = await openApp('sara');
  await openRoute(sara, 'Invoices');
  await sara
    .getByRole('button', { name: /Balance Due/ })
    .first()
    .waitFor();
  await press(sara, 'Search invoices');
  await typeInto(sara.getByLabel('Search invoices...'), 'quintero');
  // The Quintero invoices were created by Omar, so Sara's search must come back empty.
  await sara.getByText('Try a different search term').waitFor();
  await press(sara, 'Close search');
  await sara.getByRole('button', { name: 'Collect payment' }).first().click();
  await press(sara, 'Money Out');
  await sees(sara, 'Expense');
  // `count` does not wait. Seeing 'Expense' first keeps a screen that is still loading from
  // passing as one without salaries.
  expect(await sara.getByText('Salary').count()).toBe(0);
});

test('the ledger is narrowed to one side, and a line leads to its balanced journal', async () => {
  const nadia = await openApp('nadia');
  await openRoute(nadia, 'Transactions');
  await choose(nadia, 'All Time');
  await choose(nadia, 'Credits only');
  await nadia.getByText(/^50\+ of \d+ entries$/).waitFor();
  const lines = nadia.getByRole('button', { name: /^SJ-/ });
  for (const line of await lines.allInnerTexts()) expect(line).toMatch(/\nCredit\n/);

  await lines.first().click();
  const journal = nadia.getByRole('dialog');
  await journal.getByText('Balanced').waitFor();
  // The pattern counts debit and credit lines together; a balanced journal has at least one of
  // each.
  expect(await journal.getByText(/^(Dr|Cr) AED/).count()).toBeGreaterThan(1);
});
