import type { ActiveSessionCheck, ActiveSessionEntry, SessionSummary } from './sessionRecords';

/** The current session with its customer. They are always changed together. */
export interface CurrentSession {
  sessionId: string | null;
  sessionNumber: string | null;
  opportunityId: string | null;
  /** Null for a walk-in. */
  customerId: string | null;
  customerCode: string | null;
  customerName: string | null;
  customerPhone: string | null;
  startedAt: string | null;
  durationMinutes: number;
  productsScanned: number;
  isActive: boolean;
}

export interface SessionState extends CurrentSession {
  summary: SessionSummary | null;
  activeSessions: ActiveSessionEntry[];
  /** A check, a start or an end is running. */
  isLoading: boolean;
}

export const NO_SESSION: SessionState = {
  sessionId: null,
  sessionNumber: null,
  opportunityId: null,
  customerId: null,
  customerCode: null,
  customerName: null,
  customerPhone: null,
  startedAt: null,
  durationMinutes: 0,
  productsScanned: 0,
  isActive: false,
  summary: null,
  activeSessions: [],
  isLoading: false,
};

/** Empties the state, but for the flag of what is still running. */
export const cleared = ({ isLoading }: SessionState): SessionState => ({ ...NO_SESSION, isLoading });

/** Whole minutes since an instant, by this phone's clock. */
export const minutesSince = (startedAt: string, now = Date.now()) =>
  Math.max(0, Math.floor((now - Date.parse(startedAt)) / 60_000)) || 0;

export const sessionOfEntry = (entry: ActiveSessionEntry): CurrentSession => ({
  sessionId: entry.id,
  sessionNumber: entry.session_number || null,
  opportunityId: entry.opportunity_id || null,
  customerId: entry.customer_id || null,
  customerCode: entry.customer_code || null,
  customerName: entry.customer_name || null,
  customerPhone: entry.customer_phone || null,
  startedAt: entry.started_at || null,
  durationMinutes: entry.started_at ? minutesSince(entry.started_at) : 0,
  productsScanned: entry.products_scanned || 0,
  isActive: true,
});

/**
 * The state after the backend was asked for the current session (`answer`) and the list of active ones. The session that the employee is
 * serving stays the current one, even if the front desk has opened a newer one. Once it has ended, the one that the backend names takes its
 * place.
 */
export function afterCheck(
  state: SessionState,
  served: string | null,
  answer: ActiveSessionCheck,
  sessions: ActiveSessionEntry[],
): SessionState {
  if (!answer.has_active_session || !answer.session_id) return cleared(state);
  const entry =
    sessions.find(({ id }) => id === served) ?? sessions.find(({ id }) => id === answer.session_id);
  const current =
    entry?.id === answer.session_id || !entry ? namedSession(state, answer, entry) : sessionOfEntry(entry);
  return {
    ...state,
    ...current,
    activeSessions: sessions,
    summary: current.sessionId === state.sessionId ? state.summary : null,
  };
}

function namedSession(
  state: SessionState,
  answer: ActiveSessionCheck,
  entry?: ActiveSessionEntry,
): CurrentSession {
  const known = entry ? sessionOfEntry(entry) : customerOf(state, answer.customer_id);
  return {
    ...known,
    sessionId: answer.session_id ?? null,
    sessionNumber: known.sessionNumber || answer.session_number || null,
    opportunityId: known.opportunityId || answer.opportunity_id || null,
    customerId: known.customerId || answer.customer_id || null,
    startedAt: known.startedAt || answer.started_at || null,
    durationMinutes: answer.duration_minutes ?? 0,
    productsScanned: known.productsScanned || answer.products_scanned || 0,
    isActive: true,
  };
}

/** For a session that is missing in the list: the customer's details are kept if it is the same customer as before. */
const customerOf = (state: SessionState, customerId?: string | null): CurrentSession =>
  customerId && customerId === state.customerId
    ? {
        ...NO_SESSION,
        customerCode: state.customerCode,
        customerName: state.customerName,
        customerPhone: state.customerPhone,
      }
    : NO_SESSION;

/** The state of the tab "No customer yet": what is scanned now goes into a cart without a session. */
export const withoutCustomer = ({ activeSessions, isLoading }: SessionState): SessionState => ({
  ...NO_SESSION,
  activeSessions,
  isLoading,
});

/** The state after a session has ended. If it was the current one, there is none now. */
export const withoutSession = (state: SessionState, sessionId: string): SessionState =>
  state.sessionId === sessionId
    ? cleared(state)
    : { ...state, activeSessions: state.activeSessions.filter(({ id }) => id !== sessionId) };

/**
 * The carts to choose from: one for each customer whom the salesperson serves, and one for what has no customer yet. That one stays while it
 * is on the screen, also when its last line is removed, since the tabs are the only way to the others.
 */
export function cartTabs({ activeSessions, sessionId }: SessionState, hasLinesWithoutSession: boolean) {
  const sessions = activeSessions.map(({ id, customer_name, session_number }, index) => ({
    id,
    name: customer_name || `Session ${index + 1}`,
    number: session_number,
  }));
  return hasLinesWithoutSession || !sessionId
    ? [{ id: null, name: 'No customer yet', number: 'No session' }, ...sessions]
    : sessions;
}
