import { useCallback, useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { sameAccount } from '../backend/accountNumber';
import { isNoNetwork } from '../backend/failures';
import { syncWithCognito } from '../signin/authState';
import { forgetAccount } from '../signin/forgetAccount';
import { cognitoGetCurrentUserFast, type IdentityUser, signInOver } from '../signin/identity';
import { endNotices, loadAccount } from '../signin/loadAccount';
import { store } from '../store';

const SESSION_CHECK_LIMIT = 15_000;
const NEXT_TRY_AFTER = 4_000;
/** Whoever wants to sign in later is left alone for so long. Coming back from the camera is a return to the app, too. */
const LATER_MS = 10 * 60_000;

/** With 'unanswered' and 'unsynced' the phone has a sign-in that can't be used because of the network. */
type Check = { is: 'running' | 'unanswered' | 'done' } | { is: 'unsynced'; error: string };

/**
 * Asks whether this phone still holds a sign-in and loads its account. The limit covers the question only; a late answer
 * still completes the check, unless a newer attempt has begun. Without a network it goes on trying by itself: work that waits
 * on the phone is sent only once the account is loaded.
 */
export function useSessionCheck() {
  const [attempt, setAttempt] = useState(0);
  const [check, setCheck] = useState<Check>({ is: 'running' });

  useEffect(() => {
    let current = true;
    let timer = setTimeout(() => {
      console.warn('⏱️ [ROOT] Cognito session check timed out after', SESSION_CHECK_LIMIT, 'ms');
      setCheck({ is: 'unanswered' });
    }, SESSION_CHECK_LIMIT);

    void cognitoGetCurrentUserFast()
      .then((identity) => {
        clearTimeout(timer);
        return current ? follow(identity) : undefined;
      })
      .catch((error): Check => {
        console.error('❌ [ROOT] Cognito session check failed:', error);
        return { is: isNoNetwork(error) && !isSignedIn() ? 'unanswered' : 'done' };
      })
      .then((outcome) => {
        if (!current || !outcome) return;
        clearTimeout(timer);
        setCheck(outcome);
        if (outcome.is !== 'done') timer = setTimeout(() => setAttempt(attempt + 1), NEXT_TRY_AFTER);
      });

    return () => {
      current = false;
      clearTimeout(timer);
    };
  }, [attempt]);

  useEffect(() => signInOver.subscribe(leaveWhenOver), []);

  const retry = useCallback(() => {
    console.log('🔄 [ROOT] User tapped retry');
    setCheck({ is: 'running' });
    setAttempt((count) => count + 1);
  }, []);

  return { check, retry };
}

async function follow(identity: IdentityUser | null): Promise<Check> {
  if (identity) {
    console.log('🔄 [ROOT] Cognito session found, syncing with Supabase:', identity.sub, identity.email);
    const sync = await loadAccount(identity);
    if (syncWithCognito.rejected.match(sync) && sync.meta.passing && !sync.meta.refused)
      return { is: 'unsynced', error: sync.payload ?? 'Sync failed' };
  } else {
    console.log('🔄 [ROOT] No Cognito session, showing login');
    leave();
  }
  return { is: 'done' };
}

const isSignedIn = () => store.getState().auth.isAuthenticated;

function leave() {
  if (isSignedIn()) forgetAccount();
  endNotices();
}

/** Leaves the open app once the employee agrees: a form may be half filled in, and saving needs no session. */
function leaveWhenOver() {
  if (!isSignedIn()) return;
  showAlert('Signed Out', 'Your session has expired. Sign in again.', [
    { text: 'Later', onPress: askAtReturn },
    { text: 'Sign In', onPress: leave },
  ]);
}

/** Asks again at a return to the app, since Home and the work queue can't load without a session. */
function askAtReturn() {
  const [same, answeredAt] = [sameAccount(), Date.now()];
  const returns = AppState.addEventListener('change', (state) => {
    if (state !== 'active' || Date.now() < answeredAt + LATER_MS) return;
    returns.remove();
    if (same()) leaveWhenOver();
  });
}
