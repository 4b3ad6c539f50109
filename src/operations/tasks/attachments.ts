/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { ownCompany, ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { TaskAttachmentRecord } from './records';
import { addOne, deleteOne, readOne } from './taskRows';

const TABLE = 'task_attachments';
/**
 * Names the foreign key, so that the embedded user is the one in `uploaded_by`. The alias before
 * the colon becomes the record's `uploader` field.
 */
const WITH_UPLOADER = '*, uploader:users!task_attachments_uploaded_by_fkey(id, name)';

export const getTaskAttachments = (taskId: string) =>
  trying('fetch attachments', () =>
    readAll<TaskAttachmentRecord>(() =>
      supabase
        .from(TABLE)
        .select(WITH_UPLOADER)
        .match({ task_id: taskId, ...ownCompany() })
        .order('created_at', { ascending: false }),
    ),
  );

interface StoredFile {
  fileName: string;
  fileSize: number;
  fileType: string;
  storagePath: string;
}

/** Records a file that already lies in the bucket. */
export function createTaskAttachment(
  companyId: string,
  taskId: string,
  file: StoredFile,
  uploadedBy: string,
) {
  // Maps the file's camel-case fields to the table's columns. Nothing here checks that
  // `storagePath` exists, so upload first.
  const row = {
    company_id: companyId,
    task_id: taskId,
    file_name: file.fileName,
    file_size: file.fileSize,
    file_type: file.fileType,
    storage_path: file.storagePath,
    uploaded_by: uploadedBy,
  };
  // Passing `columns` makes `addOne` read the row back with its uploader. If that second read
  // fails, the plain row is answered, without `uploader`.
  return trying('create attachment', () =>
    addOne<TaskAttachmentRecord>(TABLE, row, { columns: WITH_UPLOADER }),
  );
}

/** The row goes first: a file without a row harms nobody, a row without its file does. */
export async function deleteTaskAttachment(attachmentId: string): Promise<void> {
  // The path has to be read before the delete, since afterwards no row is left to read it from.
  const { storage_path } = await trying('fetch attachment', () =>
    readOne<TaskAttachmentRecord>(TABLE, ownRow(attachmentId), 'storage_path'),
  );
  // An error here ends the function, so the file stays for as long as its row does.
  await trying('delete attachment', () => deleteOne(TABLE, ownRow(attachmentId)));
  if (!storage_path) return;
  const { error } = await supabase.storage.from('task-attachments').remove([storage_path]);
  // The row is already gone at this point, so the failure is logged and the caller still sees a
  // finished delete. The file is left in the bucket.
  if (error) console.warn(`Failed to delete file from storage: ${error.message}`);
}
