import { getCurrentUserId } from '@/app/backend/client';
import { objectsOf } from '@/app/backend/looseValues';
import { nowIso } from '@/app/backend/nowIso';
import { storedValue } from '@/app/backend/storedValue';
import { deviceToday, localDate } from '@/app/company/tenantClock';
import type { Broadcast, BroadcastRecipient } from './whatsapp';

/** A broadcast that is being sent, or that broke off on the way. */
interface Begun {
  id: string;
  what: string;
  at: string;
  /** The numbers that it has not reached. */
  left: string[];
}

/** Kept on the phone, since the app may be ended while it sends. */
const begun = storedValue('unfinished-broadcasts', ({ broadcasts }) => ({
  broadcasts: objectsOf<Begun>(broadcasts).filter(
    ({ at, left }) => Array.isArray(left) && localDate(new Date(at)) === deviceToday(),
  ),
}));

/** One who sends the same template to the same people over the same connection on one day may mean the same broadcast. */
const whatOf = ({ connectionId, template, audience }: Broadcast) =>
  JSON.stringify([getCurrentUserId(), connectionId, template.id, audience]);

/** The same broadcast, begun earlier today and broken off, for those whom it has not reached. */
export async function findUnfinished(broadcast: Broadcast): Promise<(Broadcast & { at: string }) | null> {
  const what = whatOf(broadcast);
  const stored = await begun.read().catch(() => null);
  const earlier = stored?.broadcasts.find((other) => other.what === what);
  const recipients = broadcast.recipients.filter(({ phone }) => earlier?.left.includes(phone));
  return earlier && recipients.length ? { ...broadcast, id: earlier.id, at: earlier.at, recipients } : null;
}

/** Notes whom a broadcast has still to reach; nobody once it has ended. A storage that fails stops no broadcast. */
export function noteLeft(broadcast: Broadcast, recipients: Iterable<BroadcastRecipient>) {
  // Its user may have signed out meanwhile.
  const entry = { id: broadcast.id, what: whatOf(broadcast), at: nowIso() };
  const left = Array.from(recipients, ({ phone }) => phone);
  return begun
    .change(({ broadcasts }) => {
      const { what, at } = broadcasts.find(({ id }) => id === entry.id) ?? entry;
      const others = broadcasts.filter((other) => other.what !== what);
      return { broadcasts: left.length ? [...others, { ...entry, what, at, left }] : others };
    })
    .catch(console.error);
}
