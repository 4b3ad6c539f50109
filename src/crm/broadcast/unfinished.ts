import { getCurrentUserId } from '@/app/backend/client';
import { objectsOf } from '@/app/backend/looseValues';
import { nowIso } from '@/app/backend/nowIso';
import { storedValue } from '@/app/waiting/storedValue';
import type { Broadcast } from './whatsapp';

/** A broadcast that has not reached everybody. By its id nobody gets it twice. */
interface Begun {
  id: string;
  what: string;
  at: string;
}

/** Kept on the phone, since the app may be ended while it sends. */
const begun = storedValue('unfinished-broadcasts', ({ broadcasts }) => ({
  broadcasts: objectsOf<Begun>(broadcasts),
}));

/** One who sends the same template to the same people over the same connection may mean the same broadcast. */
const whatOf = ({ connectionId, template, audience }: Omit<Broadcast, 'id' | 'recipients'>) =>
  JSON.stringify([getCurrentUserId(), connectionId, template.id, audience]);

/** A storage that fails stops no broadcast. */
const change = (update: (broadcasts: Begun[]) => Begun[]) =>
  begun.change(({ broadcasts }) => ({ broadcasts: update(broadcasts) })).catch(console.error);

export async function findUnfinished(broadcast: Omit<Broadcast, 'id' | 'recipients'>) {
  const what = whatOf(broadcast);
  const stored = await begun.read().catch(() => null);
  return stored?.broadcasts.find((earlier) => earlier.what === what);
}

export function noteBegun(broadcast: Broadcast) {
  const entry = { id: broadcast.id, what: whatOf(broadcast), at: nowIso() };
  return change((broadcasts) => [...broadcasts.filter(({ what }) => what !== entry.what), entry]);
}

export const noteEnded = (broadcast: Broadcast) =>
  change((broadcasts) => broadcasts.filter(({ id }) => id !== broadcast.id));
