import { getCurrentUserId } from '@/app/backend/client';
import { settle } from '@/app/backend/commit/commit';
import { objectsOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';

/** A record that a form has sent, and of which no answer came. */
interface Unanswered {
  id: string;
  what: string;
  user: string | null;
  at: number;
}

const KEPT_MS = 24 * 60 * 60 * 1000;

/** Kept on the phone for a day, since users leave the form, or the app is ended, and then enter the same again. */
const stored = storedValue('unanswered-entries', ({ entries }) => ({
  entries: objectsOf<Unanswered>(entries).filter(({ at }) => at > Date.now() - KEPT_MS),
}));

async function ownEntries(): Promise<Unanswered[]> {
  const { entries } = await stored.read().catch(() => ({ entries: [] }));
  return entries.filter(({ user }) => user === getCurrentUserId());
}

export async function noteUnanswered(id: string, what: string) {
  const entry = { id, what, user: getCurrentUserId(), at: Date.now() };
  await stored.change(({ entries }) => ({ entries: [...entries, entry] })).catch(console.error);
}

export async function forgetUnanswered(id: string) {
  if (!(await ownEntries()).some((entry) => entry.id === id)) return;
  await stored
    .change(({ entries }) => ({ entries: entries.filter((entry) => entry.id !== id) }))
    .catch(console.error);
}

/** What went out under this id, where only one thing other than this did. */
export async function earlierUnder(id: string, what: string): Promise<string | undefined> {
  const others = (await ownEntries()).filter((entry) => entry.id === id && entry.what !== what);
  return new Set(others.map((entry) => entry.what)).size === 1 ? others[0]?.what : undefined;
}

/**
 * Whether the same was entered before in a form that was left without an answer, and has been recorded. Where it hasn't, it never will
 * be: its request may still be on its way.
 */
export async function wasRecordedBefore(what: string, id: string): Promise<boolean> {
  const before = (await ownEntries()).find((entry) => entry.what === what && entry.id !== id);
  if (!before) return false;
  const isRecorded = (await settle(before.id)) !== null;
  await forgetUnanswered(before.id);
  return isRecorded;
}
