/** "blocked" is refused for good: the system asks no more, and only its settings can change that. */
export type Permission = 'granted' | 'refused' | 'blocked';

export function permissionFrom(answer: { granted: boolean; canAskAgain: boolean }): Permission {
  if (answer.granted) return 'granted';
  return answer.canAskAgain ? 'refused' : 'blocked';
}
