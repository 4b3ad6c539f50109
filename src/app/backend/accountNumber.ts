/**
 * Which sign-in an answer belongs to. The number rises whenever an account leaves the phone; whoever waits for an answer
 * remembers the number it started under and drops the answer when the number has moved on.
 */
let current = 0;

export const accountNumber = () => current;

export function raiseAccountNumber() {
  current += 1;
}

/** A test for "still the same account", fixed at the moment of the call. */
export function sameAccount(): () => boolean {
  const started = current;
  return () => started === current;
}
