/*
 * Plays two sales journeys in a real browser, one with three phones open together and one with a
 * single phone handed from employee to employee. In the first, a discount goes through two
 * approvers, is refused, and returns to the seller, who lowers it and converts the quote. In the
 * second, the first employee's requests are held back so that they run on into the next employee's
 * time. The phones share one browser, which is closed after the last test.
 */
import { demoId } from '@backend/demo/ids';
import type { Page } from 'playwright-core';
import { convert, discountNotice, quoteWithDiscount } from './mainRoad/selling';
import { closeApps, openApp, signIn, signOut } from './support/app';
import { openRequest } from './support/approvals';
import { openRoute } from './support/routes';
import { press, sees } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

/** Finds the request in the inbox, where its notice has led, and decides it. The badge then counts one less. */
async function decide(page: Page, decision: 'Approve' | 'Reject', quote: string) {
  await press(page, 'Approvals');
  await openRequest(page, `Discount Approval - Quote ${quote}`);
  await sees(page, 'Approval Flow');
  const badge = page.getByRole('button', { name: /^Inbox, \d+ unread/ }).last();
  // Read before the decision, since the wait at the end is measured against it: "Inbox, 3 unread"
  // gives 3, so "Inbox, 2 unread" must follow.
  const unread = Number((await badge.getAttribute('aria-label'))?.match(/\d+/));
  await press(page, decision);
  await press(page, /^Confirm/);
  await sees(page, /The request /);
  await page
    .getByRole('button', { name: `Inbox, ${unread - 1} unread` })
    .last()
    .waitFor();
}

test('a discount that the owner refuses is lowered, and the customer still gets the rugs', async () => {
  const [sara, khalid, layla] = await Promise.all([openApp('sara'), openApp('khalid'), openApp('layla')]);
  await sara.getByRole('tab', { name: 'Sales' }).click();
  // Khalid's click is already waiting while Sara still makes the quote, so his notice is caught as
  // soon as it shows.
  const [quote] = await Promise.all([
    quoteWithDiscount(sara, 'Nordvik Outdoor Rug', '500'),
    discountNotice(khalid).click(),
  ]);
  await press(sara, new RegExp(quote));
  await Promise.all([decide(khalid, 'Approve', quote), discountNotice(layla).click()]);
  await decide(layla, 'Reject', quote);

  const refused = sara.getByText('The discount was rejected — edit the quote to reduce it');
  await refused.waitFor();
  await press(sara, 'Edit');
  await typeInto(sara.getByLabel('Disc/Unit'), '100');
  await press(sara, /^Save/);
  // The old refusal has to leave the page first, or the quote could be converted before the lower
  // discount has taken hold.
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
    // A request counts as hers when her id is in its address or body. It is then held for 4
    // seconds before it goes out, and the others pass at once.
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
    // `count` doesn't wait, so a list that is still loading would pass with 0. A quote must be
    // visible first.
    await phone.getByRole('button', { name: /^QT-/ }).first().waitFor();
    expect(await phone.getByText('Sara Haddad').count()).toBe(0);
    await phone.goBack();
    await signOut(phone);
  }
});
