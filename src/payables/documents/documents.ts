import { supabase } from '@/app/backend/client';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import type { DocumentUploadRecord } from '../records';

/** What every question about documents begins with. */
export const DOCUMENTS = 'documents';
export const ALREADY_POSTED = 'This document is already posted.';

/** The newest 100, and every older one that waits for a review. */
export async function fetchDocuments(companyId: string): Promise<DocumentUploadRecord[]> {
  const newestFirst = () =>
    supabase
      .from('document_uploads')
      .select()
      .eq('company_id', companyId)
      .order('created_at', { ascending: false });
  const [{ data: newest }, inReview] = await Promise.all([
    newestFirst().order('id').limit(100).throwOnError(),
    readAll<DocumentUploadRecord>(() => newestFirst().eq('status', 'review')),
  ]);
  const listed = new Set(newest.map(({ id }) => id));
  return [...newest, ...inReview.filter(({ id }) => !listed.has(id))];
}

export const fetchDocument = (documentId: string) =>
  readRow<DocumentUploadRecord>('document_uploads', ownRow(documentId));

/** Empties what was read from a document that is not posted. A posted one would come round to be posted again. */
export async function resetDocument(documentId: string, columns: Partial<DocumentUploadRecord>) {
  const { data } = await supabase
    .from('document_uploads')
    .update({
      document_type: null,
      extracted_data: null,
      confidence_score: null,
      processed_at: null,
      processing_time_ms: null,
      ...columns,
    })
    .match(ownRow(documentId))
    .neq('status', 'posted')
    .select('id')
    .throwOnError();
  if (!data.length)
    throw new Error('This document has been posted or deleted, so it is not processed again.');
}

/** The backend takes up a "pending" document by itself. */
export const queueDocument = (documentId: string) => resetDocument(documentId, { status: 'pending' });

export async function deleteDocument(documentId: string) {
  await supabase.from('document_uploads').delete().match(ownRow(documentId)).throwOnError();
}

/** A channel's name is free again only when the last one of that name has left. */
let leaving: Promise<unknown> = Promise.resolve();

/** Tells whenever the document may have changed, until stopped. */
export function followDocument(documentId: string, onChange: () => void): () => void {
  let following = true;
  const tell = () => following && onChange();
  const row = { schema: 'public', table: 'document_uploads', filter: `id=eq.${documentId}` };
  const joined = leaving.then(() =>
    supabase
      .channel(`document-${documentId}`)
      .on('postgres_changes', { ...row, event: 'UPDATE' }, tell)
      // What changed before the channel stood, or while it was broken, raised no event.
      .subscribe((state) => state === 'SUBSCRIBED' && tell()),
  );
  return () => {
    following = false;
    leaving = joined.then((channel) => supabase.removeChannel(channel)).catch(console.warn);
  };
}
