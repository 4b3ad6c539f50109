import { supabase } from '@/app/backend/client';
import { NothingWritten } from '@/app/backend/failures';
import { uploadDocumentToS3 } from '@/app/backend/files/uploads';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { readFile } from '@/platform/files/readFile';
import type { DocumentUploadRecord } from '../records';

export interface Picture {
  address: string;
  fileName: string;
}

export const newPicture = (address: string): Picture => ({ address, fileName: `capture_${Date.now()}.jpg` });

/** Stores the picture's file and then the document's row, once under one `id`. The backend takes it up from there. */
export async function uploadCapture(companyId: string, id: string, { address, fileName }: Picture) {
  const stored = await uploadDocumentToS3(address, id, fileName);
  if (!stored.success) throw new NothingWritten(stored.error || 'S3 upload failed');
  console.log('📤 Document uploaded to S3:', stored.key);
  const row = {
    id,
    company_id: companyId,
    file_name: fileName,
    file_path: `documents/${companyId}/${id}/${fileName}`,
    file_size: (await readFile(address)).length,
    mime_type: 'image/jpeg',
    status: 'pending',
  };
  await insertFromForm<DocumentUploadRecord>('document_uploads', row, {
    subject: ['file_name'],
    // It may be read by now.
    stamps: ['status'],
  });
  console.log('📝 Document record created:', id);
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
