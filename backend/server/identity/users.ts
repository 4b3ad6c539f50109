/*
 * Keeps the pool's users in Postgres, next to the tables for refresh tokens and the signing key. A
 * password is turned into a salt and a verifier before it is stored, and sign-in works from those
 * two. `createTables` has to run before the other functions here, as they query its tables
 * directly.
 */
import type { Database } from '../postgres/database';
import { ownTables } from '../postgres/ownTables';
import { ownerOf } from './pool';
import { Refusal } from './refusal';
import { type PasswordProof, proofOf } from './srp';

/**
 * The column is plain text without a check, so this type alone limits the values.
 */
type UserStatus = 'CONFIRMED' | 'UNCONFIRMED' | 'RESET_REQUIRED' | 'FORCE_CHANGE_PASSWORD';

/** A user of the pool. `id` is the subject that the backend's `users` rows are linked to. */
export interface PoolUser extends PasswordProof {
  id: string;
  email: string;
  email_verified: boolean;
  name: string | null;
  status: UserStatus;
}

/** The pool's users lie in a schema that no client reaches. */
export const createTables = ownTables(`
  create schema if not exists identity;
  create table if not exists identity.users (
    id uuid primary key,
    email text not null,
    email_verified boolean not null,
    name text,
    status text not null,
    salt text not null,
    verifier text not null,
    reset_code text,
    reset_expires_at timestamptz,
    reset_tries integer not null default 0,
    reset_tries_since timestamptz not null default now()
  );
  create unique index if not exists users_email on identity.users (lower(email));
  create table if not exists identity.refresh_tokens (
    hash text primary key,
    user_id uuid not null references identity.users on delete cascade,
    expires_at timestamptz not null
  );
  create table if not exists identity.signing_key (
    id boolean primary key default true check (id),
    private_key text not null
  );
`);

/**
 * Left out, `emailVerified` counts as true and `status` as CONFIRMED, so such a user can sign in
 * at once.
 */
interface NewUser {
  id: string;
  email: string;
  name?: string;
  password: string;
  emailVerified?: boolean;
  status?: UserStatus;
}

/**
 * The verifier is bound to the id, so giving a row another id would make its password fail.
 * Addresses that differ only in case collide on the unique index, and the insert then throws.
 */
export async function addUser(db: Database, user: NewUser): Promise<void> {
  const { salt, verifier } = proofOf(ownerOf(user.id), user.password);
  await db.query(
    `insert into identity.users (id, email, email_verified, name, status, salt, verifier)
     values ($1, $2, $3, $4, $5, $6, $7)`,
    [
      user.id,
      user.email,
      user.emailVerified ?? true,
      user.name ?? null,
      user.status ?? 'CONFIRMED',
      salt,
      verifier,
    ],
  );
}

/**
 * The user's refresh tokens go too, by the cascade on their table.
 */
export const removeUser = (db: Database, id: string) =>
  db.query('delete from identity.users where id = $1', [id]);

/** Finds a user by e-mail address or by id, as the library names them. */
export async function findUser(db: Database, name: unknown): Promise<PoolUser> {
  // The id is compared as text because an e-mail address can't be cast to a uuid. Addresses match
  // in any case, ids only in the lower case that Postgres writes.
  const [user] = await db.query<PoolUser>(
    `select id, email, email_verified, name, status, salt, verifier from identity.users
     where lower(email) = lower($1) or id::text = $1`,
    [String(name ?? '')],
  );
  if (!user) throw new Refusal('UserNotFoundException', 'User does not exist.');
  return user;
}
