/*
 * Replaces a forgotten password in two calls. The first stores the hash of a new code in the
 * user's row and shows the code; the second compares the hash and writes a new salt and verifier.
 * Both go through one counter in the same row, and a newer code overwrites the one before it.
 */
import { createHash, randomInt } from 'node:crypto';
import type { Services } from '../service';
import { ownerOf } from './pool';
import { Refusal } from './refusal';
import { proofOf } from './srp';
import { findUser, type PoolUser } from './users';

const TRIES_IN_AN_HOUR = 10;

/**
 * The id is hashed along with the code, so equal codes of two users leave different hashes.
 */
const hashOf = (user: PoolUser, code: string) =>
  createHash('sha256').update(`${user.id}:${code}`).digest('hex');

/** Codes asked for and codes tried count together, so that a code can't be guessed. */
async function countTry({ db }: Services, user: PoolUser) {
  // Counting and reading back in one statement gives parallel calls different numbers. Both cases
  // see the row as it was before the update, so they agree on whether the hour is over; if it is,
  // the count restarts at 1 and the hour at now.
  const [row] = await db.query<{ reset_tries: number }>(
    `update identity.users set
       reset_tries = case when reset_tries_since > now() - interval '1 hour' then reset_tries + 1 else 1 end,
       reset_tries_since = case when reset_tries_since > now() - interval '1 hour' then reset_tries_since else now() end
     where id = $1 returning reset_tries`,
    [user.id],
  );
  // The tenth try in the hour passes and the eleventh is refused. Refused tries count too, but
  // don't prolong the hour.
  if (!row || row.reset_tries > TRIES_IN_AN_HOUR)
    throw new Refusal('LimitExceededException', 'Attempt limit exceeded, please try after some time.');
}

/** The code goes to the terminal, where production sends an e-mail. */
export async function forgotPassword(services: Services, { Username }: { Username?: string }) {
  const user = await findUser(services.db, Username);
  await countTry(services, user);
  // The upper bound is excluded, so the number has at most six digits: 42 becomes 000042.
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  await services.db.query(
    `update identity.users set reset_code = $2, reset_expires_at = now() + interval '1 hour' where id = $1`,
    [user.id, hashOf(user, code)],
  );
  services.show(`Password reset code for ${user.email}: ${code}`);
  const [first = '', domain = ''] = user.email.split('@');
  return {
    CodeDeliveryDetails: {
      AttributeName: 'email',
      DeliveryMedium: 'EMAIL',
      Destination: `${first.slice(0, 1)}***@${domain.slice(0, 1)}***`,
    },
  };
}

interface NewPassword {
  Username?: string;
  ConfirmationCode?: string;
  Password?: string;
}

export async function confirmForgotPassword(services: Services, answer: NewPassword) {
  const { Username, ConfirmationCode = '', Password = '' } = answer;
  const user = await findUser(services.db, Username);
  // Comes before the count, so a password that breaks the rules uses up no try.
  checkRules(Password);
  await countTry(services, user);
  const [row] = await services.db.query<{ right: boolean; current: boolean }>(
    `select reset_code = $2 as right, reset_expires_at > now() as current
     from identity.users where id = $1 and reset_code is not null`,
    [user.id, hashOf(user, ConfirmationCode)],
  );
  // An expired code is reported as expired even if the wrong one was typed. Without a stored code
  // there is no row, which the next check answers as a mismatch.
  if (row && !row.current)
    throw new Refusal('ExpiredCodeException', 'Invalid code provided, please request a code again.');
  if (!row?.right)
    throw new Refusal('CodeMismatchException', 'Invalid verification code provided, please try again.');
  const { salt, verifier } = proofOf(ownerOf(user.id), Password);
  // Clearing the code makes it work once only.
  await services.db.query(
    `update identity.users set salt = $2, verifier = $3, status = 'CONFIRMED', reset_code = null, reset_tries = 0
     where id = $1`,
    [user.id, salt, verifier],
  );
  return {};
}

/**
 * Checked in this order, and the first broken rule is the one reported: `abc` fails for its
 * length, not for its missing digit. White space counts towards the length but not as a symbol.
 */
const RULES: [RegExp, string][] = [
  [/^[\s\S]{8,}$/, 'Password not long enough'],
  [/[0-9]/, 'Password must have numeric characters'],
  [/[a-z]/, 'Password must have lowercase characters'],
  [/[A-Z]/, 'Password must have uppercase characters'],
  [/[^A-Za-z0-9\s]/, 'Password must have symbol characters'],
];

function checkRules(password: string) {
  for (const [rule, fault] of RULES)
    if (!rule.test(password))
      throw new Refusal('InvalidPasswordException', `Password did not conform with policy: ${fault}`);
}
