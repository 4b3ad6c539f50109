/*
 * Sends the identity's ID token to the account function and turns the outcome into either the
 * linked user's id or an advice to retry or sign out. No token means sign out, a refusal is judged
 * by its HTTP status, and a thrown error means retry.
 */
import { messageOf } from '../backend/failures';
import { doorFailureAction } from '../backend/requests';
import { askAccountFunction } from './accountFunction';
import { cognitoGetIdToken } from './identity';

type LinkResult =
  { ok: true; userId: string; bound: true } | { ok: false; action: 'retry' | 'sign-out'; message: string };

/** Asks the backend to link the signed-in identity to the employee's `users` row. */
export async function bindSelf(): Promise<LinkResult> {
  try {
    const token = await cognitoGetIdToken();
    if (!token) return { ok: false, action: 'sign-out', message: 'Your session has expired. Sign in again.' };
    const { ok, status, body } = await askAccountFunction(
      token,
      { action: 'bind-self' },
      15_000,
      'account link',
    );
    // Success by status alone is not enough; the answer must also confirm the link and name the
    // user.
    if (ok && body.success === true && body.userId && body.bound === true)
      return { ok: true, userId: body.userId, bound: true };
    return {
      ok: false,
      action: doorFailureAction(status),
      message: body.error ? String(body.error) : `Could not link your sign-in (${status}).`,
    };
  } catch (error) {
    return { ok: false, action: 'retry', message: messageOf(error, 'Network error') };
  }
}
