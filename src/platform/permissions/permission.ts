/** A permission of the phone. "refused" can be asked for again; "blocked" can only be changed in the phone's settings. */
export type Permission = 'granted' | 'refused' | 'blocked';

export function permissionFrom(answer: { granted: boolean; canAskAgain: boolean }): Permission {
  if (answer.granted) return 'granted';
  return answer.canAskAgain ? 'refused' : 'blocked';
}
