import { useCallback, useEffect, useState } from 'react';
import { forgetAccount } from '../signin/forgetAccount';
import { cognitoGetCurrentUserFast } from '../signin/identity';
import { endNotices, loadAccount } from '../signin/loadAccount';
import { store } from '../store';

const SESSION_CHECK_LIMIT = 15_000;

/**
 * Asks whether this phone still holds a sign-in and loads its account. The limit covers the question only; a late answer
 * still completes the check, unless a newer attempt has begun.
 */
export function useSessionCheck() {
  const [attempt, setAttempt] = useState(0);
  const [phase, setPhase] = useState<'checking' | 'timedOut' | 'done'>('checking');

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt checks anew
  useEffect(() => {
    let current = true;
    const timer = setTimeout(() => {
      console.warn('⏱️ [ROOT] Cognito session check timed out after', SESSION_CHECK_LIMIT, 'ms');
      setPhase('timedOut');
    }, SESSION_CHECK_LIMIT);

    const check = async () => {
      const identity = await cognitoGetCurrentUserFast();
      if (!current) return;
      clearTimeout(timer);
      if (identity) {
        console.log('🔄 [ROOT] Cognito session found, syncing with Supabase:', identity.sub, identity.email);
        await loadAccount(identity);
      } else {
        console.log('🔄 [ROOT] No Cognito session, showing login');
        const { isAuthenticated, error } = store.getState().auth;
        if (isAuthenticated && error) forgetAccount();
        if (!isAuthenticated || error) endNotices();
      }
    };

    check()
      .catch((error) => console.error('❌ [ROOT] Cognito session check failed:', error))
      .finally(() => {
        if (!current) return;
        clearTimeout(timer);
        setPhase('done');
      });

    return () => {
      current = false;
      clearTimeout(timer);
    };
  }, [attempt]);

  const retry = useCallback(() => {
    console.log('🔄 [ROOT] User tapped retry');
    setPhase('checking');
    setAttempt((count) => count + 1);
  }, []);

  return { phase, retry };
}
