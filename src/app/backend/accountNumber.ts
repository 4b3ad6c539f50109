/**
 * Which sign-in an answer belongs to. The number rises whenever an account leaves the phone; whoever waits for an answer
 * remembers the number it started under and drops the answer when the number has moved on.
 */
let current = 0;
const listeners = new Set<() => void>();

export const accountNumber = () => current;

export function raiseAccountNumber() {
  current += 1;
  for (const listener of listeners) listener();
}

/** A test for "still the same account", fixed at the moment of the call. */
export function sameAccount(): () => boolean {
  const started = current;
  return () => started === current;
}

/** Calls back each time an account leaves the phone; answers the way to stop. */
export function onAccountLeft(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
