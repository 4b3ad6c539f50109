/*
 * Plays mishaps against the running app: two phones pressing at once, answers that never arrive,
 * numbers it cannot read, changes by colleagues, a change of user. `serve` puts a customer with a
 * filled cart into the database, `openCart` shows it, and the tests then disturb the work by
 * cutting or holding requests or by changing rows through SQL behind the app's back. What counts
 * afterwards is both what the screen says and what the tables hold. The tests share one database,
 * so those that sell use customers of their own, and `quotesOf` finds quotes by that name.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page, Route } from 'playwright-core';
import { closeApps, openApp, restartApp, signIn, signOut } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { enter, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

const company_id = demoId('company:oasis');

/** A customer in a session of Omar's, with a table of 1,000 in the cart, and of 2,000 at the second visit. */
async function serve(name: string, discount_amount = 0, visit = 1) {
  // Both ids come from the name alone, so a test can work them out again later, as the one about
  // Kim does with `visit 1 of Kim`.
  const [customer_id, session_id] = [demoId(name), demoId(`visit ${visit} of ${name}`)];
  const user_id = demoId('user:omar');
  // The second visit belongs to the same customer, whose row is there since the first; inserting
  // it again would repeat its id.
  if (visit === 1) await insert('customers', [{ id: customer_id, company_id, name }]);
  await insert('sales_sessions', [
    { id: session_id, company_id, customer_id, salesman_id: user_id, session_number: `SS-${name}-${visit}` },
  ]);
  await insert('sales_bucket', [
    {
      company_id,
      user_id,
      session_id,
      customer_id,
      is_custom: true,
      product_name: `Table of ${name}`,
      quantity: 1,
      unit_price: visit * 1000,
      discount_amount,
    },
  ]);
}

/**
 * Nothing is chosen here: the cart that the app shows by itself must already be this customer's.
 * The text is the product name that `serve` gave the line, so `serve` has to come first.
 */
async function openCart(page: Page, customer: string) {
  await page.getByRole('tab', { name: 'Sales' }).click();
  await sees(page, `Table of ${customer}`);
}

/**
 * Oldest first, so the first element is the quote of the earliest checkout. The rows hold every
 * column, more than the type names, which is why tests can also match on totals and discounts.
 */
const quotesOf = (customer: string) =>
  sql<{ id: string; quote_number: string; status: string }>(
    'select * from quotes where customer_name = $1 order by created_at',
    [customer],
  );

/** Cuts the network from the answer to the request `first` on. Answers how to restore it. */
function loseNetworkWith(page: Page, first: string) {
  // Both flags latch: once `first` has been seen they stay true until the end. `down` includes
  // `first` itself, `passed` only what follows it.
  let down = false;
  let passed = false;
  const answer = cutNetwork(page, 'before its answer arrives', (request) => {
    down ||= request === first;
    return down;
  });
  const rest = answer.then(() =>
    cutNetwork(page, 'before it is sent', (request) => {
      // The old value is taken before the flag is set, so `first` itself still leaves the phone.
      // With the requests A, `first`, B this gives false, false, true: A is untouched, `first`
      // reaches the backend but loses its answer, and B is never sent. A repeat of `first` counts
      // as a later request and is held back as well.
      const cut = passed;
      passed ||= request === first;
      return cut;
    }),
  );
  // Resolves only when both cuts are in place, so callers await it before they press the button
  // whose request is to be lost.
  return Promise.all([answer, rest]).then((gaps) => () => {
    for (const gap of gaps) gap.restore();
  });
}

test('two phones that press at once make one quote with one request; a late decision is told', async () => {
  // With 400 off a table of 1,000 the checkout has a "Continue" step and ends with a request to
  // the approvers; without a discount it has neither.
  await serve('Ida', 400);
  const phones = await Promise.all([openApp('omar'), openApp('omar')]);
  for (const phone of phones) {
    await openCart(phone, 'Ida');
    await press(phone, /^Complete Sale/);
    await press(phone, 'Continue');
  }
  // Holds both requests until both phones have sent theirs.
  let waiting = 0;
  // A placeholder until the promise below hands over its `resolve`. That happens at once, before
  // either phone can send anything.
  let letGo = () => {};
  const both = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  for (const phone of phones) {
    // The first request waits here for the second, so neither phone can have heard of the other's
    // quote when it sends its own. A third request would find the promise resolved and pass
    // straight through. If only one phone sent something, it would wait until the test times out.
    await phone.route('**/rpc/commit_writes', async (route) => {
      if (++waiting === 2) letGo();
      await both;
      await route.fallback();
    });
  }
  await Promise.all(phones.map((phone) => press(phone, 'Create Quote')));
  const quoted = (phone: Page) => sees(phone, 'Approvers have been notified.');
  // Which phone wins is open, so either may show the success and either the refusal. `Promise.any`
  // fails only when neither phone shows the text.
  await Promise.any(phones.map(quoted));
  await Promise.any(phones.map((phone) => sees(phone, 'The cart no longer holds these items')));
  // `more` has to be empty: a second quote would land there and be printed when the comparison
  // fails. The same pattern checks the approval requests below.
  const [quote, ...more] = await quotesOf('Ida');
  expect(more).toEqual([]);
  expect(await sql('select id from quote_items where quote_id = $1', [quote?.id])).toHaveLength(1);
  const [request, ...others] = await sql('select id from approval_instances where source_id = $1', [
    quote?.id,
  ]);
  expect(others).toEqual([]);

  const khalid = await openApp('khalid');
  await openRoute(khalid, 'Inbox');
  await press(khalid, 'Approvals');
  const row = khalid
    .getByRole('button', { name: `Discount Approval - Quote ${quote?.quote_number}`, exact: true })
    .first();
  // The "Reject" button is not inside the row's own button but beside it, so the search goes up to
  // their common parent first.
  await row.locator('..').getByRole('button', { name: 'Reject' }).click();
  // Has to happen between opening the question and confirming it. Khalid then confirms a rejection
  // for a step that is already approved, and the app must tell him so and drop the row.
  await sql(`update approval_steps set status = 'approved' where instance_id = $1`, [request?.id]);
  await told(khalid, 'Reject this request?', 'Reject');
  await told(khalid, 'This approval step is no longer pending');
  await row.waitFor({ state: 'detached' });
});

test('a checkout that lost its answer is whole after a restart, and there is nothing left to quote again', async () => {
  await serve('Jon', 400);
  const omar = await openApp('omar');
  await openCart(omar, 'Jon');
  await press(omar, /^Complete Sale/);
  await press(omar, 'Continue');
  const restore = await loseNetworkWith(omar, 'POST rpc/commit_writes');
  await press(omar, 'Create Quote');
  await told(omar, 'nothing can be recorded twice');
  // The network comes back before the restart, since the app has to read from the backend what
  // became of the checkout.
  restore();
  await restartApp(omar);

  // The commit did arrive, only its answer was lost. So there is one quote, neither none nor two,
  // and the cart it was made from is empty.
  const [quote, ...more] = await quotesOf('Jon');
  expect(more).toEqual([]);
  await omar.getByRole('tab', { name: 'Sales' }).click();
  await sees(omar, 'Cart is Empty');
  await openRoute(omar, 'QuoteDetail', { quoteId: quote?.id ?? '' });
  await sees(omar, 'awaiting manager approval');

  // A new session for the same customer, with a table of 2,000 and no discount, shows that the
  // lost answer does not block later sales. The count of two at the end is one quote for each
  // visit.
  await serve('Jon', 0, 2);
  await restartApp(omar);
  await openCart(omar, 'Jon');
  await press(omar, /^Complete Sale/);
  await press(omar, 'Create Quote');
  // The app goes to the list once the quote is made, so the count below is not taken too early.
  await omar.waitForURL('**/Quotes');
  expect(await quotesOf('Jon')).toHaveLength(2);
});

test('unreadable numbers save nothing, "Change" leaves the other cart, and a changed quote is asked about anew', async () => {
  await serve('Kim');
  await serve('Lea');
  const omar = await openApp('omar');
  await openCart(omar, 'Lea');
  // The percent sign makes the entry unreadable. The app must refuse it rather than take it for
  // 10, and the same holds for the tax rate below.
  await typeInto(omar.getByLabel('Discount on Table of Lea'), '10%');
  await press(omar, 'Complete Sale');
  await told(omar, 'Invalid Discount');
  await typeInto(omar.getByLabel('Discount on Table of Lea'), '10');
  await press(omar, 'Complete Sale');
  await press(omar, 'Custom');
  await typeInto(omar.getByLabel('Tax rate'), '5%');
  await press(omar, 'Create Quote');
  await told(omar, 'Invalid Tax Rate');
  await typeInto(omar.getByLabel('Tax rate'), '5');

  // The cart on screen is Lea's, and only the customer of the sale is changed to Kim, who has a
  // cart of her own with another table in it.
  await press(omar, 'Change');
  await typeInto(omar.getByLabel('Search customers'), 'Kim');
  await press(omar, 'Kim');
  await press(omar, 'Continue');
  await press(omar, 'Create Quote');
  await sees(omar, 'Quote Summary');
  // Kim's own session and its line must still be active, since the quote was made from Lea's cart.
  // Exactly one row may come back.
  expect(
    await sql(
      `select s.status, b.status as line from sales_sessions s join sales_bucket b on b.session_id = s.id
       where s.id = $1 and b.status <> 'removed'`,
      [demoId('visit 1 of Kim')],
    ),
  ).toEqual([{ status: 'active', line: 'active' }]);

  const [quote] = await quotesOf('Kim');
  // The table costs 1,000; less 10 that is 990, and 5 % tax adds 49.50, which makes 1,039.50. The
  // discount was typed into Lea's cart, as Kim's has none.
  expect(quote).toMatchObject({ discount_amount: 10, grand_total: 1039.5 });
  const quoteId = quote?.id ?? '';
  await openRoute(omar, 'QuoteDetail', { quoteId });
  await press(omar, 'Convert to Order');
  await sees(omar, /A quotation converts once\.$/);
  // Going back must close the question without converting. It is then opened a second time and
  // left standing while a colleague changes the quote, so that its total is out of date when it is
  // answered.
  await omar.goBack();
  await omar.getByRole('alertdialog').waitFor({ state: 'detached' });
  await openRoute(omar, 'QuoteDetail', { quoteId });
  await press(omar, 'Convert to Order');

  const khalid = await openApp('khalid');
  await openRoute(khalid, 'QuoteForm', { quoteId });
  // A space within the number is refused, while the comma in "1,500" further down is accepted.
  await typeInto(khalid.getByLabel('Unit Price'), '1 500');
  await typeInto(khalid.getByLabel('Tax %'), '500');
  await press(khalid, /^Save/);
  await told(khalid, 'Invalid Number');
  await typeInto(khalid.getByLabel('Unit Price'), '1,500');
  await typeInto(khalid.getByLabel('Tax %'), '5');
  await press(khalid, /^Save/);
  await khalid.getByLabel('Unit Price').waitFor({ state: 'detached' });
  // The total is 1,485 plus 5 %. So 15 came off the new price of 1,500: the discount kept its
  // share of 1 % (10 of 1,000) and not its amount.
  expect(await quotesOf('Kim')).toMatchObject([{ original_price: 1500, grand_total: 1559.25 }]);

  // The first "Convert" answers the outdated question and only brings up the new total; the second
  // one agrees to that and makes the order.
  await press(omar, 'Convert');
  await sees(omar, 'Its total is now AED 1,559.25.');
  await press(omar, 'Convert');
  await omar
    .getByText(/SO-\d{4}-\d{5}/)
    .last()
    .waitFor();
  expect(await sql('select grand_total from sales_orders where quote_id = $1', [quoteId])).toEqual([
    { grand_total: 1559.25 },
  ]);
});

test('whoever comes back from a chat or a map finds what colleagues have changed meanwhile', async () => {
  const layla = await openApp('layla');
  async function comeBackAfter(change: string, ...shown: (string | RegExp)[]) {
    // The company's id is passed with every change, so each statement has to use `$1`.
    await sql(change, [company_id]);
    // Stands for the return from another app. The page was never hidden, so only the event is
    // imitated.
    await layla.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    for (const text of shown) await sees(layla, text);
  }
  // The id decides between rows created at the same moment, so that the subquery picks one
  // definite row.
  const newest = 'where company_id = $1 order by created_at desc, id desc limit 1';

  await openRoute(layla, 'Invoices');
  // The list has to be there before the change; otherwise its first load could already bring the
  // new values and nothing would be shown about coming back.
  await sees(layla, 'Balance Due');
  // The pattern skips the changed invoice itself: "AED 5,012,000.00" would fit it, "AED
  // 5,000,000.00" does not.
  await comeBackAfter(
    `update invoices set total = 5000000, status = 'unpaid' where id = (select id from invoices ${newest})`,
    'AED 5,000,000.00',
    // What all customers owe is more than this one's amount.
    /^AED\s5,(?!000,000)/,
  );
  await openRoute(layla, 'Orders');
  await sees(layla, /^SO-/);
  await comeBackAfter(
    `update sales_orders set grand_total = 6000000 where id = (select id from sales_orders ${newest})`,
    'AED 6,000,000.00',
  );
  await openRoute(layla, 'Deliveries');
  await sees(layla, /^DN-/);
  await comeBackAfter(
    `update delivery_notes set shipping_address = 'Palm 1' where company_id = $1`,
    'Palm 1',
  );
  // Only the id is handed over, so the address has to be loaded by the screen. It changes to
  // another value afterwards, as "Palm 1" is already on show.
  await openRoute(layla, 'DeliveryDetails', { delivery: { id: demoId('delivery:1') } });
  await sees(layla, 'Palm 1');
  await comeBackAfter(
    `update delivery_notes set shipping_address = 'Palm 2' where company_id = $1`,
    'Palm 2',
  );
});

test("neither the back button nor a late answer shows anything of the last user, and a deactivated one's phone gets no more notices", async () => {
  const page = await openApp('layla');
  const [order] = await sql<{ id: string; order_number: string }>(
    'select * from sales_orders where company_id = $1 limit 1',
    [company_id],
  );
  // Builds a history of three screens, the list, the order and the approval, for the back button
  // to run into after the change of user.
  await openRoute(page, 'Orders');
  await openRoute(page, 'OrderDetail', { orderId: order?.id ?? '' });
  await sees(page, order?.order_number ?? 'no order');
  const [step] = await sql<{ instance_id: string }>(
    "select instance_id from approval_steps where status = 'pending' and $1 = any(assigned_to) limit 1",
    [demoId('user:layla')],
  );
  await openRoute(page, 'ApprovalDetail', { instanceId: step?.instance_id ?? '' });
  // The decision stays on its way until the next employee is there.
  const decision = new Promise<Route>((hold) => {
    // Other writes use the same address, so the decision is recognised by its content. Only the
    // first one is held; everything else goes on as usual.
    const isDecision = (route: Route) => !!route.request().postData()?.includes('approval_take_action');
    let isHeld = false;
    void page.route('**/rpc/commit_writes', (route) => {
      if (isHeld || !isDecision(route)) return route.fallback();
      isHeld = true;
      hold(route);
    });
  });
  await press(page, 'Approve', 'Confirm Approval');
  const late = await decision;
  await signOut(page);
  await signIn(page, 'bilal');
  // This also ends when the app has given the request up meanwhile, as it does on a slow machine.
  await Promise.all([late.request().response(), late.fallback()]);
  for (const move of ['goBack', 'goBack', 'goForward'] as const) {
    await page[move]();
    await page.getByRole('tab', { name: 'Home' }).waitFor();
    expect(await page.getByText(/SO-\d{4}-\d{5}/).count()).toBe(0);
  }
  // The late answer belongs to the last user's decision and must not open a message in front of
  // the new one.
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  const bilal = demoId('user:bilal');
  const registered = async (is_active: boolean) => {
    // Asks every 50 ms without a limit of its own, so the test's timeout ends it if the row never
    // comes. The query selects no columns, as only the number of rows matters.
    while (
      !(await sql('select from push_tokens where user_id = $1 and is_active = $2', [bilal, is_active])).length
    ) {
      await page.waitForTimeout(50);
    }
  };
  // Without waiting for an active token first, there might be none that the deactivation could
  // switch off.
  await registered(true);
  await sql(`update users set status = 'inactive' where id = $1`, [bilal]);
  await restartApp(page);
  await page.getByRole('button', { name: 'Sign In' }).waitFor();
  await registered(false);
});

test('a lead whose save was lost unheard is there once; an alert waits for its answer, and the next lead is another', async () => {
  const sara = await openApp('sara');
  await openRoute(sara, 'LeadForm');
  await enter(sara, 'Name', 'Zayn Unheard');
  await enter(sara, 'Phone', '+971 50 111 0001');
  const restore = await loseNetworkWith(sara, 'POST rpc/commit_writes');
  await press(sara, 'Save Lead');
  await sara.getByRole('alertdialog', { name: 'No Answer' }).waitFor();
  // Escape must not close this alert. `told` below still has to find it and is what answers it.
  for (let times = 0; times < 3; times++) await sara.keyboard.press('Escape');
  expect(await told(sara, 'No Answer')).toContain('nothing can be recorded twice');
  restore();

  // The form is filled in anew on the same screen. On saving, the app reports that the earlier
  // lead is already recorded, and "Record" then saves this one in addition.
  await enter(sara, 'Name', 'Zara Next');
  await enter(sara, 'Phone', '+971 50 111 0002');
  await press(sara, 'Save Lead');
  await told(sara, 'Already Recorded', 'Record');
  await told(sara, 'Lead added', 'Done');
  // The pattern fits both phone numbers, so a lead saved twice would show as a third row. "Zara"
  // sorts before "Zayn".
  expect(await sql(`select name from crm_leads where phone like '%50 111 000%' order by name`)).toEqual(
    ['Zara Next', 'Zayn Unheard'].map((name) => ({ name })),
  );
});
