/*
 * Plays the work of sales staff on the CRM tab and the broadcast page: a lead on its way to a
 * customer with a quote, the limits of roles, the figures with the records behind them, and
 * messages to many recipients. Rows that a test depends on are put straight into the database, the
 * work is done on the screen, and the outcome is read from either side. Network cuts are placed at
 * chosen requests, to show that work repeated after a lost answer is stored once. The tests share
 * one database, so figures are compared with what was there before or with a fresh query, not with
 * fixed totals.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { compactMoney, roundToCents } from '@/ui/amounts/money';
import { closeApps, openApp, restartApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { enter, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

const COMPANY = demoId('company:oasis');

afterAll(closeApps);

/**
 * Returns once "Total Customers" is on the screen, so that callers can read figures straight away.
 */
async function openCrm(employee: string) {
  const page = await openApp(employee);
  await page.getByRole('tab', { name: 'CRM' }).click();
  await sees(page, 'Total Customers');
  return page;
}

/**
 * Reads a count from the label of its tile and drops whatever is not a digit, so "Total Customers:
 * 1,204" gives 1204. It suits whole numbers: a decimal point would be dropped as well, and 7.5
 * would become 75.
 */
async function figure(page: Page, label: string) {
  return Number((await page.getByLabel(`${label}: `).first().getAttribute('aria-label'))?.replace(/\D/g, ''));
}

test('a lead is captured, called, visited, followed up and converted, gets a quote, and the figures follow', async () => {
  const sara = await openCrm('sara');
  const moving = ['Total Inquiries', 'Total Customers', 'Total Quotes'];
  // Taken before the lead exists, because the end of the test expects each of these to have grown
  // by exactly one.
  const before = await Promise.all(moving.map((label) => figure(sara, label)));
  await press(sara, /^Create —/);
  await press(sara, /^Add Lead\./);
  // A sheet keeps the cursor until it has slid away.
  await sara.getByText('Capture an inquiry and where it came from').waitFor({ state: 'detached' });
  // Saved empty on purpose: the form must refuse and stay open for the entries that follow.
  await press(sara, 'Save Lead');
  await sees(sara, 'A lead needs a name.');
  await enter(sara, 'Name', 'Zahra Quill');
  await enter(sara, 'Phone', '+971 50 777 1234');
  await press(sara, 'Save Lead');
  await press(sara, 'Done');

  await press(sara, /Zahra Quill/);
  await press(sara, 'Log activity');
  await enter(sara, 'Subject', 'First call');
  await press(sara, 'Interested');
  // Half minutes are accepted, and the list shows 7.5 as 8m.
  await enter(sara, 'Duration (minutes)', '7.5');
  await press(sara, 'Log Activity');
  await press(sara, 'Done');
  await sees(sara, 'Call · Interested · 8m');
  await press(sara, 'Qualified');

  await press(sara, 'Schedule Visit');
  await enter(sara, 'Purpose', 'Measure the hall');
  await press(sara, /^Assign to/);
  // Going back must close the picker and leave the form beneath it open, with the purpose still
  // filled in. The wait keeps the next keys from going to the picker.
  await sara.goBack();
  await sara.getByPlaceholder('Search…').waitFor({ state: 'detached' });
  // Typed key by key, as a date field takes it. Whether day or month comes first, the date lies in
  // 2020, and a visit can't be planned in the past.
  await sara.getByLabel('Date', { exact: true }).pressSequentially('01022020');
  await sees(sara, "That day can't be chosen here.");
  // The write reaches the server and its answer is lost, so the form can't know that the visit is
  // stored. The second press must not create another one, which the count at the end would reveal.
  const gap = await cutNetwork(sara, 'before its answer arrives', (request) =>
    request.endsWith('commit_writes'),
  );
  await press(sara, 'Schedule Visit');
  await told(sara, 'No Answer');
  gap.restore();
  await press(sara, 'Schedule Visit');
  await told(sara, /with Zahra Quill/, 'Done');
  await press(sara, 'View all');
  await press(sara, 'Complete Site visit – Zahra Quill');
  await enter(sara, 'Outcome note (optional)', 'Wants the oak table');
  await press(sara, 'Mark Completed');
  await press(sara, 'Completed');
  await sees(sara, '“Wants the oak table”');
  await press(sara, 'Back — Follow-ups');

  await press(sara, 'Convert to Customer');
  await press(sara, 'Convert');
  await press(sara, 'Stay here');
  await sees(sara, 'The pipeline is closed.');
  await press(sara, 'New Quote');
  await press(sara, /^Select customer/);
  await enter(sara, 'Search customers…', 'Zahra Q');
  await press(sara, /^Zahra Quill.*777 1234/);
  // The picker has to be gone before the next press, which is meant for the form beneath it.
  await sara.getByLabel('Search customers…').waitFor({ state: 'detached' });
  await press(sara, 'Add Item');
  await enter(sara, 'Item name', 'Oak table');
  await typeInto(sara.getByRole('textbox', { name: /price/i }).first(), '1500');
  await press(sara, 'Create Quote');
  await sara.waitForURL('**/LeadDetail');
  // The joins multiply, so 1 means one quote, one visit, one follow-up and one activity for one
  // customer. A visit stored twice would give 2, and a record that was not carried over to the
  // customer would give 0.
  expect(
    await sql(`select count(*) from customers c join quotes q on q.customer_id = c.id join crm_visits v on v.customer_id = c.id
      join crm_followups f on f.customer_id = c.id join crm_activities a on a.customer_id = c.id where c.name = 'Zahra Quill'`),
  ).toEqual([{ count: 1 }]);

  await press(sara, 'Back — Zahra Quill');
  // The label must match exactly, since "Total Quotes: 1" would also be found in "Total Quotes:
  // 12".
  for (const [index, label] of moving.entries())
    await sara.getByLabel(`${label}: ${(before[index] ?? 0) + 1}`, { exact: true }).waitFor();
});

test("a salesperson sees a colleague's inquiry on the tab, and not its page", async () => {
  await sql(
    `insert into crm_leads (company_id, name, phone, created_by) values ($1, 'Idris Vale', '0507770000', $2)`,
    [COMPANY, demoId('user:sara')],
  );
  const omar = await openCrm('omar');
  await press(omar, /Idris Vale/);
  await sees(omar, "You don't have access to this lead");
  // Checked after the refusal is on the screen. The phone number must not have come along with it.
  expect(await omar.getByText('0507770000').count()).toBe(0);
});

test('a cashier sees every figure, and a link only where the role may go', async () => {
  const cashier = await openCrm('yusuf');
  await sees(cashier, 'Online Sentiment');
  const links = (name: string) => cashier.getByRole('button', { name }).count();
  // `count` doesn't wait, which is why the figure is awaited first. Both figures are there, but
  // only the one that leads somewhere for this role is a button.
  expect([await links('Online Sentiment'), await links('Visit to Purchase')]).toEqual([1, 0]);
});

test("the summary plays, and a figure's records add up to it", async () => {
  const layla = await openCrm('layla');
  await press(layla, /^Change period/);
  await press(layla, 'Last 30 Days');
  await press(layla, /^Summary\. /);
  // By itself; then, while nothing else moves it, by a tap, by a swipe, and by the button.
  await sees(layla, '2 / 8');
  // With reduced motion the summary stops moving on by itself. Otherwise it could turn a page
  // between a gesture and its check, and the numbers would not prove the gesture.
  await layla.emulateMedia({ reducedMotion: 'reduce' });
  await layla.touchscreen.tap(340, 200);
  await sees(layla, '3 / 8');
  // A drag of 80 pixels to the left, in small steps so that the page sees a movement and not a
  // jump.
  await layla.mouse.move(370, 260);
  await layla.mouse.down();
  await layla.mouse.move(290, 260, { steps: 8 });
  await layla.mouse.up();
  await sees(layla, '4 / 8');
  // Two presses lead from page 4 to page 6, where the revenue is shown.
  await press(layla, 'Next');
  await press(layla, 'Next');

  // The days 0 to 29 make thirty, today included, and a future date gives a negative number and
  // drops out. The day is taken in Dubai: at 21:00 UTC it is already tomorrow there.
  const invoices = await sql<{ total: number }>(
    `select total from invoices where company_id = $1 and internal.invoice_sells(status, invoice_type)
       and (now() at time zone 'Asia/Dubai')::date - invoice_date between 0 and 29`,
    [COMPANY],
  );
  const revenue = invoices.reduce((sum, { total }) => sum + total, 0);
  await sees(layla, 'Previous 30 days');
  await sees(layla, compactMoney(revenue));
  await press(layla, /^Verify this number/);
  // Allows a comma between characters, so 12345.5 is found in "12,345.5" and, as the pattern has
  // no end mark, in "12,345.50" too.
  await sees(layla, new RegExp([...String(roundToCents(revenue))].join(',?')));
  await press(layla, 'Close');
  await press(layla, `See the ${invoices.length} records behind this number`);
  await layla
    .getByRole('button', { name: /Expand\.$/ })
    .first()
    .click();
  await press(layla, /^Open the full record for/);
  await layla.waitForURL('**/InvoiceDetail');
  await layla.goBack();
  await sees(layla, 'Total Customers');
});

test('a broadcast goes to the number that was just corrected', async () => {
  const [{ customerId } = { customerId: '' }] = await sql<{ customerId: string }>(
    `insert into customers (company_id, name, phone) values ($1, 'Maha Newest', '+971 50 777 5501') returning id as "customerId"`,
    [COMPANY],
  );
  const khalid = await openApp('khalid');
  await openRoute(khalid, 'Broadcast');
  // The list shows the number as digits alone, without the plus sign and the spaces it was entered
  // with.
  await sees(khalid, 'Maha Newest · 971507775501');
  await openRoute(khalid, 'CustomerCreate', { customerId });
  await enter(khalid, 'Phone Number', '+971 50 777 5502');
  await press(khalid, 'Update Customer');
  await told(khalid, 'Maha Newest has been updated successfully');
  // The broadcast page was opened before the correction and is not opened again here, so it has to
  // take up the new number by itself.
  await sees(khalid, 'Maha Newest · 971507775502');
});

test('a broadcast that a restart cuts off, and then a network gap, reaches everyone once', async () => {
  // Each message waits for the one before it.
  await sql(
    `update crm_leads set phone = null
     where company_id = $1 and id not in (select id from crm_leads where company_id = $1 and phone is not null order by created_at desc limit 40)`,
    [COMPANY],
  );
  // The 40 newest leads with a phone are left as recipients. That is enough for a cut at the 20th
  // message and ten failures after it.
  const khalid = await openApp('khalid');
  await openRoute(khalid, 'Broadcast');
  await press(khalid, 'WhatsApp connection: Choose a connection');
  await press(khalid, 'Oasis Showroom');
  await press(khalid, 'Template: Choose a template');
  await press(khalid, 'weekend_offer (en)');
  await press(khalid, 'Leads');
  await sees(khalid, 'reachable leads');
  const isSend = (request: string) => request === 'POST /functions/v1/whatsapp-send';
  let sends = 0;
  // `&&` keeps other requests out of the count. The condition holds once, at the 20th message: the
  // server gets it, but the phone doesn't learn of it.
  const cut = await cutNetwork(
    khalid,
    'before its answer arrives',
    (request) => isSend(request) && ++sends === 20,
  );
  await press(khalid, /^Send to \d+/);
  await sees(khalid, 'Send this broadcast?');
  await press(khalid, /^Send to \d+/);
  // The restart must not come before the cut, or the 20th message would not be the doubtful one.
  await cut.hit;
  await restartApp(khalid);
  await openRoute(khalid, 'Broadcast');
  await sees(khalid, /^Not yet sent to \d+ leads$/);
  let rest = 0;
  // The first ten messages of the second run don't leave the phone, and later ones pass. Those ten
  // are offered again, and by then the counter is above 10, so they get through.
  await cutNetwork(khalid, 'before it is sent', (request) => isSend(request) && ++rest <= 10);
  await press(khalid, /^Send to the other \d+/);
  await sees(khalid, 'Send this broadcast?');
  await press(khalid, /^Send to \d+/);
  await press(khalid, 'Try again for 10');
  await sees(khalid, 'Broadcast sent');
  // Recipients are listed without `distinct` on the left, so a message sent twice makes that list
  // longer and fails. On the right, leads that share a number count as one recipient.
  expect(await sql('select recipient from whatsapp.messages order by 1')).toEqual(
    await sql(
      `select distinct regexp_replace(phone, '\\D', '', 'g') as recipient from crm_leads where company_id = $1 and phone is not null order by 1`,
      [COMPANY],
    ),
  );
});
