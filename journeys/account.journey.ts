/*
 * Walks through a forgotten password, the deletion of an account, and the settings. Each test
 * opens its own page and uses another employee, so the changed password and the deleted account do
 * not get in the way of the other tests here. Only the first one reaches into the database, for a
 * code that it could not otherwise know.
 */
import { createHash } from 'node:crypto';
import { sql } from '@backend/testing/rows';
import { closeApps, openApp, signIn } from './support/app';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

afterAll(closeApps);

/** Puts a code that the test knows in place of the one that went out by e-mail. */
async function setResetCode(email: string, code: string) {
  // The hash covers the user's id together with the code, so the same 123456 gives a different
  // value for each user. The app must have asked for a code before this, or its own would replace
  // this one.
  const [user] = await sql<{ id: string }>('select id from identity.users where email = $1', [email]);
  const hash = createHash('sha256').update(`${user?.id}:${code}`).digest('hex');
  await sql('update identity.users set reset_code = $2 where id = $1', [user?.id, hash]);
}

test('a forgotten password is reset', async () => {
  const page = await openApp();
  await page.getByText('Forgot Password?').click();
  // The spaces are there on purpose: the message below must show the address without them.
  await typeInto(page.getByLabel('Email Address'), ' omar@oasis.example ');
  await page.getByRole('button', { name: 'Send Reset Code' }).click();
  await page.getByText('A password reset code has been sent to omar@oasis.example').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();

  const reset = page.getByRole('button', { name: 'Reset Password' });
  await typeInto(page.getByLabel('Verification Code'), '000000');
  // The password ends in a space, and that space counts. Without it the confirmation is refused as
  // different, and this is reported before the wrong code is.
  await typeInto(page.getByLabel('New Password', { exact: true }), 'Another1! ');
  await typeInto(page.getByLabel('Confirm Password', { exact: true }), 'Another1!');
  await reset.click();
  await page.getByText('Passwords do not match.').waitFor();
  await typeInto(page.getByLabel('Confirm Password', { exact: true }), 'Another1! ');
  await reset.click();
  await page.getByText('Invalid verification code. Please check and try again.').waitFor();

  await setResetCode('omar@oasis.example', '123456');
  await typeInto(page.getByLabel('Verification Code'), '123456');
  // It leads on to the sign-in by itself.
  await Promise.all([page.getByText('Password Reset!').waitFor(), reset.click()]);
  // Signs in with the space as well, which shows that the password was kept as typed.
  await signIn(page, 'omar', 'Another1! ');
});

test('an account is deleted, and its sign-in is gone', async () => {
  const page = await openApp('bilal');
  await openRoute(page, 'Profile');
  await page.getByRole('button', { name: 'Delete Account' }).click();
  const remove = page.getByRole('button', { name: 'Delete my account' });
  expect(await remove.isDisabled()).toBe(true);
  // Lower case and spaces around the word are accepted. The click that follows waits until the
  // button is enabled.
  await typeInto(page.getByLabel('Type DELETE to confirm account deletion'), ' delete ');
  await remove.click();
  // An exact name is also case-sensitive, so this cannot match the profile's "Delete Account".
  await page.getByRole('button', { name: 'Delete account', exact: true }).click();
  await page.getByText('Your account has been deleted').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Sign In' }).waitFor();

  // This sign-in is meant to fail, so it is not awaited and its rejection is swallowed. The alert
  // and the absence of tabs are what prove the refusal.
  void signIn(page, 'bilal').catch(() => {});
  await page.getByRole('alert').waitFor();
  expect(await page.getByRole('tab').count()).toBe(0);
});

test('settings: a fourth choice can be made, and clearing the cache keeps the screen', async () => {
  const page = await openApp('sara');
  await openRoute(page, 'Profile');
  await page.getByRole('button', { name: 'All Settings' }).click();
  await page.getByRole('button', { name: 'Currency' }).last().click();
  await page.getByRole('button', { name: 'INR' }).click();
  await page.getByText('INR').waitFor();
  expect(await page.getByRole('switch', { name: 'Biometric Lock' }).isDisabled()).toBe(true);
  // Asking for the switch by its state makes the step a check: it must be off before the click and
  // on after it.
  await page.getByRole('switch', { name: 'Dark Mode', checked: false }).click();
  await page.getByRole('switch', { name: 'Dark Mode', checked: true }).waitFor();

  await page.getByRole('button', { name: 'Clear Cache' }).click();
  await page.getByRole('button', { name: 'Clear', exact: true }).click();
  await page.getByText('Cached data has been removed.').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByText('Manage your preferences').waitFor();
});
