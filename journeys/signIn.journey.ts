/*
 * Follows a sign-in through its whole life: accepted, refused, kept over a restart, shared between
 * tabs, cut off from the network, and run out. Each test opens its own phone, breaks something
 * from outside (the network, the page's clock or rows in the database) and then reads what the
 * screen says. A restart keeps what the phone has stored and any cut in its network, so it shows
 * what the app makes of a stored sign-in under that fault. Sign-ins that are meant to fail are
 * started without being awaited, because `signIn` waits for tabs that don't come.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp, PASSWORD, restartApp, signIn } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { enter, press, sees, told } from './support/taps';

afterAll(closeApps);

/**
 * Keeps the last line of each tab's text, so that an icon on a line above the label is dropped.
 */
const tabs = async (page: Page) =>
  (await page.getByRole('tab').allInnerTexts()).map((text) => text.split('\n').at(-1));

/** Signs in as somebody who is refused, and answers what the screen says. */
async function refusal(employee: string, password = PASSWORD) {
  // Every refusal gets a fresh phone, so nothing stored by an earlier attempt can change the
  // message.
  const page = await openApp();
  void signIn(page, employee, password).catch(() => {});
  // An icon comes first.
  const text = (await page.getByRole('alert').innerText()).replace(/^\W+/, '');
  // Closing the phone also ends the `signIn` that is still waiting for the Home tab. The empty
  // `catch` above takes the error this causes, which would otherwise surface as an unhandled
  // rejection.
  await page.context().close();
  return text;
}

test('an employee signs in, comes back after a restart, and signs out', async () => {
  const page = await openApp('sara');
  expect(await tabs(page)).toEqual(['Home', 'Operations', 'CRM', 'Sales']);

  await restartApp(page);
  await page.getByRole('tab', { name: 'Home' }).waitFor();
  // A second page in the same context shares its storage, so it must open signed in without asking
  // for a password.
  const secondTab = await page.context().newPage();
  await secondTab.goto(new URL(page.url()).origin);
  await secondTab.getByRole('tab', { name: 'Home' }).waitFor();

  await openRoute(page, 'Profile');
  await page.getByText('sara@oasis.example').first().waitFor();
  await page.getByRole('button', { name: 'Sign Out' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Sign Out' }).click();
  // Only the first tab was signed out by hand. The other has to follow by itself, and the same
  // holds for the sign-in as Khalid below.
  for (const tab of [page, secondTab]) await tab.getByRole('button', { name: 'Sign In' }).waitFor();

  await restartApp(page);
  await page.getByRole('button', { name: 'Sign In' }).waitFor();

  await signIn(page, 'khalid');
  await secondTab.getByRole('tab', { name: 'Home' }).waitFor();
  await openRoute(page, 'Profile');
  await page.getByText('khalid@oasis.example').first().waitFor();
  expect(await page.getByText('sara@oasis.example').count()).toBe(0);
});

test('a mouse gets into the fields as well as a finger, and the keyboard leads from one to the next', async () => {
  const page = await openApp(undefined, { viewport: { width: 1280, height: 800 } });
  // Only this click names a field. The typing after it goes wherever the focus is, so the first
  // Enter must lead to the password and the second must send the form.
  await page.getByLabel('Email', { exact: true }).click();
  await page.keyboard.type('sara@oasis.example');
  await page.keyboard.press('Enter');
  await page.keyboard.type(PASSWORD);
  await page.keyboard.press('Enter');
  await page.getByRole('tab', { name: 'Home', selected: true }).waitFor();
  await page.getByRole('tab', { name: 'Sales', selected: false }).click();
  await page.getByRole('tab', { name: 'Sales', selected: true }).waitFor();

  await page.getByRole('button', { name: 'Scan QR' }).first().waitFor();
  // In this wide window the app is a column of 430 points, and the menu opens at its left edge.
  await page.mouse.move(429, 600);
  // Centred in 1280 points, the column starts at (1280 − 430) / 2 = 425, so the press at 429 lands
  // 4 points inside it. The drag to 605 covers 176 points in 8 moves of 22, as a hand would,
  // rather than in one jump.
  await page.mouse.down();
  await page.mouse.move(605, 600, { steps: 8 });
  await page.mouse.up();
  await page.getByText('Quick Nav').waitFor();
});

test('who may not sign in is told why', async () => {
  expect(await refusal('sara', 'wrong')).toBe('Incorrect email or password. Please try again.');
  expect(await refusal('dina')).toBe('Your account has been deactivated. Please contact your administrator.');
  expect(await refusal('twice')).toMatch(/^More than one account is linked to this sign-in \(.+, .+\)\./);
  expect(await refusal('new')).toBe('You need to set a new password. Use "Forgot Password" below.');

  // The password is right this time, so the message has to come from the missing right to read
  // `users`.
  await sql('revoke select on users from anon');
  expect(await refusal('sara')).toMatch(/^The backend doesn't give the app the right to do this\./);
  await sql('grant select on users to anon');
});

test('a first sign-in is linked to its employee; one without a company is told so', async () => {
  const fresh = await openApp('fresh');
  expect(await tabs(fresh)).toHaveLength(4);

  const alone = await openApp();
  // Not awaited, as in `refusal`: without a company there are no tabs for `signIn` to find.
  void signIn(alone, 'nocompany').catch(() => {});
  await alone.getByRole('heading', { name: 'No Company Yet' }).waitFor();
  await alone.getByRole('button', { name: 'Sign Out' }).click();
  await alone.getByRole('button', { name: 'Sign In' }).waitFor();
});

test('started without a network the employee stays signed in, and the app opens once it is back', async () => {
  const page = await openApp('sara');
  const gap = await cutNetwork(page);
  await restartApp(page);
  await page.getByText(/^Signed in but couldn't load/).waitFor();
  // Hours later the token has run out too.
  await page.clock.setSystemTime(Date.now() + 5 * 3_600_000);
  await restartApp(page);
  await page.getByText('Connection Problem').waitFor();
  await page.clock.setSystemTime(Date.now());
  // No restart follows, so the Home tab can only appear if the open app tries again by itself.
  gap.restore();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
});

test('a browser that could not fetch the screens says so, and opens them once it can', async () => {
  const page = await openApp('sara');
  // Set before the restart, so that the script is lost while the app loads. The rest of the page
  // still arrives and can show the problem.
  await page.route('**/signedInParts-*.js', (script) => script.abort('internetdisconnected'));
  await restartApp(page);
  await page.getByText('Connection Problem').waitFor();
  await page.unrouteAll();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
});

test('the owner waits for the answer about the role, and is not refused an order before it', async () => {
  const page = await openApp('layla');
  // Loses only the requests for permissions. The order itself can load, so what holds the screen
  // back is the unknown role.
  const gap = await cutNetwork(page, 'before it is sent', (request) => request.endsWith('_permissions'));
  await restartApp(page);
  await press(page, /^Good to know. SO-/, 'Open order');
  await sees(page, 'No answer yet. Trying again...');
  gap.restore();
  await sees(page, 'Order total');
});

test('a lost answer about the role is asked for again; a sign-in that runs out leaves time to save a form', async () => {
  const page = await openApp('sara');
  const isPermissions = (request: string) => request === 'GET mobile_screen_permissions';
  const gap = await cutNetwork(page, 'before it is sent', isPermissions);
  await restartApp(page);
  await page.getByRole('tab', { name: 'Sales' }).click();
  // Waits until a request has really been lost. Mending the network earlier could let the first
  // request through, and nothing would have been asked for again.
  await gap.hit;
  gap.restore();
  await page.getByRole('button', { name: 'Scan QR' }).waitFor();

  await page.getByRole('tab', { name: 'Operations' }).click();
  await sees(page, /^Your workflows$/i);
  await openRoute(page, 'CustomerCreate');
  await enter(page, 'Customer Name *', 'Noor Late');
  // Without a refresh token the session can't be renewed, and the clock set five hours ahead makes
  // the current token look expired to the page.
  await sql('delete from identity.refresh_tokens where user_id = $1', [demoId('identity:sara')]);
  await page.clock.setSystemTime(Date.now() + 5 * 3_600_000);
  // This row comes from outside. Nothing on the page is pressed between here and the message about
  // the session.
  await insert('inbox_items', [
    { company_id: demoId('company:oasis'), user_id: demoId('user:sara'), type: 'task', title: 'Visitor' },
  ]);
  await told(page, 'Your session has expired. Sign in again.', 'Later');
  // After "Later" the form must still be open with its name in it, and saving must still work.
  // Only the restart leads to the sign-in screen.
  await press(page, 'Create Customer');
  await told(page, 'Noor Late has been added successfully');
  await restartApp(page);
  await page.getByRole('button', { name: 'Sign In' }).waitFor();
});
