/*
 * Links an identity with one POST that carries the Cognito ID token, and turns failures into a
 * `LinkResult` instead of rejecting. Without a token nothing is sent and the employee has to sign
 * in again. A refusal takes its action from the HTTP status, and whatever throws on the way, such
 * as a timeout, means "retry".
 */
import { SUPABASE_URL } from './backend';
import { messageOf } from './failures';
import { cognitoGetIdToken } from './identity';
import { doorFailureAction, withTimeout } from './requests';

export type LinkResult =
  { ok: true; userId: string; bound: true } | { ok: false; action: 'retry' | 'sign-out'; message: string };

interface LinkReply {
  success?: unknown;
  userId?: string;
  bound?: unknown;
  error?: string;
}

/** Asks the backend to link the signed-in identity to the employee's `users` row. */
export async function bindSelf(): Promise<LinkResult> {
  try {
    const token = await cognitoGetIdToken();
    if (!token) return { ok: false, action: 'sign-out', message: 'Your session has expired. Sign in again.' };
    const response = await withTimeout(
      fetch(`${SUPABASE_URL}/functions/v1/create-cognito-user`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
        body: JSON.stringify({ action: 'bind-self' }),
      }),
      15_000,
      'account link',
    );
    // A body that is no JSON becomes an empty object, so that the status alone decides: a 502 with
    // an HTML page ends as "Could not link your sign-in (502)."
    const reply: LinkReply = await response.json().catch(() => ({}));
    if (response.ok && reply?.success === true && reply.userId && reply.bound === true)
      return { ok: true, userId: reply.userId, bound: true };
    return {
      ok: false,
      action: doorFailureAction(response.status),
      message: reply?.error || `Could not link your sign-in (${response.status}).`,
    };
  } catch (error) {
    return { ok: false, action: 'retry', message: messageOf(error, 'Network error') };
  }
}
