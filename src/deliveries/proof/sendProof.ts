/*
 * Sends one queued proof and hands each finished step to the `note` callback, so that a later
 * attempt can skip it. The pictures go up first, because their addresses travel inside the
 * completion request; a proof that already carries `completedAs` skips them. If the completion
 * ends in `CompletedOtherwise`, cash in hand is recorded separately before the error goes on to
 * the caller.
 */
import { isRefusal, Refusal } from '@/app/waiting/refusal';
import {
  CompletedOtherwise,
  completeDelivery,
  type DeliveryCompletionInput,
  recordCash,
} from './completeDelivery';
import { isThere, photoName, signatureName, uploadPicture, uploadSignatureDataUrl } from './pictures';
import { cashOf, type Progress, type QueuedProof } from './podStore';

type Note = (progress: Progress) => Promise<void>;

/**
 * One sending of a proof, from where the last one stopped: pictures, completion, cash. Each step that is done goes to `note`
 * before the next begins. Answers the note's status.
 */
export async function attemptOnlineSubmit(proof: QueuedProof, note: Note): Promise<string> {
  const { completedAs } = proof;
  const evidence = completedAs ? {} : await uploadQueuedPictures(proof, note);
  const input = { ...completionOf(proof), ...evidence };
  try {
    const { status } = await completeDelivery(input, {
      completedAs,
      onCompleted: (status) => note({ completedAs: status }),
    });
    return status;
  } catch (error) {
    if (error instanceof CompletedOtherwise) {
      await note({ overtakenAs: error.status });
      // `cashOf` gives 0 unless cash was required, collected and has an amount, so nothing is
      // recorded without one. Recording it doesn't turn the failure into a success: the error is
      // still thrown below.
      if (proof.isCashInHand && cashOf(proof)) await recordLateCash(input, error, note);
    }
    throw error;
  }
}

/** The customer has paid, whoever completed the note. */
async function recordLateCash(input: DeliveryCompletionInput, late: CompletedOtherwise, note: Note) {
  // A refusal of the cash is joined to the first message, so that one error tells of both. Any
  // other failure passes unchanged. In both cases the note below is not reached, and the cash
  // doesn't count as recorded.
  await recordCash(input).catch((error) => {
    throw isRefusal(error) ? new Refusal(`${late.message}. ${error.message}`) : error;
  });
  await note({ isCashRecorded: true });
}

async function uploadQueuedPictures(proof: QueuedProof, note: Note) {
  const { deliveryId, companyId, signatureDataUrl, signatureFile } = proof;
  const uploaded = { ...proof.uploaded };
  // Goes by the picture's name: with photo 0 already in `uploaded`, only photo 1 is sent.
  const once = async (name: string, upload: () => Promise<string | undefined>) => {
    const url = uploaded[name] ?? (await upload());
    if (url && !uploaded[name]) {
      uploaded[name] = url;
      // The photos run side by side and share `uploaded`, so each note holds the addresses of
      // those that finished before it too.
      await note({ uploaded: { ...uploaded } });
    }
    return url;
  };
  const fromFile = (file: string, name: string) =>
    once(name, async () => ((await isThere(file)) ? uploadPicture(file, name, companyId) : undefined));

  const signature_url = signatureDataUrl
    ? await once(signatureName(deliveryId), () =>
        uploadSignatureDataUrl(signatureDataUrl, deliveryId, companyId),
      )
    : signatureFile && (await fromFile(signatureFile, signatureName(deliveryId)));
  const photos = proof.photoLocalUris.map((file, index) => fromFile(file, photoName(deliveryId, index)));
  // None may still be under way when the proof is sent again or its files are deleted.
  await Promise.allSettled(photos);
  // A failed upload rejects here, before any completion is sent. A file that is gone gives
  // undefined and is dropped: three photos with one missing leave two addresses.
  return { signature_url, photo_urls: (await Promise.all(photos)).filter((url) => url !== undefined) };
}

const completionOf = (proof: QueuedProof): DeliveryCompletionInput => ({
  delivery_id: proof.deliveryId,
  driver_id: proof.driverId,
  company_id: proof.companyId,
  invoice_id: proof.invoiceId,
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
