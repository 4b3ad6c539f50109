/*
 * Stores photos and documents in two steps: a backend function signs an upload address, then the
 * file's bytes go there in a PUT. Both kinds of upload pass through `requireCompanyId`, `presign`
 * and `send` in that order, and a failure on the way becomes a result with `success: false`.
 * `getDocumentDownloadUrl` needs just one function call for a stored key, and throws when it
 * fails. Function calls and PUTs run under `stopAtTimeout`, each kind with its own limit.
 */
import { FunctionsFetchError, FunctionsHttpError } from '@supabase/supabase-js';
import { readFile } from '@/platform/files/readFile';
import { supabase } from '../client';
import { messageOf, RequestFailed } from '../failures';
import { requireCompanyId } from '../ownCompany';
import { stopAtTimeout } from '../requests';
import { DOCUMENT_TYPES, IMAGE_TYPES } from './fileTypes';

export const S3_FOLDERS = {
  PRODUCTS: 'products',
  SUPPLIERS: 'suppliers',
  DOCUMENTS: 'documents',
  AVATARS: 'avatars',
  RECEIPTS: 'receipts',
  CATEGORIES: 'categories',
  WAREHOUSE: 'warehouse',
  INVENTORY: 'inventory',
  ATTENDANCE: 'attendance',
  DELIVERIES: 'deliveries',
  GRN: 'grn',
} as const;

/** `status` is that of the answer which said no, by which `isPassing` tells a refusal from a hiccup. */
type UploadResult =
  { success: true; url: string; key: string } | { success: false; error: string; status?: number };

/**
 * Undefined for failures that no HTTP answer caused, such as an empty file or a missing company.
 */
const statusOf = (error: unknown) => (error instanceof RequestFailed ? error.status : undefined);

/**
 * In milliseconds: half a minute for a function call, three minutes for the PUT that carries the
 * file.
 */
const PRESIGN_LIMIT = 30_000;
const UPLOAD_LIMIT = 180_000;

/** Files a photo under the signed-in company. The answer never throws; its `error` keeps the words of a lost network. */
export async function uploadImageToS3(
  address: string,
  folder: string = S3_FOLDERS.PRODUCTS,
  entityId?: string,
): Promise<UploadResult> {
  try {
    const companyId = requireCompanyId();
    const extension = extensionIn(address) ?? 'jpg';
    const mimeType = IMAGE_TYPES[extension] ?? 'image/jpeg';
    // No key is sent along: the function makes it from these parts and answers it, unlike for a
    // document.
    const target = await presign({ folder, companyId, extension, entityId, mimeType });
    // The type must be the one given to `presign`, since a signature may cover the header.
    await send(address, target.uploadUrl, mimeType);
    return { success: true, url: target.publicUrl, key: target.key ?? '' };
  } catch (error) {
    console.error('S3 upload failed:', error);
    return { success: false, error: messageOf(error, 'Failed to upload image'), status: statusOf(error) };
  }
}

/** No screen uses it yet. */
export const uploadMultipleImages = (addresses: string[], folder?: string): Promise<UploadResult[]> =>
  Promise.all(addresses.map((address) => uploadImageToS3(address, folder)));

/** Files a document under a key of its own choice, by which it is opened again. */
export async function uploadDocumentToS3(
  address: string,
  subfolder: string,
  fileName = '',
  /** Where the picker has named it; otherwise the extension tells. */
  knownType?: string,
): Promise<UploadResult> {
  try {
    const companyId = requireCompanyId();
    const extension = extensionIn(address) ?? extensionIn(fileName) ?? 'jpg';
    const mimeType =
      knownType ?? IMAGE_TYPES[extension] ?? DOCUMENT_TYPES[extension] ?? 'application/octet-stream';
    // `||` rather than `??`, because a missing name is an empty text here. The time in
    // milliseconds keeps captures apart.
    const name = fileName || `capture_${Date.now()}.${extension}`;
    // For example `documents/c1/doc-1/terms.docx`. The same name in the same subfolder gives the
    // same key again.
    const key = `${S3_FOLDERS.DOCUMENTS}/${companyId}/${subfolder}/${name}`;
    const { uploadUrl, publicUrl } = await presign({ companyId, key, mimeType });
    await send(address, uploadUrl, mimeType);
    return { success: true, url: publicUrl, key };
  } catch (error) {
    console.error('S3 document upload failed:', error);
    return { success: false, error: messageOf(error, 'Failed to upload document'), status: statusOf(error) };
  }
}

/** An address that opens a stored document for a while. */
export async function getDocumentDownloadUrl(filePath: string): Promise<string> {
  const answer = await callFunction<{ downloadUrl?: string }>(
    'get-download-url',
    { filePath },
    'download url request failed',
  );
  if (!answer?.downloadUrl) throw new Error('No download URL returned');
  return answer.downloadUrl;
}

const extensionIn = (address: string) => address.match(/\.([a-z0-9]+)(?:\?.*)?$/i)?.[1]?.toLowerCase();

interface Presigned {
  uploadUrl?: string;
  publicUrl?: string;
  key?: string;
  error?: string;
}

async function presign(file: Record<string, string | undefined>) {
  // Undefined members, such as a missing `entityId`, drop out when the body becomes JSON.
  const answer = await callFunction<Presigned>(
    's3-presign',
    { action: 'put', ...file },
    'presign request failed',
  );
  // An answer that counts as a success can still carry an error in its body.
  if (answer?.error) throw new Error(answer.error);
  // `key` may be missing without harm to a document upload, which uses its own.
  if (!answer?.uploadUrl || !answer.publicUrl) throw new Error('presign returned no URL');
  return { key: answer.key, uploadUrl: answer.uploadUrl, publicUrl: answer.publicUrl };
}

async function callFunction<Answer>(name: string, body: object, fallback: string): Promise<Answer | null> {
  // `invoke` answers its errors instead of throwing them, so they are sorted out below.
  const { data, error } = await stopAtTimeout(
    (signal) => supabase.functions.invoke<Answer>(name, { body, signal }),
    PRESIGN_LIMIT,
    name,
  );
  if (!error) return data;
  // Here `context` is the HTTP response; its status travels on in `RequestFailed` for `statusOf`
  // to find.
  if (error instanceof FunctionsHttpError)
    throw new RequestFailed(messageOf(error, fallback), error.context.status);
  // The client words every lost request alike; what went wrong stands behind it.
  throw new Error(messageOf(error instanceof FunctionsFetchError ? error.context : error, fallback));
}

async function send(address: string, uploadUrl: string, mimeType: string) {
  const bytes = await readFile(address);
  // Without this, a PUT of zero bytes could succeed and leave an empty object behind a good
  // result.
  if (!bytes.length) throw new Error('File read returned empty content');
  const response = await stopAtTimeout(
    (signal) =>
      fetch(uploadUrl, { method: 'PUT', headers: { 'Content-Type': mimeType }, body: bytes, signal }),
    UPLOAD_LIMIT,
    'upload',
  );
  // `fetch` resolves for a 403 or 500 too, so a refusal has to be thrown here.
  if (!response.ok) throw new RequestFailed(`S3 PUT failed: ${response.status}`, response.status);
}
