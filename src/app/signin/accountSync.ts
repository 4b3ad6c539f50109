/*
 * Finds the `users` row of a signed-in identity, has it linked first if there is none, and sets
 * the user, company, time zone and currency that the rest of the app reads. Nothing shared is set
 * until all reads are done and the run has proved to be still the current one, so a run that was
 * overtaken leaves no trace. A refused account is signed out and the shared context cleared before
 * the error reaches the caller.
 */
import { nowIso } from '@/app/backend/nowIso';
import { raiseAccountNumber, sameAccount } from '../backend/accountNumber';
import {
  clearCompanyContext,
  clearUserContext,
  setCompanyContext,
  setUserContext,
  supabase,
} from '../backend/client';
import { failedTo, isPassing, whyFailed } from '../backend/failures';
import { withTimeout } from '../backend/requests';
import type { CompanyRecord, TenantRecord, UserAccountRecord, UserRecord } from '../company/records';
import { clearTenantTimezone, setTenantTimezone } from '../company/tenantClock';
import { setTenantCurrency } from '../company/tenantCurrency';
import { bindSelf } from './accountLink';
import { tenantRecord, userRecord } from './accountRecords';
import { cognitoSignOut, type IdentityUser } from './identity';

export interface SyncResult {
  user: UserRecord;
  /**
   * Also null when the row names a company that could not be read, so it does not mean the same as
   * `needsCompanySetup`.
   */
  tenant: TenantRecord | null;
  /** The employee's row names no company. */
  needsCompanySetup: boolean;
}

/**
 * Used for the join and for the separate read, so that `tenantRecord` finds the same fields either
 * way.
 */
const COMPANY_COLUMNS =
  'id, company_name, company_code, logo_url, industry, address_line1, address_line2, city, state, postal_code, country, phone, email, website, tax_id, registration_number, latitude, longitude, currency, timezone, fiscal_year_start, status, created_at, updated_at';
const USER_COLUMNS =
  'id, email, name, avatar_url, phone, role_id, company_id, status, is_deleted, is_verified, created_at, updated_at, cognito_sub';
/**
 * The name after each exclamation mark is the column whose foreign key the join follows.
 */
const USER_WITH_RELATIONS = `${USER_COLUMNS}, role:roles!role_id(id, name, display_name), company:companies!company_id(${COMPANY_COLUMNS})`;

const SYNC_LIMIT = 25_000;

/** Thrown when the account may not use the app. Its sign-in on this phone has been ended by then. */
export class AccountRefused extends Error {}

/**
 * The number of the newest run. A run whose own number differs from it may no longer change
 * anything.
 */
let latestRun = 0;

/**
 * Forgets the user and company that every service reads rows for. Work that is still under way for them finds out by `sameAccount` and
 * stops.
 */
export function clearAccountContext() {
  raiseAccountNumber();
  clearCompanyContext();
  clearUserContext();
  clearTenantTimezone();
  setTenantCurrency(null);
}

/**
 * Loads the employee's account after a sign-in: finds the one `users` row that belongs to the identity, and makes it and its company those
 * that every service works with. When a newer call has begun, the time is up or the account has been signed out, it changes nothing any
 * more.
 */
export async function syncAccount(identity: IdentityUser): Promise<SyncResult> {
  latestRun += 1;
  // If run 3 begins while run 2 is waiting, `latestRun` is 3 and run 2 fails its next check.
  const run = latestRun;
  const same = sameAccount();
  const isCurrent = () => run === latestRun && same();
  try {
    return await withTimeout(findAccount(identity, isCurrent), SYNC_LIMIT, 'syncWithCognito');
  } finally {
    // At the time limit `findAccount` runs on, and raising the number makes it stale. If a newer
    // run has begun, the number is that run's and must stay, or this would cancel it.
    if (run === latestRun) latestRun += 1;
  }
}

async function findAccount(identity: IdentityUser, isCurrent: () => boolean): Promise<SyncResult> {
  // Always throws, so the code after a call to it is not reached. An overtaken run throws a plain
  // error and signs nobody out, as the sign-in may by now be someone else's.
  const refuse = (message: string): never => {
    if (!isCurrent()) throw new Error(message);
    cognitoSignOut();
    clearAccountContext();
    throw new AccountRefused(message);
  };

  const row = await findUser(identity, refuse);
  if (row.status === 'inactive' || row.is_deleted) {
    console.warn('🚫 [SYNC] Login blocked — user is deactivated:', row.id);
    refuse('Your account has been deactivated. Please contact your administrator.');
  }

  // Asks only for what the join did not bring. If either read throws, the whole sync fails before
  // anything is set.
  const [company, role] = await Promise.all([
    row.company ?? (row.company_id ? readCompany(row.company_id) : null),
    row.role ?? (row.role_id ? readRole(row.role_id) : null),
  ]);
  // Nothing is awaited from here to the return, so no other run can come between this check and
  // the changes it allows.
  if (!isCurrent()) throw new Error('Sync failed');

  setUserContext(row.id);
  if (company) {
    setCompanyContext(company.id);
    setTenantTimezone(company.timezone);
    setTenantCurrency(company.currency);
  } else {
    clearCompanyContext();
  }
  // Not waited for: the returned record already has the identity's name, and a failed update is
  // only logged.
  if (identity.name && identity.name !== row.name) void updateName(row.id, identity.name);

  console.log('✅ [SYNC] Returning existing user:', row.id, company?.id);
  return {
    user: userRecord({ ...row, role }, identity.name || row.name || ''),
    tenant: company && tenantRecord(company),
    needsCompanySetup: !row.company_id,
  };
}

async function findUser(
  identity: IdentityUser,
  refuse: (message: string) => never,
): Promise<UserAccountRecord> {
  console.log('🔍 [SYNC] Looking up user by cognito_sub:', identity.sub);
  const rows = await lookUpUsers(identity.sub);
  // The lookup stops at two rows, which is enough to know that the account is not clear.
  if (rows.length > 1) {
    const ids = rows.map((row) => row.id).join(', ');
    console.warn('🚫 [SYNC] Login blocked — More than one account is linked to this sign-in:', ids);
    refuse(
      `More than one account is linked to this sign-in (${ids}). Ask your administrator to merge them before signing in.`,
    );
  }
  if (rows[0]) return rows[0];

  const link = await bindSelf();
  if (!link.ok) {
    // Only this advice ends the sign-in; for a retry the plain error below leaves it in place.
    if (link.action === 'sign-out') refuse(link.message);
    throw new Error(link.message);
  }
  // The link gives no more than an id, so the row is read again with its role and company.
  const [linked, another] = await lookUpUsers(identity.sub);
  if (!linked || another) throw new Error('Could not load your account after linking it — try again.');
  return linked;
}

async function lookUpUsers(sub: string): Promise<UserAccountRecord[]> {
  const read = (columns: string) =>
    supabase
      .from('users')
      .select(columns)
      .eq('cognito_sub', sub)
      .order('created_at', { ascending: true })
      .limit(2)
      .overrideTypes<UserAccountRecord[], { merge: false }>();

  let answer = await read(USER_WITH_RELATIONS);
  if (answer.error) {
    console.warn(
      `⚠️ [SYNC] Full-join query failed (${answer.error.code}: ${answer.error.message}), retrying plain select...`,
    );
    // Brings the row without its relations; `findAccount` then reads role and company by their
    // ids.
    answer = await read('*');
  }
  const { data, error } = answer;
  if (!error) return data ?? [];
  console.error('❌ [SYNC] Plain select by cognito_sub also failed:', error.code, error.message);
  throw new Error(whyFailed(error, 'Could not look up your account — check your connection and try again.'), {
    cause: error,
  });
}

async function readCompany(id: string): Promise<CompanyRecord | null> {
  console.log('🔍 Company not in join result, fetching separately...');
  const { data, error } = await supabase
    .from('companies')
    .select(COMPANY_COLUMNS)
    .eq('id', id)
    .maybeSingle<CompanyRecord>();
  // Any other error leaves null, as a missing row does, and the sign-in goes on without a company.
  if (isPassing(error)) throw failedTo('load your company', error);
  return data;
}

/** A driver is known by the role's name. */
async function readRole(id: string): Promise<UserAccountRecord['role']> {
  const { data, error } = await supabase
    .from('roles')
    .select('id, name, display_name')
    .eq('id', id)
    .maybeSingle<NonNullable<UserAccountRecord['role']>>();
  // With null instead of a role, `userRecord` shows the role's id as the label.
  if (isPassing(error)) throw failedTo('load your role', error);
  return data;
}

async function updateName(userId: string, name: string) {
  console.log('🔄 Syncing profile name from Cognito (non-blocking)...');
  // The client returns a database error instead of throwing it, so it has to be looked at here.
  const { error } = await supabase.from('users').update({ name, updated_at: nowIso() }).eq('id', userId);
  if (error) console.warn('⚠️ Profile sync failed:', error.code, error.message);
  else console.log('✅ Profile synced from Cognito');
}
