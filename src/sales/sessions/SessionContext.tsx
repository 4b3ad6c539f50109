/*
 * Connects the session store, which lives outside React, with the components. The provider creates
 * one store, tells it who is signed in, keeps its minutes current and publishes state and
 * operations as one value. Components read that value through `useSession`.
 */
import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useMemo,
  useState,
  useSyncExternalStore,
} from 'react';
import { useAppSelector } from '@/app/store';
import type { SessionState } from './sessionState';
import { createSessionStore, type SessionStore } from './sessionStore';

type Operations = Pick<
  SessionStore,
  | 'startSession'
  | 'endSession'
  | 'refreshSession'
  | 'loadSummary'
  | 'clearSession'
  | 'incrementProductsScanned'
  | 'switchSession'
  | 'openSession'
  | 'refreshActiveSessions'
>;

export interface SessionContextValue extends SessionState, Operations {
  hasMultipleSessions: boolean;
}

const SessionContext = createContext<SessionContextValue | null>(null);

/** Carries the signed-in employee's showroom session to every screen. */
export function SessionProvider({ children }: PropsWithChildren) {
  // The function is passed and not called, so React creates the store once for each mounted
  // provider.
  const [store] = useState(createSessionStore);
  const state = useSyncExternalStore(store.subscribe, store.get);
  const userId = useAppSelector(({ auth }) => (auth.isAuthenticated && auth.user?.id) || null);
  const { isActive, startedAt } = state;

  // What `userChanged` returns becomes the cleanup of this effect, run before the next user is
  // reported and on unmount.
  useEffect(() => store.userChanged(userId), [store, userId]);

  // Counts at once, since the first tick comes only after 60 seconds. A new `startedAt` restarts
  // the timer, and no timer runs without an active session.
  useEffect(() => {
    if (!isActive || !startedAt) return;
    store.recountMinutes();
    const timer = setInterval(store.recountMinutes, 60_000);
    return () => clearInterval(timer);
  }, [store, isActive, startedAt]);

  // State is spread after the store, so it wins where both have the same key.
  const value = useMemo(
    () => ({ ...store, ...state, hasMultipleSessions: state.activeSessions.length > 1 }),
    [store, state],
  );
  return <SessionContext value={value}>{children}</SessionContext>;
}

export function useSession(): SessionContextValue {
  const session = useContext(SessionContext);
  if (!session) throw new Error('useSession must be used within a SessionProvider');
  return session;
}

/** No screen uses it yet. Shows its children only during a showroom session. */
export function WithActiveSession({ children }: PropsWithChildren) {
  const { isLoading, isActive } = useSession();
  // While loading, neither this nor its counterpart shows anything, which avoids a flash of the
  // wrong one.
  return !isLoading && isActive ? children : null;
}

/** No screen uses it yet. Shows its children only while there is no showroom session. */
export function WithoutActiveSession({ children }: PropsWithChildren) {
  const { isLoading, isActive } = useSession();
  return !isLoading && !isActive ? children : null;
}
