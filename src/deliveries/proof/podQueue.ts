import { getCurrentCompanyId } from '@/app/backend/client';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { owe, type Work } from '@/app/backend/once/owedWork';
import { withTimeout } from '@/app/backend/requests';
import { nowIso } from '@/app/backend/writing/changeTime';
import { isRefusal } from '@/app/waiting/refusal';
import { TIME_LIMIT } from '../requests';
import { deletePictures, keepPictures } from './pictures';
import {
  newQueueId,
  type PodSubmission,
  type Progress,
  podStore,
  type QueuedProof,
  without,
} from './podStore';
import { attemptOnlineSubmit } from './sendProof';

export type PodAnswer = { queued: false; status: string } | { queued: true; status?: undefined };

type Outcome =
  | { is: 'sent'; status: string }
  | { is: 'waiting'; error: unknown }
  | { is: 'refused'; error: unknown; completedAs?: string };

/** The entries that are being sent. */
const underWay = new Map<string, Promise<Outcome>>();
let isDraining = false;

/** What this run of the app has sent: a route that was read before knows nothing of it. */
export const sentProofs: QueuedProof[] = [];

/**
 * Stores the proof and then sends it, so that neither the network nor the end of the app can lose it. Throws when it could not
 * be stored, and when it is refused while the driver waits: nothing is kept then, since he still has it in the sheet.
 */
export async function submitPOD(proof: PodSubmission): Promise<PodAnswer> {
  const entry = await enqueue(proof);
  const outcome = await withTimeout(send(entry), TIME_LIMIT).catch(() => null);
  if (outcome?.is === 'sent') {
    drainPodQueue().catch((error) => console.warn('[podQueue] drain failed:', error));
    return { queued: false, status: outcome.status };
  }
  if (outcome?.is !== 'refused') return { queued: true };
  // Delivered it is; the cash stays among the refused proofs.
  if (outcome.completedAs) return { queued: false, status: outcome.completedAs };
  await discardRefusedProof(entry.id).catch(warnUnwritten);
  throw outcome.error;
}

/** Adds a proof to the queue; with `completedAs`, one of which only the cash is left to send. */
export async function enqueue(
  proof: PodSubmission,
  more?: Progress & { queuedAt?: string },
): Promise<QueuedProof> {
  const entry = {
    ...proof,
    id: newQueueId(),
    queuedAt: nowIso(),
    attempts: 0,
    ...more,
    ...(await keepPictures(proof)),
  };
  try {
    await askToBeSent(entry, () =>
      podStore.change((state) => ({ ...state, queue: [...state.queue, entry] })),
    );
  } catch (error) {
    await deletePictures(entry);
    throw error;
  }
  return entry;
}

/** From then on the app tries whenever it runs, whichever screen is open. */
async function askToBeSent({ id, companyId }: QueuedProof, store: () => Promise<unknown>) {
  const release = await owe({ kind: 'proof', id, companyId });
  try {
    await store();
  } finally {
    await release(false);
  }
}

/** Sends one proof as owed work. Answers whether it has left the queue. */
export async function finishProof({ id }: Work): Promise<boolean> {
  try {
    const entry = (await podStore.read()).queue.find((one) => one.id === id);
    return !entry || (await send(entry)).is !== 'waiting';
  } catch (error) {
    console.warn('[podQueue] read failed:', error);
    return false;
  }
}

/** Sends the signed-in company's proofs, the oldest first, until the network fails. One drain runs at a time. */
export async function drainPodQueue(): Promise<{ synced: number; remaining: number }> {
  let synced = 0;
  if (!isDraining) {
    isDraining = true;
    try {
      const tried = new Set<string>();
      for (;;) {
        const entry = (await pending()).find(({ id }) => !tried.has(id) && !underWay.has(id));
        if (!entry) break;
        tried.add(entry.id);
        const outcome = await send(entry);
        if (outcome.is === 'sent') synced += 1;
        // A server that fails on one proof may well take the next.
        if (outcome.is === 'waiting' && isNoNetwork(outcome.error)) break;
      }
    } finally {
      isDraining = false;
    }
  }
  return { synced, remaining: await getPendingPodCount() };
}

export const getPendingPodCount = async () => (await pending()).length;

async function pending(): Promise<QueuedProof[]> {
  const { queue } = await podStore.read();
  return queue
    .filter(({ companyId }) => companyId === getCurrentCompanyId())
    .sort((one, other) => Date.parse(one.queuedAt) - Date.parse(other.queuedAt));
}

function send(entry: QueuedProof): Promise<Outcome> {
  const sending = underWay.get(entry.id) ?? sendAndFile(entry).finally(() => underWay.delete(entry.id));
  underWay.set(entry.id, sending);
  return sending;
}

/** Never fails. Where the outcome can't be written the entry stays, and sending it again does no harm. */
async function sendAndFile(stored: QueuedProof): Promise<Outcome> {
  const { id } = stored;
  let entry = stored;
  try {
    const status = await attemptOnlineSubmit(entry, async (progress) => {
      entry = { ...entry, ...progress };
      await podStore
        .change((state) => ({ ...state, queue: state.queue.map((one) => (one.id === id ? entry : one)) }))
        .catch(warnUnwritten);
    });
    sentProofs.push(entry);
    await podStore
      .change((state) => ({ ...state, queue: without(state.queue, id) }))
      .then(() => deletePictures(entry), warnUnwritten);
    return { is: 'sent', status };
  } catch (error) {
    if (!isRefusal(error)) return { is: 'waiting', error };
    console.warn(`[podQueue] POD for DN ${entry.deliveryId} was refused:`, error);
    return podStore
      .change(({ queue, refused }) => ({
        queue: without(queue, id),
        refused: [...without(refused, id), { ...entry, reason: messageOf(error) }],
      }))
      .then(
        (): Outcome => ({ is: 'refused', error, completedAs: entry.completedAs }),
        (unwritten): Outcome => ({ is: 'waiting', error: unwritten }),
      );
  }
}

const warnUnwritten = (error: unknown) => console.warn('[podQueue] persist failed:', error);

const findRefused = async (id: string) => (await podStore.read()).refused.find((entry) => entry.id === id);

/** Puts a refused proof back into the queue, and sends it. */
export async function retryRefusedProof(id: string): Promise<void> {
  const found = await findRefused(id);
  if (!found) return;
  const { reason: _, ...entry } = found;
  await askToBeSent(entry, () =>
    podStore.change(({ queue, refused }) => ({
      queue: [...without(queue, id), entry],
      refused: without(refused, id),
    })),
  );
  await drainPodQueue();
}

export async function discardRefusedProof(id: string): Promise<void> {
  let discarded: QueuedProof | undefined;
  await podStore.change((state) => {
    discarded = state.refused.find((entry) => entry.id === id);
    return { ...state, refused: without(state.refused, id) };
  });
  if (discarded) await deletePictures(discarded);
}
