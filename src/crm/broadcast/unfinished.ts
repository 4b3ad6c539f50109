import { getCurrentUserId } from '@/app/backend/client';
import { objectsOf } from '@/app/backend/looseValues';
import { nowIso } from '@/app/backend/nowIso';
import { storedValue } from '@/app/backend/storedValue';
import { deviceToday, localDate } from '@/app/company/tenantClock';
import type { Broadcast, BroadcastRecipient } from './whatsapp';

/** A broadcast that is being sent or was interrupted. */
interface UnfinishedBroadcast {
  id: string;
  what: string;
  at: string;
  /** The phone numbers that have not got the message yet. */
  left: string[];
}

/** Today's unfinished broadcasts. They are stored on the phone, since the app may be closed while it sends. */
const unfinished = storedValue('unfinished-broadcasts', ({ broadcasts }) => ({
  broadcasts: objectsOf<UnfinishedBroadcast>(broadcasts).filter(
    ({ at, left }) => Array.isArray(left) && localDate(new Date(at)) === deviceToday(),
  ),
}));

/** What makes two broadcasts of a day the same one: user, connection, template and audience. */
const contentKey = ({ connectionId, template, audience }: Broadcast) =>
  JSON.stringify([getCurrentUserId(), connectionId, template.id, audience]);

/**
 * Finds this broadcast among those that were interrupted earlier today. Answers it with the recipients who have not got it yet, or null.
 */
export async function findUnfinished(broadcast: Broadcast): Promise<(Broadcast & { at: string }) | null> {
  const what = contentKey(broadcast);
  const stored = await unfinished.read().catch(() => null);
  const earlier = stored?.broadcasts.find((other) => other.what === what);
  const recipients = broadcast.recipients.filter(({ phone }) => earlier?.left.includes(phone));
  return earlier && recipients.length ? { ...broadcast, id: earlier.id, at: earlier.at, recipients } : null;
}

/**
 * Stores who has not got the broadcast yet; an empty list removes it. When the phone can't store it, the broadcast continues all the same.
 */
export function storeRemaining(broadcast: Broadcast, recipients: Iterable<BroadcastRecipient>) {
  // Only used for a new entry. For a known one the stored `what` counts, since its user may have signed out meanwhile.
  const entry = { id: broadcast.id, what: contentKey(broadcast), at: nowIso() };
  const left = Array.from(recipients, ({ phone }) => phone);
  return unfinished
    .change(({ broadcasts }) => {
      const { what, at } = broadcasts.find(({ id }) => id === entry.id) ?? entry;
      const others = broadcasts.filter((other) => other.what !== what);
      return { broadcasts: left.length ? [...others, { ...entry, what, at, left }] : others };
    })
    .catch(console.error);
}
