import { getCurrentCompanyId, getCurrentUserId } from '@/app/backend';

/** Who acts, and for which company. Fails with a text fit for the user. */
export function getUserAndCompany(): { userId: string; companyId: string } {
  const userId = getCurrentUserId();
  if (!userId) throw new Error('Not authenticated');
  const companyId = getCurrentCompanyId();
  if (!companyId) throw new Error('No company association found');
  return { userId, companyId };
}

/** Runs a request that really stops at the limit. */
export async function abortAfter<T>(
  ms: number,
  request: (signal: AbortSignal) => PromiseLike<T>,
): Promise<T> {
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), ms);
  try {
    return await request(stop.signal);
  } finally {
    clearTimeout(timer);
  }
}

export const READ_LIMIT_MS = 15_000;
