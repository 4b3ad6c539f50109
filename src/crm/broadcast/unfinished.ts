import { useEffect, useState } from 'react';
import { getCurrentUserId } from '@/app/backend/client';
import { listOf, objectsOf } from '@/app/backend/looseValues';
import { storedValue } from '@/app/backend/storedValue';
import type { Broadcast } from './whatsapp';

const KEPT_MS = 7 * 24 * 60 * 60 * 1000;

/**
 * Broadcasts that are being sent or were cut off, with the recipients who haven't got the message yet. They are stored on the phone, since
 * the app may be closed while it sends.
 */
const unfinished = storedValue('unfinished-broadcasts', ({ broadcasts }) => ({
  broadcasts: objectsOf<Broadcast>(broadcasts).filter(
    ({ at, recipients }) => listOf(recipients).length && Date.parse(at) > Date.now() - KEPT_MS,
  ),
}));

/** Stores who has not got the broadcast yet; an empty list removes it. When the phone can't store it, the broadcast continues all the same. */
export const storeRemaining = (broadcast: Broadcast, recipients: Iterable<string>) =>
  unfinished
    .change(({ broadcasts }) => {
      const rest = { ...broadcast, recipients: [...recipients] };
      const others = broadcasts.filter(({ id }) => id !== broadcast.id);
      return { broadcasts: rest.recipients.length ? [...others, rest] : others };
    })
    .catch(console.error);

type Stored = Awaited<ReturnType<typeof unfinished.read>>;

/** A phone is shared: nobody is offered what a colleague has begun. */
const ownOf = ({ broadcasts }: Stored) => broadcasts.find(({ by }) => by === getCurrentUserId()) ?? null;

export const readUnfinished = () => unfinished.read().then(ownOf);

/** The rest of the user's broadcast, as it changes; null when everybody has got it. */
export function useUnfinished(): Broadcast | null {
  const [rest, setRest] = useState<Broadcast | null>(null);
  useEffect(() => {
    readUnfinished().then(setRest, console.error);
    return unfinished.subscribe((stored) => setRest(ownOf(stored)));
  }, []);
  return rest;
}
