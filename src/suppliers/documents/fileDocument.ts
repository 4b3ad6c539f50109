import { S3_FOLDERS, uploadDocumentToS3 } from '@/app/backend/files/uploads';
import type { ChosenDocument } from '@/platform/files/pickers';
import { type DocumentForm, storedName } from './documentRules';
import { uploadSupplierDocument } from './documents';

/**
 * Uploads a supplier's document and records it. The file comes first, so that no row names a missing one. A second try with the
 * same `id` adds nothing.
 */
export async function fileDocument(supplierId: string, id: string, file: ChosenDocument, form: DocumentForm) {
  const stored = await uploadDocumentToS3(
    file.address,
    `${S3_FOLDERS.SUPPLIERS}/${supplierId}`,
    storedName(id, file.name),
    file.mimeType,
  );
  if (!stored.success) throw new Error(stored.error);
  return uploadSupplierDocument(
    {
      ...form,
      supplier_id: supplierId,
      name: form.name.trim() ? form.name : file.name,
      expiry_date: form.expiry_date.trim(),
      file_url: stored.url,
      file_name: file.name,
      file_size: file.size,
      mime_type: file.mimeType ?? 'application/octet-stream',
    },
    id,
  );
}
