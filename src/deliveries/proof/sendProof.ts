import { completeNote, type DeliveryCompletionInput, recordCash } from './completeDelivery';
import { isThere, photoName, signatureName, uploadPicture, uploadSignatureDataUrl } from './pictures';
import { cashOf, type Progress, type QueuedProof } from './podStore';

/**
 * One sending of a proof, from where the last one stopped: pictures, completion, cash. Each step that is done goes to `note`
 * before the next begins. Answers the note's status.
 */
export async function attemptOnlineSubmit(
  proof: QueuedProof,
  note: (progress: Progress) => Promise<void>,
): Promise<string> {
  let status = proof.completedAs;
  if (!status) {
    const evidence = await uploadQueuedPictures(proof, note);
    status = await completeNote({ ...completionOf(proof), ...evidence });
    await note({ completedAs: status });
  }
  await recordCash(completionOf(proof));
  return status;
}

async function uploadQueuedPictures(proof: QueuedProof, note: (progress: Progress) => Promise<void>) {
  const { deliveryId, companyId, signatureDataUrl, signatureFile } = proof;
  const uploaded = { ...proof.uploaded };
  const once = async (name: string, upload: () => Promise<string | undefined>) => {
    const url = uploaded[name] ?? (await upload());
    if (url && !uploaded[name]) {
      uploaded[name] = url;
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
  return { signature_url, photo_urls: (await Promise.all(photos)).filter((url) => url !== undefined) };
}

const completionOf = (proof: QueuedProof): DeliveryCompletionInput => ({
  delivery_id: proof.deliveryId,
  driver_id: proof.driverId,
  company_id: proof.companyId,
  invoice_id: proof.invoiceId,
  receiver_name: proof.receiverName,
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
