/*
 * Plays the front desk and the sales floor on separate copies of the app that share one backend.
 * What the desk assigns must appear with the salesman as a notice and a session, and his sessions
 * must show on the desk's board. The first test is a single chain in which each stage uses the
 * sessions left by the one before, so its steps cannot be reordered. The second loses the answer
 * to an assignment and then logs a visit.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { buttons, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

/**
 * Oldest first, so the position in the result tells the order in which customers were assigned. A
 * walk-in's session has a null customer_id until a customer is linked.
 */
const openOf = (salesman: string) =>
  sql<{ id: string; session_number: string; customer_id: string | null }>(
    "select id, session_number, customer_id from sales_sessions where salesman_id = $1 and status = 'active' order by started_at",
    [demoId(`user:${salesman}`)],
  );

/**
 * Several notices can carry this text, and first() takes the one at the top, since Playwright
 * refuses to click when a locator matches more than one. Callers check what follows, as the
 * session may no longer be open.
 */
async function startFromNotice(page: Page) {
  await openRoute(page, 'Inbox');
  await buttons(page, /Customer assigned to you/)
    .first()
    .click();
  await press(page, 'Start Session');
}

test('the desk hands out a returning customer and a walk-in; their sessions are linked, transferred, ended and reopened', async () => {
  // Picks customers whose last visit was before the company's current day and whose latest session
  // was with this salesman. The first is assigned as a returning customer; the second stays a
  // stranger until the walk-in's session is linked to him or her.
  const [returning, stranger] = await sql<{ id: string; name: string; phone: string }>(
    `select id, name, phone from customers c where company_id = $1 and not is_deleted
       and last_visit_date < internal.company_day(company_id, now())
       and (select salesman_id from sales_sessions where customer_id = c.id order by started_at desc limit 1) = $2
     order by code`,
    [demoId('company:oasis'), demoId('user:omar')],
  );
  if (!returning || !stranger)
    throw new Error('The demo company has too few customers whom omar served last.');
  // Omar shows somebody a lamp, and has not asked for a name yet.
  await insert('sales_bucket', [
    {
      company_id: demoId('company:oasis'),
      user_id: demoId('user:omar'),
      is_custom: true,
      product_name: 'Brass lamp',
      quantity: 1,
      unit_price: 300,
    },
  ]);
  const [reem, omar] = await Promise.all([openApp('reem'), openApp('omar')]);
  await omar.getByRole('tab', { name: 'Sales' }).click();
  await sees(omar, 'Brass lamp');

  await openRoute(reem, 'FrontOffice');
  await press(reem, 'Assign');
  await typeInto(reem.getByLabel('Search customer by name or phone...'), returning.name);
  await press(reem, `${returning.name} ${returning.phone}`);
  // The pattern takes an ordinal and an age in days, such as "Returning · 3rd · 12d ago", because
  // both depend on the demo data.
  await sees(reem, /^Returning · \d+\w\w · \d+d ago$/);
  await press(reem, /Handled last visit by Omar/);
  await told(reem, 'Assign Customer', 'Assign');
  // His phone tells it for a few seconds.
  await sees(omar, `${returning.name} is waiting for you in the showroom.`);
  await told(reem, 'Session: Created');
  const returningTab = new RegExp(`^${returning.name}, SS-`);
  await omar.getByRole('button', { name: returningTab }).waitFor();
  // The new session gets a tab but must not push aside the cart in front. Going to that tab and
  // back shows that the lamp stays in the cart that has no session.
  await sees(omar, 'Brass lamp');
  await press(omar, returningTab, 'No customer yet, No session');
  await sees(omar, 'Brass lamp');
  await press(omar, returningTab);

  // The wheel turns whatever lies under the pointer, so the hover comes first to scroll the team's
  // list. It moves the header out of view, which the check after the assignment relies on.
  await reem.getByRole('button', { name: /Omar.*1 active/ }).hover();
  await reem.mouse.wheel(0, 300);
  await press(reem, /Omar.*1 active/);
  await told(reem, 'Walk-in Assignment', 'Assign');
  await press(omar, /A walk-in customer is waiting for you in the showroom\./);
  await told(reem, 'Walk-in customer assigned to Omar');
  // The team is drawn anew from its top, and the header that had slid away is back.
  await reem.getByRole('button', { name: 'Filter department' }).click({ trial: true });
  // The board counted one active session before the walk-in was assigned, so sorting by start
  // gives the returning customer's session first and the walk-in's second.
  const [first, walkIn] = await openOf('omar');
  // The banner has shown who waits. Back at the cart, the customer whom he was serving is still in front.
  await sees(omar, 'Link Customer');
  await press(omar, `Back — ${walkIn?.session_number}`);
  await omar.getByRole('button', { name: `Session 1, ${walkIn?.session_number}` }).waitFor();
  await sees(omar, `${first?.session_number} · 0 items`);

  // Opening the banner only showed who waits. Starting from the notice is what brings the
  // walk-in's session to the front of the cart.
  await startFromNotice(omar);
  await sees(omar, `${walkIn?.session_number} · 0 items`);

  await openRoute(omar, 'Sessions');
  await press(omar, /LIVE.*Walk-in/);
  await press(omar, 'Link Customer');
  await typeInto(omar.getByLabel('Search by name, phone, or code...'), stranger.phone);
  await press(omar, new RegExp(`^${stranger.name}`));
  await told(omar, 'Customer linked to session');

  await press(omar, 'Transfer Session');
  await typeInto(omar.getByLabel('Search salesperson by name or code...'), 'khal');
  await press(omar, /^Khalid/);
  await told(omar, 'Session transferred successfully');
  await sees(omar, 'Transferred to another salesman');
  // An array is matched with its length, so the new salesman has exactly this one active session.
  // Its customer shows that the link made before the transfer went along with it.
  expect(await openOf('khalid')).toMatchObject([{ customer_id: stranger.id }]);
  await press(omar, `Back — ${walkIn?.session_number}`);

  // Not every backend closes the notice of it, which would lead to another customer's cart.
  await sql("update inbox_items set status = 'read' where entity_id = $1", [walkIn?.id]);
  // The same notice is opened twice to tell two cases apart. While the sessions cannot be read,
  // the app may say only that no answer came; once they can, it says that the session is not open
  // with him.
  const gap = await cutNetwork(omar, 'before it is sent', (request) => /sessions$/.test(request));
  await startFromNotice(omar);
  await told(omar, 'No answer came');
  gap.restore();
  await startFromNotice(omar);
  await told(omar, 'The session in this notice is not open with you');
  await openRoute(omar, 'Sessions');

  await sees(omar, 'Active (1)');
  await press(omar, 'End Session');
  await press(omar, 'Needs Time');
  await press(omar, 'End Session');
  await sees(omar, 'No Active Sessions');

  await openRoute(omar, 'MySessions');
  await omar.getByRole('button', { name: 'Reopen' }).first().click();
  await told(omar, 'Reopen Session', 'Reopen');
  await sees(omar, /sessions · 1 active$/);
  // The whole row is compared, so the session that was ended is active again under its own id,
  // number and customer, and no new one was made.
  expect(await openOf('omar')).toEqual([first]);
});

test('an assignment without an answer shows on the board, and a visit is logged', async () => {
  const reem = await openApp('reem');
  await openRoute(reem, 'FrontOffice');
  await press(reem, 'Assign');
  // The assignment is booked but its answer is lost. The board must go from 2 to 3 active all the
  // same, so it shows what the server holds and not what the phone was told.
  const gap = await cutNetwork(reem, 'before its answer arrives', (request) =>
    request.includes('commit_writes'),
  );
  await press(reem, /Sara.*2 active/);
  await told(reem, 'Walk-in Assignment', 'Assign');
  await told(reem, 'nothing can be recorded twice');
  await reem.getByRole('button', { name: /Sara.*3 active/ }).waitFor();
  gap.restore();
  // The same assignment is tried again once the network is back. The app says that it was already
  // recorded, and after Cancel the count must still be 3 and not 4.
  await press(reem, /Sara.*3 active/);
  await told(reem, 'Walk-in Assignment', 'Assign');
  await told(reem, 'Already Recorded', 'Cancel');
  await reem.getByRole('button', { name: /Sara.*3 active/ }).waitFor();

  await press(reem, 'Visits');
  await press(reem, 'Log Visit');
  await typeInto(reem.getByLabel('Search customer by name or phone...'), 'al');
  // A phone number in the label tells a customer's row from the other buttons of the dialog.
  await reem.getByRole('dialog').getByRole('button', { name: /\+971/ }).first().click();
  await typeInto(reem.getByLabel('Notes (optional)'), 'Brought the samples back');
  await press(reem, 'Log Visit');
  // The dialog has to be gone first, otherwise the note could be found in its own input field and
  // not in the list of visits.
  await reem.getByText('Log Customer Visit').waitFor({ state: 'detached' });
  await sees(reem, 'Brought the samples back');
});
