import { failedTo } from '@/app/backend/failures';

/** Awaits a request that throws. Its failure is logged, and thrown again as "Failed to <do something>: <reason>". */
export async function asking<Answer>(doSomething: string, logAs: string, request: PromiseLike<Answer>) {
  try {
    return await request;
  } catch (error) {
    console.error(logAs, error);
    throw failedTo(doSomething, error);
  }
}

export const SEARCHED_COLUMNS = ['name', 'email', 'phone'] as const;
