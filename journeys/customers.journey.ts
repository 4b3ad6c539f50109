/*
 * Follows customers from their first entry to invoice, payment and ledger, and tests the form and
 * the list under bad conditions: lost answers, a restart, a change of user, a deleted row and a
 * long list. Most steps go through the page. The cart item and the cash receipt are made by
 * calling the app's own functions from the test, which needs company, time zone and user to be set
 * in this process first. What the page shows is then held against the database.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { createTransaction } from '@/accounting/posting/posting';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { setTenantTimezone } from '@/app/company/tenantClock';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { addVat } from './mainRoad/selling';
import { closeApps, openApp, restartApp, signIn, signOut } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');

afterAll(closeApps);

/**
 * A text label matches as a part and without regard to case. It waits for the tile, so the check
 * also allows for figures that load late.
 */
const tile = (page: Page, label: string) => page.getByLabel(label).waitFor();

/**
 * Books a cash payment as the till would. The query names its columns like the fields of a
 * transaction, so that the row can be spread into it. It takes the first row found, so the
 * customer should have one order; without an order there is no row, and the payment would carry no
 * accounts.
 */
async function receiveCash(customer_id: string, amount: number) {
  const [links] = await sql<object>(
    `select till.id as account_id, till.coa_id, chart.id as contra_coa_id, sales_orders.id as sales_order_id
     from sales_orders join accounts till using (company_id) join chart_of_accounts chart using (company_id)
     where customer_id = $1 and till.account_type = 'cash' and is_default and account_code = '1210'`,
    [customer_id],
  );
  await createTransaction({
    ...links,
    id: newId(),
    company_id,
    customer_id,
    amount,
    transaction_type: 'receipt',
    transaction_subtype: 'customer_payment',
    payment_method: 'cash',
    status: 'completed',
  });
}

test('a new customer gets a session and buys, and her page agrees with the invoice and the ledger', async () => {
  const sara = await openApp('sara');
  await openRoute(sara, 'CustomerSelect');
  await press(sara, /^Create New Customer/);
  await typeInto(sara.getByLabel('Customer Name *'), 'Zahra Quill');
  await typeInto(sara.getByLabel('Phone Number'), '+971 50 777 1234');
  // Types a date in the future, which the form must not take.
  await typeInto(sara.getByLabel('Visit Date:'), '12312031');
  await press(sara, 'Create Customer');
  await told(sara, 'Zahra Quill has been added successfully');
  await told(sara, 'Sales session started for Zahra Quill');
  // The refused date must have left today in its place, counted in the company's time zone. Being
  // entered for the first time, she is no returning customer.
  const [zahra] = await sql(
    `select last_visit_date = internal.company_day(company_id, now()) as came_today, is_revisit from customers c
     join sales_sessions s using (company_id) where s.customer_id = c.id and name = 'Zahra Quill'`,
  );
  expect(zahra).toEqual({ came_today: true, is_revisit: false });

  const [{ sessionId, customerId } = { sessionId: '', customerId: '' }] = await sql<{
    sessionId: string;
    customerId: string;
  }>(
    `select s.id as "sessionId", c.id as "customerId" from sales_sessions s join customers c on c.id = customer_id
     where c.name = 'Zahra Quill' and s.status = 'active'`,
  );
  // The two functions called from this test run here and not in Sara's page, so they don't know
  // who is signed in there. This has to come before both `addToBucketV2` and `receiveCash`.
  setCompanyContext(company_id);
  setTenantTimezone('Asia/Dubai');
  setUserContext(demoId('user:sara'));
  await addToBucketV2({ productId: demoId('product:13'), quantity: 2, sessionId, customerId });
  await sara.getByRole('tab', { name: 'Sales' }).click();
  // The chair was added outside the page, so the sale waits until the tab shows it.
  await sees(sara, 'Fjord Dining Chair');
  await press(sara, /^Complete Sale/);
  await addVat(sara);
  await press(sara, 'Create Quote');
  await press(sara, /^QT-.*Zahra Quill/);
  await press(sara, 'Convert to Order');
  await press(sara, 'Convert');
  await sees(sara, 'Order total');
  await openRoute(sara, 'CustomerDetail', { customerId });
  // Read once before the payment too. If the page kept this figure, the later check for 1,495.00
  // would fail.
  await tile(sara, 'Outstanding: AED 1,995.00, Awaiting payment');
  await sara.goBack();
  await receiveCash(customerId, 500);

  // 2 × 950 with 5 % VAT.
  expect(await sql('select total, balance_due from invoices where customer_id = $1', [customerId])).toEqual([
    { total: 1995, balance_due: 1495 },
  ]);
  await openRoute(sara, 'Customers');
  await press(sara, 'Search');
  await typeInto(sara.getByLabel('Search customers...'), 'quill');
  await press(sara, /^Zahra Quill.*1 orders/);
  // What she has spent is the full invoice of 1,995.00, paid or not. The 500 received lowers what
  // is outstanding.
  await tile(sara, 'Total Spent: AED 1,995.00, 6-mo: AED 1,995.00');
  await tile(sara, 'Outstanding: AED 1,495.00, Awaiting payment');
  await sees(sara, 'AED 500.00');
  await sees(sara, 'Converted');

  const receipt = await sara.getByText(/^RCT-/).innerText();
  const nadia = await openApp('nadia');
  await openRoute(nadia, 'Transactions');
  // The ledger entry carries the receipt's number after "SJ-". `\s` also matches the non-breaking
  // space that can stand between currency and amount.
  await press(nadia, new RegExp(`^SJ-${receipt}.*Trade Receivables.*Zahra Quill.*Credit.*AED\\s500.00`));
  await nadia.close();

  // The form can't read the customer. It must not offer to save then, because empty fields would
  // overwrite what is stored.
  const unread = await cutNetwork(sara, 'before it is sent', (request) => request === 'GET customers');
  await press(sara, 'Edit customer');
  await sees(sara, 'No connection');
  expect(await sara.getByRole('button', { name: 'Update Customer' }).count()).toBe(0);
  await unread.restore();
  await press(sara, 'Retry');
  // Saving works, but the balance can't be read afterwards. The tile has to say so, since a zero
  // would look like a settled account.
  await cutNetwork(sara, 'before it is sent', (request) => request.includes('get_party_balances'));
  await typeInto(sara.getByLabel('Phone Number'), '+971 50 777 4321');
  await press(sara, 'Update Customer');
  await press(sara, 'OK');
  await sees(sara, '+971 50 777 4321');
  await tile(sara, 'Outstanding: —, Balance unavailable');
});

test('a draft survives a restart, blanks nobody who was saved unheard, and is not offered to the next user', async () => {
  const phone = await openApp('sara');
  await openRoute(phone, 'CustomerCreate');
  await typeInto(phone.getByLabel('Customer Name *'), 'Half Typed');
  // The draft is written a little after the typing. Going on earlier could leave nothing to resume
  // after the restart.
  await phone.waitForFunction(() => localStorage.getItem('@customer_create_draft')?.includes('Half Typed'));
  // The server stores the customer, but the phone doesn't hear of it and keeps the draft. From
  // here on, the row and the draft exist side by side.
  const gap = await cutNetwork(phone, 'before its answer arrives', () => true);
  await press(phone, 'Create Customer');
  await told(phone, 'No Answer');
  gap.restore();
  // Somebody adds an address to the stored row in the meantime. The draft on the phone knows
  // nothing of it.
  await sql("update customers set address = 'Villa 3', updated_at = now() where name = 'Half Typed'");
  await restartApp(phone);
  await signOut(phone);

  // Same phone, same storage, another user: Sara's draft must stay out of his sight, but must not
  // be deleted either, as she resumes it below.
  await signIn(phone, 'omar');
  await openRoute(phone, 'CustomerCreate');
  // The question "Resume Draft?" would cover the field, and this click would fail.
  await phone.getByLabel('Phone Number').click();
  expect(await phone.getByText('Resume Draft?').count()).toBe(0);
  await signOut(phone);

  await signIn(phone, 'sara');
  await openRoute(phone, 'CustomerCreate');
  // The return key must not press "Discard".
  await phone.getByRole('alertdialog').waitFor();
  await phone.keyboard.press('Enter');
  await phone.getByRole('alertdialog').waitFor({ state: 'detached' });
  expect(await phone.getByLabel('Customer Name *').inputValue()).toBe('Half Typed');
  await press(phone, 'Create Customer');
  await told(phone, 'Half Typed has been added successfully');
  // One row shows that the second attempt met the customer who was stored before. The address
  // shows that the form's empty field did not blank what was added since.
  expect(await sql("select address from customers where name = 'Half Typed'")).toEqual([
    { address: 'Villa 3' },
  ]);
});

test('a customer who was deleted, and is still listed, can be corrected, and a known number is pointed out', async () => {
  // One row for each half of the test: a deleted customer who can still be found, and a number
  // that is already taken.
  await sql(
    "insert into customers (company_id, name, phone, is_deleted) values ($1, 'Aaron Gone', '+971 52 888 9900', true), ($1, 'Known Already', '+971 52 888 9911', false)",
    [company_id],
  );
  const layla = await openApp('layla');
  await openRoute(layla, 'Customers');
  await press(layla, 'Search');
  await typeInto(layla.getByLabel('Search customers...'), 'Aaron Gone');
  await press(layla, /^Aaron Gone/);
  await press(layla, 'Edit customer');
  await typeInto(layla.getByLabel('Phone Number'), '+971 52 888 9901');
  await press(layla, 'Update Customer');
  await told(layla, 'Aaron Gone has been updated successfully');
  expect(await sql("select phone from customers where name = 'Aaron Gone'")).toEqual([
    { phone: '+971 52 888 9901' },
  ]);

  await openRoute(layla, 'CustomerCreate');
  // Typed in its local form, while the row holds +971 52 888 9911. The two must be recognised as
  // the same number.
  await typeInto(layla.getByLabel('Phone Number'), '0528889911');
  await sees(layla, 'Known Already');
  await press(layla, 'Use existing');
});

test('a segment whose only customer lies many pages on is found', async () => {
  // Clears the segment first, so that the new row is its only member. Its name puts it at the end
  // of an alphabetical list, far from the first page.
  await sql('update customers set is_blacklisted = false where is_blacklisted');
  await sql("insert into customers (company_id, name, is_blacklisted) values ($1, 'Zz Barred', true)", [
    company_id,
  ]);
  const layla = await openApp('layla');
  await openRoute(layla, 'Customers');
  await sees(layla, /\d+ orders/);
  await press(layla, 'Filter by segment');
  // The segment reads 0 although the row exists. The zero must not keep the list from searching
  // further.
  await press(layla, 'Blacklisted, 0');
  await sees(layla, 'Zz Barred');
});
