/*
 * Sends notices to browsers through the push service of the test setup and checks who sees them
 * and which screen a tap opens. `notify` sends once, while `notifyPhone` repeats until a phone was
 * reached, so it has to come first after each sign-in. Other notices skip the push: one test
 * writes inbox rows itself, another starts the app with the notice in its address.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { closeApps, openApp, restartApp, signIn, signOut } from './support/app';
import { cutNetwork } from './support/network';

afterAll(closeApps);

/** Something happens in the company that an employee should know of. */
const notify = (to: string, title: string) =>
  fetch(`${vorkaSettings?.browserPushUrl}/send`, {
    method: 'POST',
    body: JSON.stringify({ to, title, body: 'Please have a look', category: 'approval_required' }),
  });

/** A phone registers for pushes a moment after its tabs show; what is sent before that reaches nobody. */
async function notifyPhone(to: string, title: string) {
  // Attempts that reach nobody leave no banner, so the loop ends with the first one delivered. It
  // has no limit of its own.
  while ((await (await notify(to, title)).json()).reached === 0) await pause(200);
}

test('a notice counts and opens its screen; the next user of the phone gets none of it', async () => {
  const page = await openApp('sara');
  const banner = (title: string) => page.getByRole('button', { name: `${title}: Please have a look` });
  await notifyPhone('sara', 'A discount waits');
  await banner('A discount waits').click();
  await page.waitForURL('**/Inbox');
  await page.getByText('A discount waits').first().waitFor();

  await page.goBack();
  await signOut(page);
  await signIn(page, 'omar');
  await notifyPhone('omar', 'Welcome');
  // Sent before Omar's notice, whose banner is then awaited. Had this one gone to the same phone,
  // it would have had its chance to show by the time it is counted.
  await notify('sara', 'Only for Sara');
  await notify('omar', 'For Omar');
  await banner('For Omar').waitFor();
  expect(await banner('Only for Sara').count()).toBe(0);
});

test('what came in while the phone had no reception shows as soon as it is back', async () => {
  const user_id = demoId('user:reem');
  const tell = () =>
    insert('inbox_items', [{ company_id: demoId('company:oasis'), user_id, type: 'task', title: 'Visitor' }]);
  await tell();
  const page = await openApp('reem');
  // The expected number is read from the database each time, so unread items that were there
  // before do no harm.
  const counted = async () => {
    const unread = await sql("select id from inbox_items where user_id = $1 and status = 'unread'", [
      user_id,
    ]);
    await page.getByRole('button', { name: `Inbox, ${unread.length} unread` }).waitFor({ timeout: 30_000 });
  };
  await counted();
  // Only the page loses its network; the test writes the second item directly, so it arrives
  // during the gap.
  const gap = await cutNetwork(page);
  await tell();
  gap.restore();
  await counted();
});

test('the tap that starts the app opens its screen, and the salaries among the payments only for whoever sees that list', async () => {
  const page = await openApp('sara');
  const refused: string[] = [];
  // Collects the address of every answer with an error status, so a start that asks for something
  // the user may not read fails at the end even if the right screen opened.
  page.on('response', (answer) => answer.status() >= 400 && refused.push(answer.url()));
  const start = async (category: string) => {
    const notice = encodeURIComponent(JSON.stringify({ category, entityId: 'x' }));
    await page.goto(`${new URL(page.url()).origin}/?notice=${notice}`);
  };
  await start('order_created');
  await page.waitForURL('**/Orders');
  await start('delivery_update');
  await page.waitForURL('**/Deliveries');
  // Sara does not see the list of payments, so this tap leads her to the inbox instead.
  await start('payment_received');
  await page.waitForURL('**/Inbox');
  await restartApp(page);
  await page.getByRole('tab', { name: 'Home' }).waitFor();
  expect(refused).toEqual([]);
});

test('a tap leads out of a guided procedure, which stands above the app', async () => {
  const page = await openApp('layla');
  await page.getByRole('button', { name: /^VORKA Copilot/ }).click();
  await page.getByRole('button', { name: 'Open', exact: true }).first().click();
  await page.waitForURL('**/CopilotSOPRunner');
  await notifyPhone('layla', 'A bill waits');
  await page.getByRole('button', { name: 'A bill waits: Please have a look' }).click();
  await page.waitForURL('**/Inbox');
  await page.goBack();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
});
