import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, remove, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import type { DocumentStatus, DocumentUploadRecord } from '../records';

/** The first part of the query keys under which documents are cached. */
export const DOCUMENTS = 'documents';
export const ALREADY_POSTED = 'This document is already posted.';

/** The newest 100, and every older one that waits for a review or, once approved, to be posted. */
export async function fetchDocuments(companyId: string): Promise<DocumentUploadRecord[]> {
  const newestFirst = () =>
    supabase
      .from('document_uploads')
      .select()
      .eq('company_id', companyId)
      .order('created_at', { ascending: false });
  const [{ data: newest }, waiting] = await Promise.all([
    newestFirst().order('id').limit(100).throwOnError(),
    readAll<DocumentUploadRecord>(() => newestFirst().in('status', ['review', 'validated'])),
  ]);
  const listed = new Set(newest.map(({ id }) => id));
  return [...newest, ...waiting.filter(({ id }) => !listed.has(id))];
}

export async function fetchDocument(documentId: string): Promise<DocumentUploadRecord> {
  const { data } = await supabase
    .from('document_uploads')
    .select()
    .match(ownRow(documentId))
    .single()
    .throwOnError();
  return data;
}

/**
 * Reads the document, works its changes out with `workOut` and stores them, in one commit. `typed` holds the user's action with all
 * that was entered for it. `workOut` also gets the status that the user has seen, where an earlier press of theirs, without an
 * answer, has moved the document on.
 */
export async function changeDocument(
  documentId: string,
  typed: object,
  workOut: (document: DocumentUploadRecord, seen?: DocumentStatus) => Partial<DocumentUploadRecord>,
  alongside: Write[] = [],
): Promise<void> {
  await commit({ on: ['document_uploads', documentId], typed }, async ({ earlier }) => {
    const document = await fetchDocument(documentId);
    const { status, extracted_data } = document;
    const [own] = (earlier?.answers ?? []) as Partial<Changed<DocumentUploadRecord>>[];
    const seen = own?.after?.status === status ? own.before?.status : undefined;
    const set = { ...workOut(document, seen), updated_at: nowIso() };
    return [
      update('document_uploads', ownRow(documentId), { set, was: { status, extracted_data } }),
      ...alongside,
    ];
  });
}

/**
 * Empties what was read from a document, so that it can be read again. Refuses a posted one, which would otherwise be posted
 * twice.
 */
export const resetDocument = (documentId: string, columns: Partial<DocumentUploadRecord>) =>
  changeDocument(documentId, { reset: columns }, ({ status }) => {
    if (status === 'posted') throw new Error(ALREADY_POSTED);
    return {
      document_type: null,
      extracted_data: null,
      confidence_score: null,
      processed_at: null,
      processing_time_ms: null,
      ...columns,
    };
  });

/** The backend takes up a "pending" document by itself. */
export const queueDocument = (documentId: string) => resetDocument(documentId, { status: 'pending' });

export async function deleteDocument(documentId: string) {
  await commit({ on: ['document_uploads', documentId], typed: 'delete' }, [
    remove('document_uploads', ownRow(documentId)),
  ]);
}

/** The removal of the previous channel. A new channel can take the same name only after it. */
let leaving: Promise<unknown> = Promise.resolve();

/** Calls `onChange` whenever the backend may have changed the document, until the answered function is called. */
export function followDocument(documentId: string, onChange: () => void): () => void {
  let following = true;
  const tell = () => following && onChange();
  const row = { schema: 'public', table: 'document_uploads', filter: `id=eq.${documentId}` };
  const joined = leaving.then(() =>
    supabase
      .channel(`document-${documentId}`)
      .on('postgres_changes', { ...row, event: 'UPDATE' }, tell)
      // Changes from before the connection, or while it was lost, raise no event. So each connection counts as a change.
      .subscribe((state) => state === 'SUBSCRIBED' && tell()),
  );
  return () => {
    following = false;
    leaving = joined.then((channel) => supabase.removeChannel(channel)).catch(console.warn);
  };
}
