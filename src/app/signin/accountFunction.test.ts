/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import { deleteOwnAccount } from '../account/accountDeletion';
import { bindSelf } from './accountLink';
import { cognitoGetIdToken, cognitoSignIn, cognitoSignOut } from './identity';

/**
 * Shared by the demo employees that sign in below.
 */
const PASSWORD = 'Showroom1!';
/**
 * Reads the row by SQL, past the app's own code, to see what has really been stored.
 */
const account = (login: string) =>
  sql('select cognito_sub, status, is_deleted, phone, name from users where id = $1', [
    demoId(`user:${login}`),
  ]);

// Each step works on the rows the one before it has left, so their order matters.
test('an identity is linked to the one account with its verified e-mail address', async () => {
  // Nobody has signed in yet, and trying again would not help.
  expect(await bindSelf()).toMatchObject({ ok: false, action: 'sign-out' });
  await cognitoSignIn('fresh@oasis.example', PASSWORD);
  const linked = { ok: true, userId: demoId('user:fresh'), bound: true };
  expect(await bindSelf()).toEqual(linked);
  expect(await account('fresh')).toMatchObject([{ cognito_sub: demoId('identity:fresh') }]);
  // Linking again gives the same answer, so a caller whose first answer got lost can simply repeat
  // it.
  expect(await bindSelf()).toEqual(linked);

  // A row that belongs to another identity is not taken over, even though the address matches.
  await sql('update users set cognito_sub = $1 where id = $2', ['somebody else', demoId('user:fresh')]);
  expect(await bindSelf()).toMatchObject({ ok: false, action: 'sign-out' });
  // The new row differs only by its capital F, and still counts as the same address.
  await insert('users', [{ email: 'Fresh@oasis.example' }]);
  expect(await bindSelf()).toMatchObject({
    ok: false,
    message: expect.stringContaining('More than one account'),
  });

  // The sign-in after this change fetches a token issued while the address is unverified.
  await sql('update identity.users set email_verified = false where id = $1', [demoId('identity:fresh')]);
  await cognitoSignIn('fresh@oasis.example', PASSWORD);
  expect(await bindSelf()).toMatchObject({ ok: false, message: expect.stringContaining('not verified') });
});

test('deleting the own account ends the sign-in and new assignments, and keeps the name for the company', async () => {
  await cognitoSignIn('omar@oasis.example', PASSWORD);
  const token = await cognitoGetIdToken();
  // The signature is the last part of the token, so this spoils it and leaves the claims as they
  // were.
  const forged = `${token?.slice(0, -8)}AAAAAAAA`;
  const { status } = await fetch(`${vorkaSettings?.supabaseUrl}/functions/v1/create-cognito-user`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${forged}` },
    body: JSON.stringify({ action: 'delete-own-account' }),
  });
  // Sent before the real deletion, while there is still an account to delete.
  expect(status).toBe(401);

  await deleteOwnAccount();
  expect(await account('omar')).toEqual([
    { cognito_sub: null, status: 'inactive', is_deleted: true, phone: null, name: 'Omar Farouk' },
  ]);
  // The front desk offers those who are active.
  expect(await sql('select status from wos_workers where user_id = $1', [demoId('user:omar')])).toEqual([
    { status: 'inactive' },
  ]);
  // The first answer may have been lost.
  await deleteOwnAccount();
  // Not earlier: both deletions above need the employee's sign-in.
  cognitoSignOut();
  await expect(cognitoSignIn('omar@oasis.example', PASSWORD)).rejects.toMatchObject({
    code: 'UserNotFoundException',
  });
  await expect(deleteOwnAccount()).rejects.toMatchObject({ name: 'AccountDeletionError', status: 401 });
});
