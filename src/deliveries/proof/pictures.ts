import { getCurrentCompanyId } from '@/app/backend/client';
import { S3_FOLDERS, uploadImageToS3 } from '@/app/backend/files/uploads';
import { Refusal, RequestFailed } from '@/app/waiting/refusal';
import { deleteFile } from '@/platform/files/deleteFile';
import { fileExists, keepFile } from '@/platform/files/keptFiles';
import type { PodSubmission, QueuedProof } from './podStore';

export const signatureName = (noteId: string) => `${noteId}-signature`;
export const photoName = (noteId: string, index: number) => `${noteId}-proof-${index}`;

/** The public address of the picture. It would be filed under whoever is signed in, so that must be the note's company. */
export async function uploadPicture(file: string, name: string, companyId: string): Promise<string> {
  if (getCurrentCompanyId() !== companyId) throw new Error('Another company is signed in');
  const upload = await uploadImageToS3(file, S3_FOLDERS.DELIVERIES, name);
  if (!upload.success) {
    const told = upload.status ? `The signature or a photo was not accepted (${upload.error})` : upload.error;
    throw new RequestFailed(told, upload.status);
  }
  return upload.url;
}

export async function keepSignature(dataUrl: string): Promise<string> {
  if (!dataUrl.startsWith('data:') || !dataUrl.split(',')[1]) throw new Refusal('Invalid signature data');
  return keepFile(dataUrl);
}

/** An upload takes a file, so the drawing is one for so long. */
export async function uploadSignatureDataUrl(
  dataUrl: string,
  noteId: string,
  companyId: string,
): Promise<string> {
  const file = await keepSignature(dataUrl);
  try {
    return await uploadPicture(file, signatureName(noteId), companyId);
  } finally {
    await deleteFile(file);
  }
}

type Pictures = Pick<QueuedProof, 'signatureDataUrl' | 'signatureFile' | 'photoLocalUris'>;

/** Copies the proof's pictures out of the cache, which the phone empties when it likes. Keeps all or none of those that exist. */
export async function keepPictures({ signatureDataUrl, photoLocalUris }: PodSubmission): Promise<Pictures> {
  const kept: Pictures = { signatureDataUrl: null, photoLocalUris: [] };
  try {
    if (signatureDataUrl) kept.signatureFile = await keepSignature(signatureDataUrl);
    for (const photo of photoLocalUris) {
      if (await isThere(photo)) kept.photoLocalUris.push(await keepFile(photo));
    }
    return kept;
  } catch (error) {
    await deletePictures(kept);
    throw error;
  }
}

/** A picture that is gone does not cost the proof. */
export async function isThere(file: string): Promise<boolean> {
  if (await fileExists(file)) return true;
  console.warn('[podQueue] a picture is gone:', file);
  return false;
}

export async function deletePictures({ signatureFile, photoLocalUris }: Pictures) {
  await Promise.all([...(signatureFile ? [signatureFile] : []), ...photoLocalUris].map(deleteFile));
}
