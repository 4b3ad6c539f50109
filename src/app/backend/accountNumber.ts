/**
 * Lets a service find out whether the same user is still signed in when an answer arrives. The number goes up whenever an account is
 * signed out:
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
