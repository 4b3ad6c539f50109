/*
 * Issues the pool's tokens and checks them. A completed sign-in gets an ID token and an access
 * token, both signed JWTs, and a random refresh token; renewing looks up that token's hash and
 * signs a new pair. A single RSA key from the database signs them all, and its public half checks
 * them, so reading a token needs no query once the key is loaded.
 */
import {
  createHash,
  createPrivateKey,
  createPublicKey,
  createSign,
  createVerify,
  generateKeyPairSync,
  type KeyObject,
  randomBytes,
  randomUUID,
} from 'node:crypto';
import type { Database } from '../postgres/database';
import { CLIENT_ID, USER_POOL_ID } from './pool';
import { notAuthorized } from './refusal';
import type { PoolUser } from './users';

/**
 * In seconds, as both `exp` and `ExpiresIn` count.
 */
const TOKEN_LIFE = 3600;
/**
 * The part of the pool's id before the underscore, `me-central-1`, goes into the host name, and
 * the whole id into the path.
 */
const ISSUER = `https://cognito-idp.${USER_POOL_ID.split('_')[0]}.amazonaws.com/${USER_POOL_ID}`;

export interface Claims {
  sub: string;
  iss: string;
  exp: number;
  token_use: 'id' | 'access';
  aud?: string;
  email?: string;
  email_verified?: boolean;
  name?: string;
}

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const decode = (part: string) => JSON.parse(Buffer.from(part, 'base64url').toString());
const hashOf = (token: string) => createHash('sha256').update(token).digest('hex');

/**
 * Holds the promise and not the finished key, so calls that come while the key is being read share
 * that read. Being weak, the map doesn't keep a closed database's object alive.
 */
const keys = new WeakMap<Database, Promise<KeyObject>>();

/** One key for as long as the data lives, so that a session outlasts a restart of the backend. */
function signingKey(db: Database): Promise<KeyObject> {
  const key = keys.get(db) ?? readKey(db);
  keys.set(db, key);
  return key;
}

async function readKey(db: Database): Promise<KeyObject> {
  const read = () => db.query<{ private_key: string }>('select private_key from identity.signing_key');
  let [row] = await read();
  if (!row) {
    const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
    const text = privateKey.export({ type: 'pkcs8', format: 'pem' });
    // The table has room for one row. If two processes get here together, the later insert does
    // nothing, and reading again gives both the key that was stored first.
    await db.query('insert into identity.signing_key (private_key) values ($1) on conflict do nothing', [
      text,
    ]);
    [row] = await read();
  }
  return createPrivateKey(row?.private_key ?? '');
}

function sign(claims: object, key: KeyObject): string {
  const now = Math.floor(Date.now() / 1000);
  const common = { iss: ISSUER, iat: now, auth_time: now, exp: now + TOKEN_LIFE, jti: randomUUID() };
  const body = `${encode({ alg: 'RS256', typ: 'JWT' })}.${encode({ ...common, ...claims })}`;
  return `${body}.${createSign('RSA-SHA256').update(body).sign(key, 'base64url')}`;
}

/** The claims of a token that this pool has signed and that still holds, else null. */
export async function readToken(
  db: Database,
  token: string,
  use: Claims['token_use'],
): Promise<Claims | null> {
  const [header, body, signature] = token.split('.');
  if (!header || !body || !signature) return null;
  const key = createPublicKey(await signingKey(db));
  const check = createVerify('RSA-SHA256').update(`${header}.${body}`);
  if (!check.verify(key, signature, 'base64url')) return null;
  // Parsed only after the signature has held, so the JSON is what `sign` wrote.
  const claims: Claims = decode(body);
  // An ID token is refused where an access token is asked for, and the other way round. `exp` is
  // in seconds and `Date.now()` in milliseconds, hence the factor.
  return claims.token_use === use && claims.exp * 1000 > Date.now() ? claims : null;
}

async function idAndAccess(db: Database, user: PoolUser) {
  const key = await signingKey(db);
  const { id: sub, email, email_verified, name } = user;
  return {
    IdToken: sign(
      {
        sub,
        aud: CLIENT_ID,
        token_use: 'id',
        email,
        email_verified,
        'cognito:username': sub,
        ...(name ? { name } : {}),
      },
      key,
    ),
    AccessToken: sign({ sub, client_id: CLIENT_ID, token_use: 'access', username: sub }, key),
    ExpiresIn: TOKEN_LIFE,
    TokenType: 'Bearer',
  };
}

/** The tokens of a completed sign-in. Of the refresh token only a hash is kept. */
export async function newSession(db: Database, user: PoolUser) {
  // 48 random bytes make 64 characters. The text leaves with the answer and can't be read back
  // from its stored hash.
  const RefreshToken = randomBytes(48).toString('base64url');
  await db.query(
    `insert into identity.refresh_tokens (hash, user_id, expires_at) values ($1, $2, now() + interval '30 days')`,
    [hashOf(RefreshToken), user.id],
  );
  return { ...(await idAndAccess(db, user)), RefreshToken };
}

export async function renewSession(db: Database, refreshToken: unknown) {
  // The user is read anew, so a changed name or e-mail address shows in the next tokens.
  const [user] = await db.query<PoolUser>(
    `select users.* from identity.refresh_tokens t join identity.users on users.id = t.user_id
     where t.hash = $1 and t.expires_at > now()`,
    [hashOf(String(refreshToken ?? ''))],
  );
  if (!user) throw notAuthorized('Invalid Refresh Token');
  // No new refresh token comes with these: the client goes on using its own, whose 30 days still
  // run from the sign-in.
  return idAndAccess(db, user);
}
