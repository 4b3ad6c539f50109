import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, updateAll } from '@/app/backend/commit/writes';
import { uploadDocumentToS3 } from '@/app/backend/files/uploads';
import { readFile } from '@/platform/files/readFile';

export interface Picture {
  address: string;
  fileName: string;
}

export const newPicture = (address: string): Picture => ({ address, fileName: `capture_${Date.now()}.jpg` });

/** Stores the picture's file and then the document's row, once under one `id`. The backend takes it up from there. */
export async function uploadCapture(companyId: string, id: string, { address, fileName }: Picture) {
  const stored = await uploadDocumentToS3(address, id, fileName);
  if (!stored.success) throw new Error(stored.error || 'S3 upload failed');
  console.log('📤 Document uploaded to S3:', stored.key);
  const entered = {
    id,
    company_id: companyId,
    file_name: fileName,
    file_path: `documents/${companyId}/${id}/${fileName}`,
    file_size: (await readFile(address)).length,
    mime_type: 'image/jpeg',
  };
  await commitRecord({ table: 'document_uploads', entered, subject: ['file_name'] }, [
    insert('document_uploads', { ...entered, status: 'pending' }),
  ]);
  console.log('📝 Document record created:', id);
}

/** Hands a stored document to the form that waits for it on a computer. */
export async function stampCaptureSession(companyId: string, sessionId: string, documentId: string) {
  const stamp = updateAll(
    'capture_sessions',
    { id: sessionId, company_id: companyId },
    { document_id: documentId, status: 'captured' },
  );
  const press = { on: ['capture_sessions', sessionId], typed: { stamp: documentId } } as const;
  const [stamped] = await commit<[number]>(press, [stamp]);
  if (!stamped) throw new Error('The form on your computer is no longer open');
}
