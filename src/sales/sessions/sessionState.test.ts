/*
 * Checks two pure functions on session state with tables of cases. `afterCheck` merges the
 * previous state, the session chosen by the employee, the backend's answer and the list of active
 * sessions. `cartTabs` derives the tabs from the sessions and from lines that belong to none.
 */
import type { ActiveSessionCheck, ActiveSessionEntry } from './sessionRecords';
import { afterCheck, cartTabs, NO_SESSION, type SessionState } from './sessionState';

const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();
const entry = (id: string, more: Partial<ActiveSessionEntry> = {}): ActiveSessionEntry => ({
  id,
  session_number: `SS-${id}`,
  customer_id: null,
  customer_code: null,
  customer_name: null,
  customer_phone: null,
  opportunity_id: null,
  started_at: minutesAgo(125),
  products_scanned: 0,
  status: 'active',
  ...more,
});
/**
 * Names session `a`, and its 7 minutes and 3 scans differ on purpose from the 125 and 0 of
 * `entry('a')`, so a result shows which source it came from.
 */
const answer = {
  has_active_session: true,
  session_id: 'a',
  customer_id: 'ana',
  duration_minutes: 7,
  products_scanned: 3,
};
/**
 * Starts with Ben's details, so that any left beside another customer are noticed.
 */
const before: SessionState = { ...NO_SESSION, customerId: 'ben', customerName: 'Ben', customerPhone: '2' };

// `served` travels in the same object as the state changes and is split off below; without it
// nothing was chosen.
test.each<
  [string, Partial<SessionState> & { served?: string }, ActiveSessionCheck, ActiveSessionEntry[], object]
>([
  [
    'what the list entry lacks comes from the answer',
    {},
    answer,
    [entry('a')],
    { sessionId: 'a', customerId: 'ana', durationMinutes: 7, productsScanned: 3 },
  ],
  [
    'a chosen walk-in takes nothing from the session that the backend names',
    { served: 'b' },
    answer,
    [entry('a'), entry('b')],
    { sessionId: 'b', customerId: null, customerName: null, durationMinutes: 125, productsScanned: 0 },
  ],
  ['an ended choice gives way', { served: 'gone' }, answer, [entry('a')], { sessionId: 'a' }],
  [
    "another customer's details do not stay",
    {},
    answer,
    [],
    { customerId: 'ana', customerName: null, customerPhone: null },
  ],
  [
    "the same customer's do",
    {},
    { ...answer, customer_id: 'ben' },
    [],
    { customerId: 'ben', customerName: 'Ben', customerPhone: '2' },
  ],
  [
    'an answer without an id is none',
    { isLoading: true },
    { has_active_session: true },
    [entry('a')],
    { ...NO_SESSION, isLoading: true },
  ],
])('%s', (_name, { served = null, ...state }, check, sessions, expected) => {
  // Compares only the keys that a case lists. The last case lists all of `NO_SESSION`, so there
  // Ben's details must be gone while `isLoading` stays.
  expect(afterCheck({ ...before, ...state }, served, check, sessions)).toMatchObject(expected);
});

// A null id is the tab for the cart without a session. It comes first, and it shows when such
// lines wait or when no session is being served, even if that cart is empty.
test.each([
  ['the last line without a customer was removed while Ana is served', ['ana'], null, false, [null, 'ana']],
  ['a line without a customer waits', ['ana'], 'ana', true, [null, 'ana']],
  ['Ana alone is served', ['ana'], 'ana', false, ['ana']],
])('every cart has a tab when %s', (_when, ids, sessionId, hasLinesWithoutSession, expected) => {
  const activeSessions = ids.map((id) => entry(id));
  const tabs = cartTabs({ ...NO_SESSION, activeSessions, sessionId }, hasLinesWithoutSession);
  expect(tabs.map(({ id }) => id)).toEqual(expected);
});
