import { getCurrentCompanyId } from '@/app/backend/client';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { takeInHand } from '@/app/backend/once/holding';
import { owe, type Work } from '@/app/backend/once/owedWork';
import { withTimeout } from '@/app/backend/requests';
import { isRefusal, Refusal } from '@/app/waiting/refusal';
import type { Coordinate } from '@/platform/location/position';
import { TIME_LIMIT } from '../requests';
import { deletePictures, keepPictures } from './pictures';
import {
  newQueueId,
  type PodState,
  type PodSubmission,
  podStore,
  type QueuedProof,
  without,
} from './podStore';
import { attemptOnlineSubmit } from './sendProof';

export type PodAnswer =
  /** With a refusal the goods are delivered, but the proof or its cash was not accepted and is kept among the refused. */
  | { queued: false; status: string; refusal?: string }
  | { queued: true; status?: undefined; refusal?: undefined };

type Outcome =
  | { is: 'sent'; status: string }
  | { is: 'waiting'; error: unknown }
  /** With a status the note is completed all the same. */
  | { is: 'refused'; error: unknown; status?: string };

/** Where the phone is, once that is found out. It never fails. */
type Position = Promise<Coordinate | undefined>;

/** The entries that are being sent. */
const underWay = new Map<string, Promise<Outcome>>();
let isDraining = false;

/** What this run of the app has sent: a route that was read before knows nothing of it. */
export const sentProofs: QueuedProof[] = [];

/**
 * Stores the proof and then sends it with its position, so that neither the network nor the end of the app can lose it. Throws
 * when it could not be stored, and when it is refused while the driver waits: nothing is kept then, since he still has it in the
 * form.
 */
export async function submitPOD(proof: PodSubmission, position?: Position): Promise<PodAnswer> {
  const { entry, end } = await store(proof);
  const sending = send(entry, position);
  await position;
  const outcome = await withTimeout(sending, TIME_LIMIT).catch(() => null);
  const isTold = outcome?.is === 'sent' || outcome?.is === 'refused';
  await end(isTold);
  if (!isTold) return { queued: true };
  if (outcome.is === 'sent') {
    drainPodQueue().catch((error) => console.warn('[podQueue] drain failed:', error));
    return { queued: false, status: outcome.status };
  }
  if (outcome.status) return { queued: false, status: outcome.status, refusal: messageOf(outcome.error) };
  await discardRefusedProof(entry.id).catch(warnUnwritten);
  throw outcome.error;
}

/** Adds a proof to the queue. */
export async function enqueue(proof: PodSubmission, queuedAt?: string): Promise<QueuedProof> {
  const { entry, end } = await store(proof, queuedAt);
  await end(false);
  return entry;
}

async function store(proof: PodSubmission, queuedAt = nowIso()) {
  const entry = { ...proof, id: newQueueId(), queuedAt, attempts: 0, ...(await keepPictures(proof)) };
  try {
    const end = await askToBeSent(entry, (state) => ({ ...state, queue: [...state.queue, entry] }));
    return { entry, end };
  } catch (error) {
    await deletePictures(entry);
    throw error;
  }
}

/** Once `end` is called with false, the app tries whenever it runs, whichever screen is open. */
async function askToBeSent({ id, companyId }: QueuedProof, change: (state: PodState) => PodState) {
  const end = await owe({ kind: 'proof', id, companyId });
  try {
    await podStore.change(change);
    return end;
  } catch (error) {
    await end(true);
    throw error;
  }
}

/** Sends one proof as owed work. Answers whether it has left the queue, and throws why it was refused. */
export async function finishProof({ id }: Work): Promise<boolean> {
  const state = await podStore.read().catch((error) => console.warn('[podQueue] read failed:', error));
  if (!state) return false;
  const entry = state.queue.find((one) => one.id === id);
  if (entry && (await send(entry)).is === 'waiting') return false;
  const refused = await findRefused(id);
  if (refused) throw new Refusal(`${refused.deliveryNumber}: ${refused.reason}`);
  return true;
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

function send({ id }: QueuedProof, position?: Position): Promise<Outcome> {
  const sending = underWay.get(id) ?? sendAlone(id, position).finally(() => underWay.delete(id));
  underWay.set(id, sending);
  return sending;
}

/** Never fails. A second tab of a browser leaves alone what the first is sending, and what it has sent. */
async function sendAlone(id: string, position?: Position): Promise<Outcome> {
  const letGo = await takeInHand(id);
  if (!letGo) return { is: 'waiting', error: new Error('Another tab is sending this proof') };
  try {
    const here = await position;
    if (here) await change(id, { deliveryLocationLat: here.latitude, deliveryLocationLng: here.longitude });
    const { queue } = await podStore.read();
    const entry = queue.find((one) => one.id === id);
    return entry ? await sendAndFile(entry) : { is: 'sent', status: 'delivered' };
  } catch (error) {
    return { is: 'waiting', error };
  } finally {
    letGo();
  }
}

/** Where the outcome can't be written the entry stays, and sending it again does no harm. */
async function sendAndFile(stored: QueuedProof): Promise<Outcome> {
  const { id } = stored;
  let entry = stored;
  try {
    const status = await attemptOnlineSubmit(entry, async (progress) => {
      entry = { ...entry, ...progress };
      await change(id, progress);
    });
    sentProofs.push(entry);
    await podStore
      .change((state) => ({ ...state, queue: without(state.queue, id) }))
      .then(() => deletePictures(entry), warnUnwritten);
    return { is: 'sent', status };
  } catch (error) {
    if (!isRefusal(error)) return { is: 'waiting', error };
    console.warn(`[podQueue] POD for DN ${entry.deliveryId} was refused:`, error);
    await podStore.change(({ queue, refused }) => ({
      queue: without(queue, id),
      refused: [...without(refused, id), { ...entry, reason: messageOf(error) }],
    }));
    return { is: 'refused', error, status: entry.completedAs ?? entry.overtakenAs };
  }
}

const change = (id: string, columns: Partial<QueuedProof>) =>
  podStore
    .change((state) => ({
      ...state,
      queue: state.queue.map((one) => (one.id === id ? { ...one, ...columns } : one)),
    }))
    .catch(warnUnwritten);

const warnUnwritten = (error: unknown) => console.warn('[podQueue] persist failed:', error);

const findRefused = async (id: string) => (await podStore.read()).refused.find((entry) => entry.id === id);

/** Puts a refused proof back into the queue, and sends it. Whoever asks for that has its cash in hand. */
export async function retryRefusedProof(id: string): Promise<void> {
  const found = await findRefused(id);
  if (!found) return;
  const { reason: _, ...proof } = found;
  const entry = { ...proof, isCashInHand: true };
  const end = await askToBeSent(entry, ({ queue, refused }) => ({
    queue: [...without(queue, id), entry],
    refused: without(refused, id),
  }));
  // A further refusal is read where the first one was.
  await end((await send(entry)).is !== 'waiting');
}

export async function discardRefusedProof(id: string): Promise<void> {
  let discarded: QueuedProof | undefined;
  await podStore.change((state) => {
    discarded = state.refused.find((entry) => entry.id === id);
    return { ...state, refused: without(state.refused, id) };
  });
  if (discarded) await deletePictures(discarded);
}
