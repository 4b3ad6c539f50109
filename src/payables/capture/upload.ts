import { commit } from '@/app/backend/commit/commit';
import { remove, updateAll, upsert } from '@/app/backend/commit/writes';
import { uploadDocumentToS3 } from '@/app/backend/files/uploads';
import { readFile } from '@/platform/files/readFile';

export interface Picture {
  address: string;
  fileName: string;
}

export const newPicture = (address: string): Picture => ({ address, fileName: `capture_${Date.now()}.jpg` });

/**
 * Writes the document's row under the `id`, then stores the picture's file: the backend may start reading when the file arrives. A row that
 * an earlier try has left is taken over.
 */
export async function uploadCapture(companyId: string, id: string, { address, fileName }: Picture) {
  const on = ['new', id] as const;
  const document = {
    id,
    company_id: companyId,
    file_name: fileName,
    file_path: `documents/${companyId}/${id}/${fileName}`,
    file_size: (await readFile(address)).length,
    mime_type: 'image/jpeg',
    status: 'pending',
  };
  await commit({ on, typed: document }, [upsert('document_uploads', document, ['id'])]);
  console.log('📝 Document record created:', id);
  const stored = await uploadDocumentToS3(address, id, fileName);
  if (!stored.success) {
    await commit({ on, typed: 'withdraw' }, [remove('document_uploads', { id })]).catch(console.error);
    throw new Error(stored.error || 'S3 upload failed');
  }
  console.log('📤 Document uploaded to S3:', stored.key);
}

/** Hands a stored document to the form that waits for it on a computer. */
export async function stampCaptureSession(sessionId: string, documentId: string) {
  const stamp = updateAll(
    'capture_sessions',
    { id: sessionId },
    { document_id: documentId, status: 'captured' },
  );
  const press = { on: ['capture_sessions', sessionId], typed: { stamp: documentId } } as const;
  const [stamped] = await commit<[number]>(press, [stamp]);
  if (!stamped) throw new Error('The form on your computer is no longer open');
}
