import { isRefusal } from '@/app/waiting/refusal';
import { CashNotRecorded, completeDelivery, type DeliveryCompletionInput } from '../proof/completeDelivery';
import { photoName, uploadPicture, uploadSignatureDataUrl } from '../proof/pictures';
import { enqueue } from '../proof/podQueue';

export interface Evidence {
  signature: string | null;
  photos: string[];
}

/** Uploads what `uploaded` (public addresses by picture) doesn't hold yet, and answers what is there and what is missing. */
export async function uploadEvidence(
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

/** Completes a note now. Where only its cash could not be recorded, that alone waits on the phone, and the answer says so. */
export async function completeOnline(
  input: DeliveryCompletionInput,
  deliveryNumber: string,
): Promise<{ isCashWaiting: boolean }> {
  const collected_at = input.collected_at ?? new Date().toISOString();
  try {
    await completeDelivery({ ...input, collected_at });
    return { isCashWaiting: false };
  } catch (error) {
    if (!(error instanceof CashNotRecorded) || isRefusal(error.cause)) throw error;
    await enqueue(
      {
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
      },
      { completedAs: error.completedAs, queuedAt: collected_at },
    );
    return { isCashWaiting: true };
  }
}
