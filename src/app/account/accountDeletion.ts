import { fallBackOn, isNoNetwork, SERVER_AWAY } from '../backend/failures';
import { withTimeout } from '../backend/requests';
import { askAccountFunction } from '../signin/accountFunction';
import { cognitoGetIdToken } from '../signin/identity';

const LIMIT = 30_000;
const LABEL = 'account deletion';

/** A refusal in the words that the employee reads. */
class AccountDeletionError extends Error {
  override readonly name = 'AccountDeletionError';

  constructor(
    message: string,
    /** The HTTP status of the answer; 401 when nobody is signed in. */
    readonly status: number,
  ) {
    super(message);
  }
}

/** Deletes the signed-in employee's own account. Once it returns, the sign-in is gone for good. */
export async function deleteOwnAccount(): Promise<void> {
  const token = await withTimeout(cognitoGetIdToken(), LIMIT, LABEL).catch(
    fallBackOn(isNoNetwork, () => {
      // Without the cause, which would read as a request whose answer got lost: nothing has been sent yet.
      throw new Error(SERVER_AWAY);
    }),
  );
  if (!token)
    throw new AccountDeletionError('Your session has expired. Sign in again, then delete your account.', 401);
  const question = { action: 'delete-own-account', initiatedFrom: 'mobile-android' };
  const { ok, status, body } = await askAccountFunction(token, question, LIMIT, LABEL);
  if (ok && body.success === true) return;
  const message =
    typeof body.error === 'string' && body.error ? body.error : `Account deletion failed (HTTP ${status}).`;
  throw new AccountDeletionError(message, status);
}
