/*
 * Signs users in with a password in two calls, or with a refresh token in one. The first password
 * call begins an SRP exchange and keeps it in `pending` under a random block; the second takes it
 * out by that block and compares the client's signature with its own. Only after a match is the
 * account's status looked at and a session made. The map lives in memory, so a restart ends the
 * sign-ins that are half done.
 */
import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { Database } from '../postgres/database';
import { ownerOf } from './pool';
import { notAuthorized, Refusal } from './refusal';
import { beginExchange, type Exchange, signatureOf } from './srp';
import { newSession, renewSession } from './tokens';
import { findUser, type PoolUser } from './users';

type Texts = Record<string, string | undefined>;

interface AuthRequest {
  AuthFlow?: string;
  AuthParameters?: Texts;
}

interface ChallengeAnswer {
  ChallengeName?: string;
  ChallengeResponses?: Texts;
}

/**
 * In milliseconds: three minutes between the two calls.
 */
const ANSWER_LIMIT = 3 * 60_000;

interface Pending {
  exchange: Exchange;
  user: PoolUser;
  expiresAt: number;
}

/** Sign-ins that have begun, by the secret block that the client sends back. */
const pending = new Map<string, Pending>();

export async function initiateAuth(db: Database, { AuthFlow, AuthParameters = {} }: AuthRequest) {
  if (AuthFlow === 'REFRESH_TOKEN_AUTH' || AuthFlow === 'REFRESH_TOKEN')
    return {
      AuthenticationResult: await renewSession(db, AuthParameters.REFRESH_TOKEN),
      ChallengeParameters: {},
    };
  if (AuthFlow !== 'USER_SRP_AUTH')
    throw new Refusal('InvalidParameterException', `${AuthFlow} flow not enabled for this client`);

  const { USERNAME, SRP_A = '' } = AuthParameters;
  const user = await findUser(db, USERNAME);
  // The pattern is tested first because `BigInt` throws a SyntaxError on text that isn't
  // hexadecimal, and that would not reach the client as a refusal.
  const exchange = /^[0-9a-f]+$/i.test(SRP_A) ? beginExchange(SRP_A, user) : null;
  if (!exchange) throw new Refusal('InvalidParameterException', 'Invalid SRP_A');

  const secretBlock = randomBytes(64).toString('base64');
  const now = Date.now();
  // Sign-ins that were never answered are cleared out here, whenever another one begins. Deleting
  // from a Map while looping over it is allowed.
  for (const [block, { expiresAt }] of pending) if (expiresAt < now) pending.delete(block);
  pending.set(secretBlock, { exchange, user, expiresAt: now + ANSWER_LIMIT });
  return {
    ChallengeName: 'PASSWORD_VERIFIER',
    ChallengeParameters: {
      SALT: user.salt,
      SECRET_BLOCK: secretBlock,
      SRP_B: exchange.serverNumber.toString(16),
      USERNAME: user.id,
      USER_ID_FOR_SRP: user.id,
    },
  };
}

export async function respondToAuthChallenge(
  db: Database,
  { ChallengeName, ChallengeResponses = {} }: ChallengeAnswer,
) {
  if (ChallengeName !== 'PASSWORD_VERIFIER')
    throw new Refusal('InvalidParameterException', `${ChallengeName} is not supported`);
  const {
    PASSWORD_CLAIM_SECRET_BLOCK: block = '',
    PASSWORD_CLAIM_SIGNATURE: signature = '',
    TIMESTAMP = '',
  } = ChallengeResponses;
  const begun = pending.get(block);
  // Removed before anything is checked, so a block is good for one answer, right or wrong. After a
  // wrong password the client has to start again with `initiateAuth`.
  pending.delete(block);
  if (!begun || begun.expiresAt < Date.now()) throw notAuthorized('Invalid session for the user.');

  const { exchange, user } = begun;
  // The client signs these same bytes in this order: pool name and user id, the decoded block,
  // then the timestamp as it was sent. A change to any part makes right passwords fail.
  const message = Buffer.concat([
    Buffer.from(ownerOf(user.id)),
    Buffer.from(block, 'base64'),
    Buffer.from(TIMESTAMP),
  ]);
  const expected = signatureOf(exchange, message);
  const given = Buffer.from(signature, 'base64');
  // `timingSafeEqual` throws when the lengths differ, so they are compared first.
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) throw notAuthorized();
  return admit(db, user);
}

/** After the right password: signs the user in, or answers why the account's state doesn't allow it. */
async function admit(db: Database, user: PoolUser) {
  if (user.status === 'UNCONFIRMED') throw new Refusal('UserNotConfirmedException', 'User is not confirmed.');
  if (user.status === 'RESET_REQUIRED')
    throw new Refusal('PasswordResetRequiredException', 'Password reset required for the user');
  if (user.status === 'FORCE_CHANGE_PASSWORD')
    return {
      ChallengeName: 'NEW_PASSWORD_REQUIRED',
      Session: randomBytes(32).toString('base64'),
      ChallengeParameters: {
        USER_ID_FOR_SRP: user.id,
        requiredAttributes: '[]',
        userAttributes: JSON.stringify({ email: user.email, email_verified: String(user.email_verified) }),
      },
    };
  // Of the four statuses, only CONFIRMED gets this far.
  return { AuthenticationResult: await newSession(db, user), ChallengeParameters: {} };
}
