/** A no that sending again would not change: a procedure's own, or that of one of our rules. */
export class Refusal extends Error {}

/** A request that failed, with the HTTP status of its answer if it got one. */
export class RequestFailed extends Error {
  constructor(
    message: string,
    readonly status?: number,
    cause?: unknown,
  ) {
    super(message, { cause });
  }
}

/**
 * Whether work that waits on the phone may be given up: on a `Refusal`, and on a failure whose `status` is a 4xx other than
 * "too slow" and "too many". Everything else will pass, also what nobody has foreseen.
 */
export function isRefusal(error: unknown): boolean {
  if (error instanceof Refusal) return true;
  const status = Number((error as { status?: unknown } | null)?.status);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}
