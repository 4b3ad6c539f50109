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

/** An or-condition: one of the columns holds the text, which must be clean search text. */
export const holdsText = (columns: readonly string[], text: string) =>
  columns.map((column) => `${column}.ilike.%${text}%`).join(',');

export const SEARCHED_COLUMNS = ['name', 'email', 'phone'] as const;
