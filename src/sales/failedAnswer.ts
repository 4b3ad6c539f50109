import { messageOf } from '@/app/backend/failures';

/** The services of a sale don't throw: they answer why something failed. */
interface FailedAnswer {
  success: false;
  error: string;
  /** Tells a refusal from a lost answer. */
  cause: unknown;
}

export function failedAnswer(error: unknown, fallback: string, logAs: string): FailedAnswer {
  console.error(logAs, error);
  return { success: false, error: messageOf(error, fallback), cause: error };
}

/** Turns such an answer into an error again, for `tellFailure` and `useNewRecord`. */
export const failureOf = ({ error, cause }: { error?: string; cause?: unknown }, fallback: string) =>
  new Error(error || fallback, { cause });
