import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { Refused } from '@/app/backend/commit/errors';
import { IMAGE_TYPES } from '@/app/backend/files/fileTypes';
import { newId } from '@/app/backend/ids';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { readFile } from '@/platform/files/readFile';
import type { GrnDocumentRecord, GrnDocumentType } from '../records';
import { attempt, NEWEST_FIRST } from '../requests';

const LABELS: Record<string, string> = {
  delivery_slip: 'Delivery Slip',
  packing_list: 'Packing List',
  invoice: 'Invoice',
  quality_certificate: 'Quality Certificate',
  photo: 'Photo',
  inspection_report: 'Inspection Report',
  other: 'Other',
} satisfies Record<GrnDocumentType, string>;

export const getGRNDocumentTypeLabel = (type: string) => LABELS[type] ?? type;

const GRN_DOC_MIME_TYPES = IMAGE_TYPES;

const bucket = () => supabase.storage.from('documents');

export interface EvidenceFile {
  document_type: GrnDocumentType;
  fileUri: string;
  fileName?: string;
  mimeType?: string;
  /**
   * When the file was picked, in milliseconds. It is part of the stored file's name, so that a second try finds the file of the
   * first.
   */
  pickedAt?: number;
}

interface EvidenceInput extends EvidenceFile {
  id?: string;
  goods_receipt_id: string;
  goods_receipt_item_id?: string;
  description?: string;
}

const grnDocExtension = (fileUri: string, fileName?: string) =>
  /\.([a-z0-9]+)(?:\?.*)?$/i.exec(fileName?.includes('.') ? fileName : fileUri)?.[1]?.toLowerCase() ?? 'jpg';

/**
 * Uploads a photo or paper that came with the goods, then records it. Both go by `id`, so a second try adds nothing. When the
 * row is refused, the file is deleted again.
 */
export async function uploadGRNDocument(companyId: string, userId: string | null, input: EvidenceInput) {
  requireCompany(companyId);
  const extension = grnDocExtension(input.fileUri, input.fileName);
  const contentType = input.mimeType || GRN_DOC_MIME_TYPES[extension] || 'application/octet-stream';
  const { id = newId(), pickedAt: now = Date.now() } = input;
  const path = `grn-documents/${companyId}/${input.goods_receipt_id}/${now}-${id.slice(0, 8)}.${extension}`;
  const bytes = await readFile(input.fileUri);
  if (!bytes.length) throw new Error('File read returned empty content');

  const upload = async () => {
    const { error } = await bucket().upload(path, bytes, {
      contentType,
      cacheControl: '3600',
      upsert: false,
    });
    // 409 means that an earlier try has stored the file.
    if (error && (error as { statusCode?: string }).statusCode !== '409') throw error;
  };
  await attempt(companyId, 'GRN document upload', 'upload GRN document', upload, 30_000);

  const entered = {
    id,
    company_id: companyId,
    goods_receipt_id: input.goods_receipt_id,
    goods_receipt_item_id: input.goods_receipt_item_id || null,
    document_type: input.document_type,
    file_name: input.fileName || input.fileUri.split('/').pop() || `evidence-${now}.${extension}`,
    file_url: path,
    file_size: bytes.length,
    mime_type: contentType,
    description: input.description || null,
    uploaded_by: userId,
  };
  return attempt(companyId, 'GRN document record', 'record GRN document', async () => {
    try {
      const entry = { table: 'grn_documents', entered, subject: ['file_url'] };
      return (await commitRecord<GrnDocumentRecord>(entry)).row;
    } catch (error) {
      // Only after a refusal is it certain that no row needs the file.
      if (error instanceof Refused) await bucket().remove([path]).catch(console.error);
      throw error;
    }
  });
}

export const getGRNDocuments = (companyId: string, receiptId: string) =>
  attempt(companyId, 'GRN documents', 'load GRN documents', () =>
    readAll<GrnDocumentRecord>(() =>
      supabase
        .from('grn_documents')
        .select()
        .match({ company_id: companyId, goods_receipt_id: receiptId })
        .order('uploaded_at', NEWEST_FIRST),
    ),
  );

/** An address that shows the stored file for an hour. */
export const getGRNDocumentUrl = async (path: string) =>
  attempt(requireCompany(), 'GRN document signed URL', 'sign GRN document URL', async () => {
    const { data, error } = await bucket().createSignedUrl(path, 3600);
    if (error) throw error;
    return data.signedUrl;
  });
