import { getCurrentCompanyId } from '@/app/backend/client';
import { Refused } from '@/app/backend/commit/errors';
import { isPassing, messageOf, RequestFailed } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { withTimeout } from '@/app/backend/requests';
import { readDeliveriesAgain } from '../notes/readDeliveriesAgain';
import { TIME_LIMIT } from '../requests';
import { takeProofIntoRoute } from '../route/routeStops';
import { completeDelivery, OnlyCashRecorded } from './completeDelivery';
import { deletePictures, keepPictures, type Pictures, uploadPictures } from './pictures';
import { cashOf, type PodState, type PodSubmission, podStore, type QueuedProof, without } from './podStore';

export type PodAnswer = { queued: false; status: string } | { queued: true; status?: undefined };

/**
 * Stores a proof of delivery on the phone and then sends it, so that neither a lost network nor the end of the app can lose it. What
 * could not be sent leaves with `sendWaitingProofs`.
 *
 * Throws when the proof could not be stored, and when it is refused while the driver waits: he still has it in the form, so nothing
 * is kept then.
 */
export async function submitPOD(proof: PodSubmission): Promise<PodAnswer> {
  const entry = await enqueue(proof);
  try {
    return { queued: false, status: await withTimeout(send(entry), TIME_LIMIT) };
  } catch (error) {
    if (isPassing(error)) return { queued: true };
    await discardRefusedProof(entry.id);
    throw error;
  }
}

/** Stores a proof to be sent by the next drain. */
export async function enqueue(proof: PodSubmission, queuedAt = nowIso()): Promise<QueuedProof> {
  const { signatureDataUrl: _, ...rest } = proof;
  const entry = { ...rest, ...(await keepPictures(proof)), id: newId(), queuedAt, uploaded: {} };
  try {
    await podStore.change((state) => ({ ...state, queue: [...state.queue, entry] }));
    return entry;
  } catch (error) {
    await deletePictures(entry);
    throw error;
  }
}

let isDraining = false;

/** Sends the signed-in company's proofs, the oldest first, until no answer comes. One drain runs at a time. */
export async function drainPodQueue(): Promise<{ synced: number; remaining: number }> {
  let synced = 0;
  if (!isDraining) {
    isDraining = true;
    try {
      // For all of them: without a network only the first is tried, and the phone may empty its cache before the others' turn.
      for (const entry of await pending()) await withKeptPictures(entry).catch(warnUnwritten);
      const tried = new Set<string>();
      for (;;) {
        const entry = (await pending()).find(({ id }) => !tried.has(id) && !underWay.has(id));
        if (!entry) break;
        tried.add(entry.id);
        try {
          await send(entry);
          synced += 1;
        } catch (error) {
          // Stops without a network. After an error of the service the next proof is tried, since only this one's pictures may
          // be at fault.
          if (isPassing(error) && !(error instanceof RequestFailed)) break;
        }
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

const underWay = new Map<string, Promise<string>>();

/**
 * Sends a proof and answers the note's new status. A refused proof moves from the queue to the refused ones, where the driver
 * can send it again or discard it. Either way the screens read their deliveries again.
 */
function send(entry: QueuedProof): Promise<string> {
  const sending =
    underWay.get(entry.id) ??
    withKeptPictures(entry)
      .then(sendAndFile)
      .finally(() => underWay.delete(entry.id));
  underWay.set(entry.id, sending);
  return sending;
}

/** What `withKeptPictures` has copied, by proof: for a further try, where the phone could not store it with the proof. */
const copies = new Map<string, Pictures>();

/**
 * Copies the pictures of a proof that an older version of the app has stored. Photos that can't be copied are sent from the cache, but
 * without its signature no proof is sent: it stays in the queue then.
 */
async function withKeptPictures({ signatureDataUrl, ...entry }: QueuedProof): Promise<QueuedProof> {
  const { id, signatureFile, photoLocalUris } = entry;
  if (signatureFile !== undefined) return entry;
  const copy = (photos: string[]) => keepPictures({ signatureDataUrl, photoLocalUris: photos });
  const kept =
    copies.get(id) ??
    (await copy(photoLocalUris).catch(async () => ({ ...(await copy([])), photoLocalUris })));
  copies.set(id, kept);
  await changeProof(id, () => ({ ...kept, signatureDataUrl: undefined })).catch(warnUnwritten);
  return { ...entry, ...kept };
}

async function sendAndFile(entry: QueuedProof): Promise<string> {
  const { id, companyId, deliveryId } = entry;
  try {
    const pictures = await uploadPictures(entry, (file, url) => noteUpload(id, file, url));
    const { status } = await complete(entry, pictures);
    takeProofIntoRoute(entry);
    // If the phone can't store this, the proof stays in the queue and is sent again. Its key keeps that from counting twice.
    await changeQueue((queue) => without(queue, id)).then(() => deletePictures(entry), warnUnwritten);
    void readDeliveriesAgain();
    return status;
  } catch (error) {
    // A sign-out during the upload makes requests fail too. That is not a refusal, so the proof stays in the queue.
    if (!isPassing(error) && companyId === getCurrentCompanyId()) {
      console.warn(`[podQueue] POD for DN ${deliveryId} was refused:`, error);
      // First, so that a stop that the office has closed doesn't look open for a moment.
      await readDeliveriesAgain();
      await podStore.change(({ queue, refused }) => ({
        queue: without(queue, id),
        refused: [
          ...without(refused, id),
          {
            ...entry,
            codCollected: entry.codCollected && !(error instanceof OnlyCashRecorded),
            reason: messageOf(error),
          },
        ],
      }));
    }
    throw error;
  }
}

/**
 * Completes the delivery under the proof's key. Where a request got lost and its repetition was refused, the backend takes nothing more
 * under that key, so that the first can't arrive after all. The proof is then sent under a new one.
 */
async function complete(entry: QueuedProof, pictures: object): ReturnType<typeof completeDelivery> {
  try {
    return await completeDelivery({ ...completionOf(entry), ...pictures }, entry.key ?? entry.id);
  } catch (error) {
    if (!(error instanceof Refused && error.code === 'settled')) throw error;
    const key = newId();
    await changeProof(entry.id, () => ({ key }));
    return complete({ ...entry, key }, pictures);
  }
}

const changeQueue = (change: (queue: PodState['queue']) => PodState['queue']) =>
  podStore.change((state) => ({ ...state, queue: change(state.queue) }));

const changeProof = (id: string, change: (proof: QueuedProof) => Partial<QueuedProof>) =>
  changeQueue((queue) => queue.map((one) => (one.id === id ? { ...one, ...change(one) } : one)));

const noteUpload = (id: string, file: string, url: string) =>
  changeProof(id, ({ uploaded }) => ({ uploaded: { ...uploaded, [file]: url } })).catch(warnUnwritten);

const warnUnwritten = (error: unknown) => console.warn('[podQueue] persist failed:', error);

const completionOf = (proof: QueuedProof) => ({
  delivery_id: proof.deliveryId,
  driver_id: proof.driverId,
  company_id: proof.companyId,
  receiver_name: proof.receiverName,
  delivery_notes: proof.notes,
  cod_amount: cashOf(proof),
  cod_payment_method: proof.codPaymentMethod ?? undefined,
  collected_at: proof.queuedAt,
  partial_delivery: proof.partialDelivery,
  delivered_items: proof.items?.map(({ itemId, qtyDelivered }) => ({
    item_id: itemId,
    qty_delivered: qtyDelivered,
  })),
  delivery_location_lat: proof.deliveryLocationLat,
  delivery_location_lng: proof.deliveryLocationLng,
});

/** Puts a refused proof back into the queue and sends it. A further refusal is read where the first one was. */
export async function retryRefusedProof(id: string): Promise<void> {
  let again: QueuedProof | undefined;
  await podStore.change(({ queue, refused }) => {
    again = refused.find((proof) => proof.id === id);
    return { queue: again ? [...queue, again] : queue, refused: without(refused, id) };
  });
  if (again) await send(again).catch(() => {});
}

export async function discardRefusedProof(id: string): Promise<void> {
  let discarded: QueuedProof | undefined;
  await podStore.change((state) => {
    discarded = state.refused.find((proof) => proof.id === id);
    return { ...state, refused: without(state.refused, id) };
  });
  if (discarded) await deletePictures(discarded);
}
