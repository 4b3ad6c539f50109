import { getCurrentUserId } from '@/app/backend/client';
import { objectsOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';

/** A record that a form has sent, and of which no answer came. */
export interface Unheard {
  id: string;
  what: string;
  user: string | null;
  at: number;
}

const MEANT_MS = 1_800_000;

/** Kept on the phone: who leaves the form or ends the app then, and soon enters the same again, means the same record. */
const unheard = storedValue('unheard-entries', ({ entries }) => ({
  entries: objectsOf<Unheard>(entries).filter(({ at }) => at > Date.now() - MEANT_MS),
}));

/** The user's own, the first one first. */
export async function unheardEntries(): Promise<Unheard[]> {
  const stored = await unheard.read().catch(() => null);
  return stored?.entries.filter(({ user }) => user === getCurrentUserId()) ?? [];
}

export async function noteUnheard(id: string, what: string) {
  const entry = { id, what, user: getCurrentUserId(), at: Date.now() };
  await unheard.change(({ entries }) => ({ entries: [...entries, entry] })).catch(console.error);
}

export async function forgetUnheard(id: string) {
  await unheard
    .change(({ entries }) => ({ entries: entries.filter((entry) => entry.id !== id) }))
    .catch(console.error);
}
