/*
 * Plays money work through the app as its users do it: receipts, payments, expenses, a driver's
 * settlement and the reads behind those screens. A test changes rows with SQL where it needs a
 * special state, opens the app for one user, goes to a screen by route and works it by its visible
 * labels. The outcome is then checked on the screen, in the database or in both. Where a network
 * cut is used, it has to stand before the press that sends the request and be restored before the
 * user tries again.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Route } from 'playwright-core';
import { newId } from '@/app/backend/ids';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, buttons, enter, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

test("a cashier whose answer is lost is told so, and the walk-in's invoice is paid once", async () => {
  const id = newId();
  // The row names no customer, which makes it a walk-in's invoice. Its total of 900 is exactly the
  // 600 and the 300 entered below, so the invoice ends as paid only if both receipts are booked.
  await insert('invoices', [
    { id, company_id: demoId('company:oasis'), invoice_number: 'INV-REPAIR', total: 900 },
  ]);
  const yusuf = await openApp('yusuf');
  await openRoute(yusuf, 'InvoiceDetail', { invoiceId: id });
  await press(yusuf, 'Collect');
  await press(yusuf, 'Money In');
  await press(yusuf, 'Receipt');
  await enter(yusuf, 'Amount', '600');

  // Only the answer is dropped: the write itself reaches the server, so the 600 is booked while
  // the screen cannot know it. Cutting before the request was sent would test the harmless case
  // instead.
  const gap = await cutNetwork(
    yusuf,
    'before its answer arrives',
    (request) => request === 'POST rpc/commit_writes',
  );
  await press(yusuf, 'Record Receipt • AED 600.00');
  expect(await told(yusuf, 'No Answer')).toContain('nothing can be recorded twice');
  gap.restore();

  // The next entry has another amount on purpose. The app must first report what became of the
  // 600, and books the 300 only after the cashier confirms with Record in that dialog.
  await enter(yusuf, 'Amount', '300');
  await press(yusuf, 'Record Receipt • AED 300.00');
  expect(await told(yusuf, 'Already Recorded', 'Record')).toContain(
    'The receipt of AED\u00A0600.00 (Customer Receipt, Cash, INV-REPAIR) was recorded',
  );
  await told(yusuf, 'Success', 'Done');
  // Sorting by amount inside the aggregate makes the result independent of the order of booking.
  // Had the 600 been booked twice, the list would be [300, 600, 600].
  expect(
    await sql(
      `select paid_amount, status, (select array_agg(amount::int order by amount) from transactions where invoice_id = $1) as receipts
       from invoices where id = $1`,
      [id],
    ),
  ).toEqual([{ paid_amount: 900, status: 'paid', receipts: [300, 600] }]);
});

test('of an order with several invoices one is paid to its issuer, and the next entry is for the usual unit', async () => {
  // Finds the newest open invoice that was issued by a unit other than the default one and whose
  // order has several open invoices. The subquery counts the invoice itself too, so "1 <" asks for
  // at least one sibling with a balance.
  const [owed] = await sql<{ id: string; invoice_number: string; customer_name: string; unit: string }>(
    `select invoice.id, invoice_number, customer_name, entity.code as unit
     from invoices invoice join operating_companies entity on entity.id = operating_company_id
     where balance_due > 0 and not is_default and invoice.status in ('unpaid', 'partial') and 1 < (
       select count(*) from invoices other where other.parent_sales_order_id = invoice.parent_sales_order_id and other.balance_due > 0)
     order by invoice_date desc limit 1`,
  );
  const { id = '', invoice_number = '', customer_name = '', unit = '' } = owed ?? {};
  const dev = await openApp('dev@meridian.example');
  await openRoute(dev, 'RecordPayment');
  await press(dev, 'Receipt', /^Customer \/ Order/);
  await typeInto(dev.getByLabel(/^Search by name/), customer_name);
  await press(dev, customer_name, /^Sales Order/, invoice_number);
  await enter(dev, 'Amount', '5000');
  // The invoice is picked once more after the amount was typed. The button must still read
  // 5,000.00, so choosing an invoice may not replace an amount that the user has entered.
  await press(dev, /^Sales Order/, invoice_number, 'Record Receipt • ₹ 5,000.00');
  await told(dev, 'Success', 'Record Another');
  // The form is used again through Record Another. A bank fee belongs to no invoice, so neither
  // the invoice nor its unit may be carried over from the receipt before it.
  await press(dev, 'Money Out', 'Bank Fee');
  await enter(dev, 'Amount', '70');
  await press(dev, 'Record Payment • ₹ 70.00');
  await told(dev, 'Success', 'Done');
  // Newest first, so the fee of 70 precedes the receipt of 5000. The code of the default unit is
  // replaced by the word 'default', which spares the test from knowing that code.
  expect(
    await sql(
      `select amount::int, invoice_id, case when is_default then 'default' else code end as unit
       from transactions join operating_companies on operating_companies.id = operating_company_id
       order by transactions.created_at desc limit 2`,
    ),
  ).toEqual([
    { amount: 70, invoice_id: null, unit: 'default' },
    { amount: 5000, invoice_id: id, unit },
  ]);
});

test('a double tap books one expense, as previewed, for the chosen business unit', async () => {
  const dev = await openApp('dev@meridian.example');
  await openRoute(dev, 'Expenses');
  await press(dev, 'Record an expense');
  await press(dev, 'Expense');
  await press(dev, 'MWK');
  // Before a category is chosen the preview has no debit account to show. Travel then fills it
  // with 5230.
  await sees(dev, '???? - [From Expense Category]');
  await press(dev, /^Expense Category/);
  await press(dev, 'Travel');
  await press(dev, 'Cheque');
  // Three decimals are typed to test the rounding: 1,250.505 becomes 1,250.51, and both preview
  // lines and the button must agree on it.
  await enter(dev, 'Amount', '1,250.505');
  await dev.getByLabel('DEBIT 5230 - Travel Expenses, ₹ 1,250.51').waitFor();
  await dev.getByLabel('CREDIT 1110 - Main Bank Account, ₹ 1,250.51').waitFor();
  // Both clicks run in one script inside the page, so no answer from the server can come between
  // them. Two separate Playwright clicks would each wait for the button to be ready and might miss
  // the double tap.
  await button(dev, 'Record Payment • ₹ 1,250.51').evaluate((record: HTMLElement) => {
    record.click();
    record.click();
  });
  await told(dev, 'Success', 'Done');
  await press(dev, 'Filter: Filter');
  await press(dev, /Travel.*₹\s1,250.51 · 1/);
  await sees(dev, /^1 of \d+ expenses$/);
  // The list must hold exactly one row, so a second booking would fail here. The account is the
  // 1110 that the preview showed on the credit side.
  expect(
    await sql("select operating_company_id, coa_id from transactions where description = 'Travel'"),
  ).toEqual([{ operating_company_id: demoId('meridian:entity:MWK'), coa_id: demoId('meridian:coa:1110') }]);
});

test("a read that fails never leaves another period's money or another customer's orders, and keeps nobody from recording", async () => {
  const nadia = await openApp('nadia');
  await openRoute(nadia, 'FinanceHub');
  await sees(nadia, 'Net Cash Flow');
  let gap = await cutNetwork(nadia, 'before it is sent', (request) =>
    request.endsWith('finance_screen_stats'),
  );
  await press(nadia, 'Filter: Last 30 days');
  await press(nadia, 'All time');
  await sees(nadia, 'No connection');
  // A count does not wait, so it is taken only after the failure message has appeared. The old
  // period's figures must be gone by then, not merely be joined by the message.
  expect(await nadia.getByText('Net Cash Flow').count()).toBe(0);
  gap.restore();
  await press(nadia, 'Retry');

  // Two different customers with unpaid orders are needed, the second to take the place of the
  // first. Grouping by name keeps a customer with several such orders from filling both places.
  const [owing, other] = await sql<{ name: string }>(
    `select name from customers join sales_orders on customer_id = customers.id
     where customers.company_id = $1 and payment_status = 'unpaid' and sales_orders.status <> 'cancelled' group by name order by name`,
    [demoId('company:oasis')],
  );
  const chooseCustomer = async (name = '') => {
    await press(nadia, /^Customer \/ Order/);
    await typeInto(nadia.getByLabel(/^Search by name/), name);
    await press(nadia, name);
  };
  // Both the list and its totals fail to load, yet the button for a new entry must work while the
  // network is still cut.
  gap = await cutNetwork(nadia, 'before it is sent', (request) => /transactions|stats/.test(request));
  await openRoute(nadia, 'Payments');
  await sees(nadia, 'No connection');
  await press(nadia, 'Record a receipt or payment');
  gap.restore();
  await press(nadia, 'Receipt');
  await chooseCustomer(owing?.name);
  await sees(nadia, 'Tap to select order');
  // Only the read of orders fails this time, so the second customer can still be searched and
  // chosen. The first customer's order totals must not stay on the screen under the new name.
  gap = await cutNetwork(nadia, 'before it is sent', (request) => request === 'GET sales_orders');
  await chooseCustomer(other?.name);
  await press(nadia, /^Sales Order.*Could not load/);
  expect(await nadia.getByText(/^Total: /).count()).toBe(0);
  gap.restore();
  await press(nadia, 'Retry');
  await sees(nadia, /^Total: /);
});

test("the company's default account is put in place, unless the user has chosen before it arrives", async () => {
  await sql('update accounts set is_default = false where id = $1', [demoId('account:till')]);
  const mona = await openApp('mona');
  await openRoute(mona, 'RecordPayment');
  await press(mona, 'Capital');
  await mona.getByLabel(/^DEBIT 1110/).waitFor();

  // The handler keeps each matching request without answering it, so the read of accounts stays
  // open until the test lets it go on. That leaves time for the user to choose first.
  const held: Route[] = [];
  await mona.route('**/rest/v1/accounts?*', (route) => void held.push(route));
  await press(mona, 'Money Out');
  await press(mona, 'Petty');
  await press(mona, 'Cash');
  await mona.getByLabel(/^CREDIT 1020/).waitFor();
  expect(held).toHaveLength(1);
  // The wait is set up before the request is released, otherwise its end could pass unnoticed. It
  // compares with the held request, so another one that finishes meanwhile does not count.
  await Promise.all([
    mona.waitForEvent('requestfinished', (request) => request === held[0]?.request()),
    held[0]?.continue(),
  ]);
  // Choosing a category makes the preview change once more after the accounts have arrived. Only
  // then is the credit side read, which must still be the 1020 that the user chose.
  await press(mona, /^Expense Category/);
  await press(mona, 'Fuel');
  await mona.getByLabel(/^DEBIT 5220/).waitFor();
  expect(await mona.getByLabel(/^CREDIT/).getAttribute('aria-label')).toContain('1020');
});

test('a cashier whose entry no posting rule covers reads where to set one', async () => {
  // There is no filter by company, so the rules for this event are switched off for all of them.
  await sql("update account_mappings set is_active = false where event_type = 'other_receipt'");
  const mona = await openApp('mona');
  await openRoute(mona, 'RecordPayment');
  await press(mona, 'Other');
  await enter(mona, 'Amount', '5');
  await press(mona, 'Record Receipt • AED 5.00');
  expect(await told(mona, 'Posting Rule Not Configured')).toContain(
    'Please configure posting rules for "Other Receipt"',
  );
});

test("a driver whose cash a colleague has taken meanwhile leaves the cashier's list", async () => {
  const yusuf = await openApp('yusuf');
  await openRoute(yusuf, 'CashierSettlement');
  await press(yusuf, /^Imran Malik/);
  await enter(yusuf, 'Settlement Reference *', 'CASH-7');
  // The change comes after the driver was opened and the reference typed, so the cashier settles
  // from a screen that is out of date. The app must refuse and then drop the driver from the list.
  await sql('update delivery_notes set cod_settled = true where driver_id = $1', [demoId('user:imran')]);
  await press(yusuf, /^Settle AED/, 'Confirm');
  await told(yusuf, 'already settled');
  await press(yusuf, 'Close');
  await sees(yusuf, 'Pending (1)');
  expect(await buttons(yusuf, /^Imran Malik/).count()).toBe(0);
});
