import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import { nowIso } from '@/app/backend/writing/changeTime';
import { isRefusal } from '@/app/waiting/refusal';
import { CashNotRecorded, completeDelivery, type DeliveryCompletionInput } from '../proof/completeDelivery';
import { photoName, uploadPicture, uploadSignatureDataUrl } from '../proof/pictures';
import { enqueue, sentProofs } from '../proof/podQueue';
import { cashOf, type PodSubmission, podStore } from '../proof/podStore';
import { isCompleted } from '../statusRules';
import { readNoteState } from '../stops/noteState';

export interface Evidence {
  signature: string | null;
  photos: string[];
}

/** Uploads what `uploaded` (public addresses by picture) doesn't hold yet, and answers what is there and what is missing. */
export async function uploadPictures(
  noteId: string,
  companyId: string,
  { signature, photos }: Evidence,
  uploaded: Map<string, string>,
) {
  const once = async (picture: string, upload: () => Promise<string>) => {
    try {
      if (!uploaded.has(picture)) uploaded.set(picture, await upload());
    } catch (error) {
      console.error('Evidence upload failed:', error);
    }
    return uploaded.get(picture);
  };
  const [signature_url, ...urls] = await Promise.all([
    signature ? once(signature, () => uploadSignatureDataUrl(signature, noteId, companyId)) : undefined,
    ...photos.map((photo, index) =>
      once(photo, () => uploadPicture(photo, photoName(noteId, index), companyId)),
    ),
  ]);
  const photo_urls = urls.filter((url) => url !== undefined);
  return {
    urls: { signature_url, photo_urls },
    lacksSignature: !!signature && !signature_url,
    lackingPhotos: photos.length - photo_urls.length,
  };
}

/** Cash that was taken at the door, and counts if the completion that went with it has arrived. */
interface TakenCash extends Work {
  proof: PodSubmission;
  takenAt: string;
}

/** A completion that got no answer can still arrive for so long. */
const ARRIVES_WITHIN = 120_000;

/**
 * Completes a note now. Where only its cash could not be recorded, that alone waits on the phone, and the answer says so.
 * The cash is written down first, since the note may get completed without this phone hearing of it. A further try for the same
 * note takes the place of the last.
 */
export async function completeOnline(
  input: DeliveryCompletionInput,
  deliveryNumber: string,
): Promise<{ isCashWaiting: boolean }> {
  const takenAt = input.collected_at ?? nowIso();
  const proof = cashProof(input, deliveryNumber);
  const release = await owe<TakenCash>({
    kind: 'cash',
    id: input.delivery_id,
    companyId: input.company_id,
    proof,
    takenAt,
  });
  let isInDoubt = false;
  try {
    await completeDelivery({ ...input, collected_at: takenAt });
    // What the driver has said now holds for his earlier tries at this stop.
    await finishOwedWork({ cash: async () => true }, ({ id }) => id === input.delivery_id);
    return { isCashWaiting: false };
  } catch (error) {
    const lacksOnlyCash = error instanceof CashNotRecorded;
    isInDoubt = cashOf(proof) > 0 && !isRefusal(lacksOnlyCash ? error.cause : error);
    if (!lacksOnlyCash || !isInDoubt) throw error;
    await enqueue(proof, { completedAs: error.completedAs, queuedAt: takenAt });
    isInDoubt = false;
    return { isCashWaiting: true };
  } finally {
    await release(!isInDoubt);
  }
}

/** As owed work: queues the cash if its note turns out to be completed. Answers whether that is known by now. */
export async function finishCash({ id, companyId, proof, takenAt }: TakenCash): Promise<boolean> {
  if (!cashOf(proof)) return true;
  try {
    // The driver has since completed the stop from his route, with the cash as he named it there.
    const { queue } = await podStore.read();
    if ([...queue, ...sentProofs].some(({ deliveryId }) => deliveryId === id)) return true;
    const note = await readNoteState(id, companyId);
    if (!note || !isCompleted(note.status)) return Date.now() - Date.parse(takenAt) > ARRIVES_WITHIN;
    await enqueue(proof, { completedAs: note.status, queuedAt: takenAt });
    return true;
  } catch (error) {
    console.warn('Could not tell whether a delivery was completed:', error);
    return false;
  }
}

const cashProof = (input: DeliveryCompletionInput, deliveryNumber: string): PodSubmission => ({
  companyId: input.company_id,
  driverId: input.driver_id,
  deliveryId: input.delivery_id,
  deliveryNumber,
  invoiceId: input.invoice_id ?? null,
  receiverName: input.receiver_name,
  partialDelivery: input.partial_delivery,
  items: null,
  codRequired: true,
  codCollected: true,
  codAmount: input.cod_amount ?? null,
  codPaymentMethod: input.cod_payment_method ?? null,
  signatureDataUrl: null,
  photoLocalUris: [],
});
