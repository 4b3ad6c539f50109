import { isEmptyAnswer, messageOf } from '@/app/backend/failures';

/** The services of a sale don't throw: they answer why something failed. */
interface FailedAnswer {
  success: false;
  error: string;
  /** Tells a refusal from a lost answer. */
  cause: unknown;
}

export function failedAnswer(error: unknown, fallback: string, logAs: string): FailedAnswer {
  console.error(logAs, error);
  const words = messageOf(error, isEmptyAnswer(error) ? 'No response from server' : fallback);
  return { success: false, error: words, cause: error };
}

/** Turns such an answer into an error again, for `tellFailure` and `useNewRecord`. */
export const failureOf = ({ error, cause }: { error?: string; cause?: unknown }, fallback: string) =>
  new Error(error || fallback, { cause });
