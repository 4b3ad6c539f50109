import { FunctionsFetchError, FunctionsHttpError } from '@supabase/supabase-js';
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { insert, mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';
import { withTimeout } from '@/app/backend/requests';
import { documentLook } from '../documents/documentLooks';
import { ALREADY_POSTED, changeDocument, fetchDocument, resetDocument } from '../documents/documents';
import type { DocumentStatus, DocumentUploadRecord, ExtractedDocumentData } from '../records';

const FUNCTION_LIMIT = 120_000;

export const hasErrorIssue = ({ validation_issues }: DocumentUploadRecord) =>
  !!validation_issues?.some(({ severity }) => severity === 'error');

function expectStatus({ status }: DocumentUploadRecord, expected: DocumentStatus, seen = status) {
  if (status === 'posted') throw new Error(ALREADY_POSTED);
  if (status !== expected && seen !== expected)
    throw new Error(`This document has changed meanwhile: it is now "${documentLook(status).label}".`);
}

/**
 * Changes a document that still has the status which the reviewer saw. `corrected` holds only the fields that the reviewer has
 * edited, so a colleague's corrections of other fields stay.
 */
const changeInStatus = (
  documentId: string,
  expected: DocumentStatus,
  typed: { corrected?: ExtractedDocumentData | null; [action: string]: unknown },
  columns: Partial<DocumentUploadRecord>,
  alongside?: Write[],
) =>
  changeDocument(
    documentId,
    typed,
    (document, seen) => {
      expectStatus(document, expected, seen);
      const { corrected } = typed;
      return {
        ...columns,
        ...(corrected && { extracted_data: { ...document.extracted_data, ...corrected } }),
      };
    },
    alongside,
  );

export async function approveDocument(
  documentId: string,
  notes: string,
  corrected: ExtractedDocumentData | null,
) {
  const approved = {
    status: 'validated',
    safe_to_post: true,
    reviewed_at: nowIso(),
    review_notes: notes || null,
  } as const;
  const log = insert('document_processing_logs', {
    document_id: documentId,
    step: 'manual_review',
    step_order: 99,
    output_json: { action: 'approve', review_notes: notes },
    success: true,
  });
  await changeInStatus(documentId, 'review', { approve: notes, corrected }, approved, [mayFail([log])]);
}

export const rejectDocument = (documentId: string, reason: string) =>
  changeInStatus(
    documentId,
    'review',
    { reject: reason },
    { status: 'rejected', safe_to_post: false, reviewed_at: nowIso(), review_notes: reason },
  );

export const saveCorrections = (documentId: string, corrected: ExtractedDocumentData | null) =>
  changeInStatus(documentId, 'validated', { corrected }, {});

interface Reply extends Pick<ExtractedDocumentData, 'linkedPO' | 'linkedGRN'> {
  success?: boolean;
  error?: string;
  message?: string;
}

/** Calls the backend function that reads and posts documents. Throws the reason that it gives. */
async function ask(action: 'reprocess' | 'post', document_id: string): Promise<Reply> {
  const { data, error } = await withTimeout(
    supabase.functions.invoke<Reply>('document-intelligence', { body: { document_id, action } }),
    FUNCTION_LIMIT,
    'document-intelligence',
  );
  if (!error) return data ?? {};
  const refusal: Reply | null =
    error instanceof FunctionsHttpError ? await error.context.json().catch(() => null) : null;
  const failure = error instanceof FunctionsFetchError ? error.context : error;
  throw new Error(messageOf(refusal?.error ?? refusal?.message, messageOf(failure)));
}

/** Has the backend make a bill from the document. Answers the order and receipt that it was linked to. */
export async function postDocument(documentId: string): Promise<Reply> {
  const document = await fetchDocument(documentId);
  expectStatus(document, 'validated');
  const { linkedPO, linkedGRN } = document.extracted_data ?? {};
  try {
    const reply = await ask('post', documentId);
    if (reply.success === false)
      throw new Error(messageOf(reply.error ?? reply.message, 'The document was not posted.'));
    return { linkedPO, linkedGRN, ...reply };
  } catch (error) {
    // The document may be posted although no answer came, or a colleague has posted it first.
    const now = await fetchDocument(documentId).catch(() => null);
    if (now?.status !== 'posted') throw error;
    return now.extracted_data ?? {};
  }
}

/**
 * Has the document read again. When the function refuses, the document stays "pending", and the backend reads it later by
 * itself.
 */
export async function reprocessDocument(
  documentId: string,
  onReset: () => void,
): Promise<'done' | 'running' | 'queued'> {
  const queue = () =>
    commit({ on: ['document_uploads', documentId], typed: 'queue' }, [
      updateAll('document_uploads', { ...ownRow(documentId), status: 'processing' }, { status: 'pending' }),
    ]);
  await resetDocument(documentId, {
    status: 'processing',
    normalized_data: null,
    validation_issues: null,
    ocr_time_ms: null,
    llm_time_ms: null,
    safe_to_post: false,
  });
  onReset();
  const reply = await ask('reprocess', documentId).catch(() => null);
  if (reply && reply.success !== false) return reply.success ? 'done' : 'running';
  await queue();
  return 'queued';
}
