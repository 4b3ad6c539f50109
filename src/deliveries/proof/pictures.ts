import { getCurrentCompanyId } from '@/app/backend/client';
import { RequestFailed } from '@/app/backend/failures';
import { S3_FOLDERS, uploadImageToS3 } from '@/app/backend/files/uploads';
import { deleteFile } from '@/platform/files/deleteFile';
import { fileExists, keepFile } from '@/platform/files/keptFiles';
import type { QueuedProof } from './podStore';

export type Pictures = Pick<QueuedProof, 'signatureFile' | 'photoLocalUris'>;

/** Copies the proof's pictures out of the cache, which the phone empties when it likes: all that exist, or none. */
export async function keepPictures({
  signatureDataUrl,
  photoLocalUris,
}: Pick<QueuedProof, 'signatureDataUrl' | 'photoLocalUris'>): Promise<Pictures> {
  if (signatureDataUrl && !/^data:.*,./.test(signatureDataUrl)) throw new Error('Invalid signature data');
  const kept: Pictures = { signatureFile: null, photoLocalUris: [] };
  try {
    if (signatureDataUrl) kept.signatureFile = await keepFile(signatureDataUrl);
    for (const photo of photoLocalUris) {
      if (await isThere(photo)) kept.photoLocalUris.push(await keepFile(photo));
    }
    return kept;
  } catch (error) {
    await deletePictures(kept);
    throw error;
  }
}

export async function deletePictures({ signatureFile, photoLocalUris }: Pictures) {
  await Promise.all([...(signatureFile ? [signatureFile] : []), ...photoLocalUris].map(deleteFile));
}

/** Skips a picture that is no longer on the phone, so that the proof can still be sent. */
async function isThere(file: string): Promise<boolean> {
  if (await fileExists(file)) return true;
  console.warn('[podQueue] a picture is gone:', file);
  return false;
}

/**
 * Uploads the proof's pictures and answers their public addresses. `note` stores each address on the phone, so that a further
 * try uploads only the rest.
 */
export async function uploadPictures(
  { deliveryId, companyId, signatureFile, photoLocalUris, uploaded }: QueuedProof,
  note: (file: string, url: string) => Promise<unknown>,
) {
  async function upload(file: string, name: string): Promise<string | undefined> {
    const known = uploaded[file];
    if (known || !(await isThere(file))) return known;
    const url = await uploadPicture(file, `${deliveryId}-${name}`, companyId);
    await note(file, url);
    return url;
  }
  const signature_url = signatureFile ? await upload(signatureFile, 'signature') : undefined;
  const photo_urls: string[] = [];
  // One after the other: on a weak network they would share the line until all have run out of time, and none would ever arrive.
  for (const [index, file] of photoLocalUris.entries()) {
    const url = await upload(file, `proof-${index}`);
    if (url) photo_urls.push(url);
  }
  return { signature_url, photo_urls };
}

/**
 * Uploads a picture and answers its public address. The upload goes to the signed-in company, so it fails when that isn't the
 * note's.
 */
export async function uploadPicture(file: string, name: string, companyId: string): Promise<string> {
  if (getCurrentCompanyId() !== companyId) throw new Error('Another company is signed in');
  const upload = await uploadImageToS3(file, S3_FOLDERS.DELIVERIES, name);
  if (upload.success) return upload.url;
  const { error, status } = upload;
  throw status
    ? new RequestFailed(`The signature or a photo was not accepted (${error})`, status)
    : new Error(error);
}
