import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { abortAfter } from '@/app/backend/requests';

/** Who acts, and for which company. Fails with a text fit for the user. */
export function getUserAndCompany(): { userId: string; companyId: string } {
  const userId = getCurrentUserId();
  if (!userId) throw new Error('Not authenticated');
  const companyId = getCurrentCompanyId();
  if (!companyId) throw new Error('No company association found');
  return { userId, companyId };
}

const NO_NETWORK = 'No internet connection. Please try again.';

/** Why something failed, in words for the user. */
export const explain = (error: unknown, fallback: string) =>
  isNoNetwork(error) ? NO_NETWORK : messageOf(error, fallback);

/** The failure that a service has answered in place of throwing it. */
export const failureOf = ({ error, cause }: { error?: string; cause?: unknown }, fallback: string) =>
  new Error(error || fallback, { cause });

const ANSWER_LIMIT_MS = 15_000;

/**
 * Calls a backend procedure and throws its refusal. The request really stops at the limit: a phone would otherwise wait for a
 * lost answer for ever.
 */
export async function callProcedure(name: string, params: object) {
  return abortAfter(ANSWER_LIMIT_MS, async (signal) => {
    const { data, error } = await supabase.rpc(name, params).abortSignal(signal);
    if (!error) return data;
    if (!signal.aborted && !isNoNetwork(error)) throw error;
    throw new Error(NO_NETWORK, { cause: error });
  });
}
