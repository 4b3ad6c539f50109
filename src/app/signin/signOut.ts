import { raiseAccountNumber } from '../backend/accountNumber';
import { withTimeout } from '../backend/requests';
import { deactivatePushToken } from '../notifications/pushRegistration';
import { store } from '../store';
import { forgetAccount } from './forgetAccount';
import { cognitoSignOut } from './identity';

const REGISTRATION_LIMIT = 3000;

/**
 * Ends the sign-in on this phone: first the pushes, while the user is still known, then the identity, then whatever the app has
 * read for the user. `farewell` is waited for before the last step, while the user still sees the signed-in app.
 */
export async function signOut(farewell?: () => Promise<unknown>): Promise<void> {
  raiseAccountNumber();
  await endPushes();
  cognitoSignOut();
  await farewell?.();
  forgetAccount();
}

/** Gives up after some seconds without a network: the next user's registration then ends this one. */
async function endPushes() {
  const userId = store.getState().auth.user?.id;
  if (!userId) return;
  try {
    await withTimeout(deactivatePushToken(userId), REGISTRATION_LIMIT, 'push deactivation');
  } catch (error) {
    console.warn('🔔 [Notif] Signing out without ending the push registration:', error);
  }
}
