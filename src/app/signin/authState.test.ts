/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { configureStore } from '@reduxjs/toolkit';
import { getCurrentCompanyId, getCurrentUserId } from '../backend/client';
import { newId } from '../backend/ids';
import { getTenantTimezone } from '../company/tenantClock';
import { authReducer, clearAuth, syncWithCognito } from './authState';

// `clearAuth` chains `.catch` on what `removeItem` returns, so the mock has to give back a
// promise.
jest.mock('@react-native-async-storage/async-storage', () => ({ removeItem: async () => {} }));

const store = configureStore({ reducer: { auth: authReducer } });
/**
 * The dispatched promise resolves even when the sync fails, so the tests look for failures in the
 * state and need no catch. The name doubles as `sub`, which has to equal a row's `cognito_sub`.
 */
const sync = (name: string) =>
  store.dispatch(syncWithCognito({ sub: name, email: `${name}@x.example`, name: '', emailVerified: true }));

const dubai = newId();
const delhi = newId();
const ids = { ann: newId(), ben: newId(), cem: newId(), dan: newId() };
const driver = newId();

beforeAll(async () => {
  // Acme has no code or currency, and two spaces in its name, so that the defaults have something
  // to fill in. The time zones differ, which shows when one company's zone stays on for the
  // other's user.
  await insert('companies', [
    { id: dubai, company_name: 'Acme  Trading', timezone: 'Asia/Dubai', fiscal_year_start: 4, latitude: 0 },
    { id: delhi, company_name: 'Other', company_code: 'OTH', timezone: 'Asia/Kolkata', currency: 'INR' },
  ]);
  await insert('roles', [{ id: driver, company_id: dubai, name: 'Driver' }]);
  await insert('users', [
    { id: ids.ann, cognito_sub: 'ann', company_id: dubai, email: 'ann@x.example', name: 'Ann' },
    { id: ids.ben, cognito_sub: 'ben', company_id: delhi, email: 'ben@x.example', name: 'Ben' },
    { id: ids.cem, cognito_sub: 'cem', company_id: null, email: 'cem@x.example', name: 'Cem' },
    { id: ids.dan, cognito_sub: 'dan', company_id: dubai, email: 'dan@x.example', role_id: driver },
  ]);
});

const { fetch } = globalThis;
afterEach(() => {
  globalThis.fetch = fetch;
  store.dispatch(clearAuth());
});

/** Holds back the answer to the next request until it is let go. */
function holdNextAnswer() {
  let letGo = () => {};
  const held = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  // The first call puts the real `fetch` back before it sends anything, so one request is held and
  // later ones pass freely. The request itself goes out at once; its answer alone waits.
  globalThis.fetch = async (...request) => {
    globalThis.fetch = fetch;
    const answer = await fetch(...request);
    await held;
    return answer;
  };
  return letGo;
}

test('the company record takes the stated defaults', async () => {
  await sync('ann');
  const { tenant, user } = store.getState().auth;
  // 'Acme  Trading' becomes a slug with a single hyphen, a latitude of 0 counts as not given, and
  // start month 4 becomes '4-01'.
  expect(tenant).toMatchObject({
    slug: 'acme-trading',
    currency: 'AED',
    country: 'UAE',
    latitude: undefined,
  });
  expect(tenant?.settings).toMatchObject({ fiscalYearStart: '4-01', dateFormat: 'DD/MM/YYYY' });
  expect(user).toMatchObject({ name: 'Ann', role: 'Team Member', role_id: '' });
});

test('the answer of an earlier sign-in changes nothing for the next user', async () => {
  const letGo = holdNextAnswer();
  const late = sync('ann');
  store.dispatch(clearAuth());
  await sync('ben');
  letGo();
  await late;

  expect(store.getState().auth).toMatchObject({ user: { name: 'Ben' }, tenant: { id: delhi }, error: null });
  // These values live outside the store, so the reducer's check of the request id doesn't protect
  // them; they need a check of their own.
  expect([getCurrentUserId(), getCurrentCompanyId(), getTenantTimezone()]).toEqual([
    ids.ben,
    delhi,
    'Asia/Kolkata',
  ]);
});

test('an answer after sign-out signs nobody in', async () => {
  const letGo = holdNextAnswer();
  const late = sync('ann');
  store.dispatch(clearAuth());
  letGo();
  await late;
  // `clearAuth` has set `sync` to null, so the late answer's request id matches nothing.
  expect(store.getState().auth.isAuthenticated).toBe(false);
  expect(getCurrentUserId()).toBeNull();
});

test('an employee without a company leaves no other company in force', async () => {
  await sync('ann');
  await sync('cem');
  expect(store.getState().auth).toMatchObject({
    tenant: null,
    needsCompanySetup: true,
    isAuthenticated: true,
  });
  expect([getCurrentUserId(), getCurrentCompanyId()]).toEqual([ids.cem, null]);
});

test('a lost answer costs nobody the role or the company', async () => {
  const answerInTurn = (...answers: (() => Response)[]) => {
    // Each request takes the next answer; once the list is empty, `shift` gives undefined and the
    // request goes to the backend.
    globalThis.fetch = async (...request) => answers.shift()?.() ?? fetch(...request);
  };
  const lost = () => {
    throw new TypeError('Network request failed');
  };
  answerInTurn(lost);
  await sync('dan');
  expect(store.getState().auth).toMatchObject({ user: { role: 'Driver' }, tenant: { id: dubai } });

  store.dispatch(clearAuth());
  answerInTurn(lost, lost);
  await sync('dan');
  expect(store.getState().auth.isAuthenticated).toBe(false);

  const noRelations = () => Response.json({ code: 'PGRST200', message: 'No relationship' }, { status: 400 });
  const plainRow = () => Response.json([{ id: ids.dan, company_id: dubai, status: 'active' }]);
  // The joined look-up is refused, the plain one finds Dan's row, and the request for his company
  // is lost. Knowing a company's id without its record must not count as signed in.
  answerInTurn(noRelations, plainRow, lost);
  await sync('dan');
  expect(store.getState().auth).toMatchObject({
    isAuthenticated: false,
    error: 'Failed to load your company: Network request failed',
  });
});

test('where the look-up with role and company takes too long, the plain one lets the employee in', async () => {
  const tooSlow = { code: '57014', message: 'canceling statement due to statement timeout' };
  // Requests whose decoded address contains `companies!` fail however often they are repeated; the
  // others reach the backend.
  globalThis.fetch = async (url, ...rest) =>
    /companies!/.test(decodeURIComponent(String(url)))
      ? Response.json(tooSlow, { status: 500 })
      : fetch(url, ...rest);
  await sync('dan');
  expect(store.getState().auth).toMatchObject({
    user: { id: ids.dan, role: 'Driver' },
    tenant: { id: dubai },
    error: null,
  });
});

test('a failed look-up keeps the signed-in state and says what to do', async () => {
  await sync('ann');
  globalThis.fetch = async () => {
    throw new TypeError('Network request failed');
  };
  // The pending and rejected cases leave `user`, `tenant` and `isAuthenticated` alone, so the
  // result of Ann's first sync still stands.
  await sync('ann');
  expect(store.getState().auth).toMatchObject({
    isAuthenticated: true,
    error: 'Could not look up your account — check your connection and try again.',
  });
});
