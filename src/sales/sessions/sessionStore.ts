import { sameAccount } from '@/app/backend/accountNumber';
import { getCurrentUserId, hasCompanyAccess } from '@/app/backend/client';
import { listenerSet } from '@/app/backend/listeners';
import { nowIso } from '@/app/backend/nowIso';
import { storedValue } from '@/app/backend/storedValue';
import { deviceToday, localDate } from '@/app/company/tenantClock';
import { readCustomer } from '@/customers/service/customers';
import { readLinesOfToday } from '../cart/cart';
import { coalesced } from '../coalesced';
import { readActiveSession, readSessionsWith } from './activeSessions';
import type {
  SessionEndInput,
  SessionEndResult,
  SessionStartInput,
  SessionStartResult,
} from './sessionRecords';
import {
  afterCheck,
  cleared,
  minutesSince,
  NO_SESSION,
  type SessionState,
  sessionOfEntry,
  withoutCustomer,
  withoutSession,
} from './sessionState';
import { createSalesSession, endSalesSession, getSessionSummary } from './sessions';
import { type CustomersBySession, createVisits } from './visits';

interface StartInput extends Omit<SessionStartInput, 'salesmanWorkerId' | 'salesmanUserId'> {
  customerName?: string;
}

/** Without a session id the current session ends. */
type EndInput = Omit<SessionEndInput, 'sessionId'> & { sessionId?: string };

/**
 * Keeps the current session on the phone. After a restart it is on the screen before the backend has answered, so that what is scanned
 * on a slow network goes into its cart. The backend could only name the newest session, which may be another customer's.
 */
const keptSession = storedValue('served-session', (stored) => stored as KeptSession);

interface KeptSession {
  userId?: string | null;
  keptOn?: string;
  /** Only of a session in which somebody was served on that day, and not of one that was left open before. */
  state?: SessionState | null;
  visits?: CustomersBySession;
}

/** The signed-in employee's showroom session, and what can be done with it. The provider hands it to the screens. */
export function createSessionStore() {
  let state = NO_SESSION;
  let running = 0;
  /**
   * Counts how often a session was started, ended or switched to on this phone. When it rises during a `check`, the check is made again,
   * since the backend's answers may be older than that.
   */
  let sessionChanges = 0;
  /**
   * The day on which the current session was started, or last chosen or scanned for on this phone. A visit that was left open yesterday
   * gives way to the next customer.
   */
  let servedOn = '';
  const visits = createVisits();
  const listeners = listenerSet();

  function change(next: (before: SessionState) => SessionState) {
    const { sessionId, customerId } = state;
    state = next(state);
    if (state.sessionId !== sessionId || state.customerId !== customerId) keep();
    listeners.tell();
  }

  function keep() {
    const { sessionId, customerId } = state;
    if (sessionId && customerId) visits.remember(sessionId, customerId);
    const today = deviceToday();
    const served = servedOn === today ? state : null;
    const kept: KeptSession = {
      userId: getCurrentUserId(),
      keptOn: today,
      state: served,
      visits: visits.get(),
    };
    void keptSession.change(() => kept).catch(console.error);
  }

  /** For what the employee does on this phone: a start, a choice or a scan. */
  function serve(next: (before: SessionState) => SessionState) {
    sessionChanges += 1;
    servedOn = deviceToday();
    change(next);
    keep();
  }

  /** Reads the active sessions. Where the desk has ended a customer's session and sent them again, the cart comes along. */
  async function readSessions(wantedId: string | null) {
    const sessions = await readSessionsWith(wantedId);
    await visits.follow(sessions);
    return sessions;
  }

  async function whileLoading<T>(work: () => Promise<T>): Promise<T> {
    running += 1;
    change((before) => ({ ...before, isLoading: true }));
    try {
      return await work();
    } finally {
      running -= 1;
      change((before) => ({ ...before, isLoading: running > 0 }));
    }
  }

  /** Reads the employee's sessions and updates the state. After a failure the state stays as it was. */
  async function check(): Promise<void> {
    const same = sameAccount();
    const user = getCurrentUserId();
    const stillMine = () => same() && getCurrentUserId() === user;
    try {
      if (!state.sessionId) {
        const kept = await keptSession.read().catch((): KeptSession => ({}));
        const isOwnOfToday = stillMine() && kept.userId === user && kept.keptOn === deviceToday();
        if (isOwnOfToday) visits.restore(kept.visits);
        if (isOwnOfToday && kept.state?.sessionId && !state.sessionId) {
          servedOn = deviceToday();
          change(({ isLoading }) => ({ ...NO_SESSION, ...kept.state, isLoading }));
        }
      }
      const changesBefore = sessionChanges;
      const servedId = servedOn === deviceToday() ? state.sessionId : null;
      const [answer, sessions] = await Promise.all([
        readActiveSession(),
        readSessions(servedId).catch((error) => {
          console.error('Get active sessions error:', error);
          return null;
        }),
      ]);
      // The front desk may send a customer while the salesperson is scanning for one who has no session yet. The cart without a session
      // then stays on the screen.
      const hasLinesWithoutSession =
        !state.sessionId && !!answer.session_id && (await readLinesOfToday(null)).length > 0;
      if (!stillMine()) return;
      if (changesBefore !== sessionChanges) return await check();
      if (hasLinesWithoutSession)
        return change((before) => ({ ...before, activeSessions: sessions ?? before.activeSessions }));
      // The backend names another session than the one being served. Without the list of active ones we can't tell whether that one has
      // ended, so nothing changes.
      if (!sessions && answer.session_id && servedId && servedId !== answer.session_id) return;
      if (!answer.session_id) console.log('ℹ️ [SESSION] No active session found');
      const before = state;
      const after = afterCheck(before, servedId, answer, sessions ?? before.activeSessions);
      if (after.sessionId !== servedId) servedOn = localDate(new Date(after.startedAt ?? Date.now()));
      change(() => after);
      await completeCustomer(stillMine);
    } catch (error) {
      console.error('Check active session error:', error);
    }
  }

  /** Reads the customer's name and phone for a session that isn't in the list of active ones. */
  async function completeCustomer(stillMine: () => boolean) {
    const { sessionId, customerId, customerName, activeSessions } = state;
    if (!customerId || customerName || activeSessions.some(({ id }) => id === sessionId)) return;
    const data = await readCustomer(customerId).catch((error) =>
      console.error('👤 [SESSION] Customer fetch error:', error),
    );
    if (!data || !stillMine() || state.sessionId !== sessionId) return;
    change((before) => ({
      ...before,
      customerCode: data.code ?? null,
      customerName: data.name || 'Customer',
      customerPhone: data.phone ?? null,
    }));
  }

  let refresh = coalesced(() => whileLoading(check));

  return {
    get: () => state,
    subscribe: listeners.subscribe,

    /**
     * Called at sign-in and sign-out. Empties the state and starts a new check at once, without waiting for one that still runs for the
     * last employee.
     */
    userChanged(userId: string | null) {
      change(cleared);
      refresh = coalesced(() => whileLoading(check));
      if (!userId) return;
      if (getCurrentUserId() && hasCompanyAccess()) void refresh();
      else console.log('⏳ Waiting for user/company context to be set...');
    },

    recountMinutes() {
      const { startedAt, isActive } = state;
      if (isActive && startedAt)
        change((before) => ({ ...before, durationMinutes: minutesSince(startedAt) }));
    },

    startSession: ({ customerName, ...input }: StartInput): Promise<SessionStartResult> =>
      whileLoading(async () => {
        const same = sameAccount();
        const answer = await createSalesSession({
          ...input,
          continues: visits.sessionsOf(input.customerId).at(-1),
        });
        const { session_id } = answer;
        if (!answer.success || !session_id || !same()) return answer;
        // A second visit has a cart of its own, also once the first has ended.
        if (input.forceNew) visits.forget(...visits.sessionsOf(input.customerId));
        serve((before) => ({
          ...withoutCustomer(before),
          sessionId: session_id,
          sessionNumber: answer.session_number || null,
          opportunityId: answer.opportunity_id || null,
          customerId: answer.customer_id || null,
          customerName: customerName || null,
          startedAt: nowIso(),
          isActive: true,
        }));
        return answer;
      }),

    async endSession(input: EndInput): Promise<SessionEndResult> {
      const sessionId = input.sessionId ?? state.sessionId;
      if (!sessionId) return { success: false, error: 'No active session' };
      return whileLoading(async () => {
        const answer = await endSalesSession({ ...input, sessionId });
        if (!answer.success) return answer;
        visits.forget(sessionId);
        sessionChanges += 1;
        change((before) => withoutSession(before, sessionId));
        keep();
        return answer;
      });
    },

    refreshSession: () => refresh(),

    async loadSummary() {
      const { sessionId } = state;
      const summary = sessionId && (await getSessionSummary(sessionId));
      if (!summary || state.sessionId !== sessionId) return;
      change((before) => ({
        ...before,
        summary,
        productsScanned: summary.enquiries.total_scans ?? 0,
        durationMinutes: summary.session?.duration_minutes ?? 0,
      }));
    },

    clearSession: () => change(cleared),

    incrementProductsScanned: () =>
      serve((before) => ({ ...before, productsScanned: before.productsScanned + 1 })),

    /** Makes another of the active sessions the current one; null switches to the cart that has no customer yet. */
    switchSession(sessionId: string | null) {
      if (!sessionId) return serve(withoutCustomer);
      const entry = state.activeSessions.find(({ id }) => id === sessionId);
      if (!entry) return console.log('❌ [SESSION] Session not found:', sessionId);
      console.log('🔄 [SESSION] Switching to session:', entry.session_number);
      serve((before) => ({ ...before, ...sessionOfEntry(entry), summary: null }));
    },

    /**
     * Makes a session the current one, by its id or its customer's. It may be too new or too old for the list. Answers false when it has
     * ended or is another employee's.
     */
    async openSession(wantedId: string): Promise<boolean> {
      const same = sameAccount();
      const entry =
        state.activeSessions.find(({ id }) => id === wantedId) ??
        (await readSessions(wantedId)).find(
          ({ id, customer_id }) => id === wantedId || customer_id === wantedId,
        );
      if (!entry || !same()) return false;
      const others = state.activeSessions.filter(({ id }) => id !== entry.id);
      serve((before) => ({
        ...before,
        ...sessionOfEntry(entry),
        activeSessions: [...others, entry],
        summary: null,
      }));
      return true;
    },

    async refreshActiveSessions() {
      console.log('🔄 [SESSION] Refreshing all active sessions...');
      const same = sameAccount();
      try {
        const activeSessions = await readSessions(state.sessionId);
        if (same()) change((before) => ({ ...before, activeSessions }));
      } catch (error) {
        console.error('Failed to refresh active sessions:', error);
      }
    },
  };
}

export type SessionStore = ReturnType<typeof createSessionStore>;
