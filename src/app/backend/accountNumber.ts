/**
 * Tells whether the user who asked for something is still signed in when the answer comes. The number rises whenever an account
 * leaves the phone:
 *
 *     const same = sameAccount();
 *     const answer = await …;
 *     if (!same()) return;
 */
let current = 0;

export const accountNumber = () => current;

export function raiseAccountNumber() {
  current += 1;
}

export function sameAccount(): () => boolean {
  const started = current;
  return () => started === current;
}
