import { supabase } from '@/app/backend/client';
import { uploadDocumentToS3 } from '@/app/backend/files/uploads';
import { newId } from '@/app/backend/ids';
import { insertOnce } from '@/app/backend/writing/insertOnce';
import { readFile } from '@/platform/files/readFile';
import { deleteDocument } from '../documents/documents';

/** One picture is one document, however often its upload is tried. */
export interface Capture {
  id: string;
  address: string;
  fileName: string;
}

export const newCapture = (address: string): Capture => ({
  id: newId(),
  address,
  fileName: `capture_${Date.now()}.jpg`,
});

/** Writes the document's row and then its file. The backend takes it up from there. */
export async function uploadCapture(companyId: string, { id, address, fileName }: Capture) {
  const row = {
    id,
    company_id: companyId,
    file_name: fileName,
    file_path: `documents/${companyId}/${id}/${fileName}`,
    file_size: (await readFile(address)).length,
    mime_type: 'image/jpeg',
    status: 'pending',
  };
  await insertOnce('document_uploads', row);
  console.log('📝 Document record created:', id);
  const stored = await uploadDocumentToS3(address, id, fileName);
  if (!stored.success) {
    await deleteDocument(id).catch(console.warn);
    throw new Error(stored.error || 'S3 upload failed');
  }
  console.log('📤 Document uploaded to S3:', stored.key);
}

/** Hands a stored document to the form that waits for it on a computer. */
export async function stampCaptureSession(companyId: string, sessionId: string, documentId: string) {
  const { data } = await supabase
    .from('capture_sessions')
    .update({ document_id: documentId, status: 'captured' })
    .match({ id: sessionId, company_id: companyId })
    .select('id')
    .throwOnError();
  if (!data.length) throw new Error('The form on your computer is no longer open');
}
