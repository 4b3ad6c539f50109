import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { update, updateAll, type Write } from '@/app/backend/commit/writes';
import { oneOf } from '@/app/backend/joinedRow';
import { dataOf, trying } from '@/app/backend/requests';
import { postedAs, READY } from '@/payables/documents/postedAs';
import type { DocumentUploadRecord } from '@/payables/records';
import { dotted } from '@/ui/words';
import { attempt, NEWEST_FIRST } from '../requests';

export const LINKABLE_DOCUMENT_TYPES = [
  'goods_received_note',
  'delivery_note',
  'purchase_invoice',
  'sales_invoice',
  'purchase_order',
  'credit_note',
  'debit_note',
  'unknown',
];

const COLUMNS = 'id, file_name, document_type, status, created_at, confidence_score, extracted_data';

export type ScannedDocument = Pick<
  DocumentUploadRecord,
  'id' | 'file_name' | 'document_type' | 'status' | 'created_at' | 'confidence_score' | 'extracted_data'
>;

/** The supplier and number that were read from the paper. By its file name, "capture_….jpg", nobody knows one scan from another. */
export const sourceOf = ({ extracted_data: data }: ScannedDocument) =>
  dotted(data?.vendor_name, data?.document_number || data?.invoice_number);

/** The newest supplier documents that have been read and have not become a record yet. */
export const getLinkableScannedDocuments = (companyId: string) =>
  attempt(companyId, 'Linkable scanned documents', 'load scanned documents', () =>
    dataOf<ScannedDocument[]>(
      supabase
        .from('document_uploads')
        .select(COLUMNS)
        .eq('company_id', companyId)
        .in('status', READY)
        .in('document_type', LINKABLE_DOCUMENT_TYPES)
        .is('posted_to_table', null)
        .order('created_at', NEWEST_FIRST)
        .order('id')
        .limit(30),
    ),
  );

export const getGRNLinkedDocument = (companyId: string, receiptId: string) =>
  attempt(companyId, 'GRN linked document', 'load the linked document', async () => {
    const receipt = await dataOf<{ document: ScannedDocument | null } | null>(
      supabase
        .from('goods_receipts')
        .select(`document:document_uploads!goods_receipts_linked_document_id_fkey(${COLUMNS})`)
        .match({ id: receiptId, company_id: companyId })
        .maybeSingle(),
    );
    return oneOf(receipt?.document);
  });

/** Links a document to a draft receipt, whose submission posts it. Null takes the link away. */
export async function linkScannedDocumentToGRN(companyId: string, id: string, documentId: string | null) {
  const change = { set: { linked_document_id: documentId }, was: { status: 'draft' } };
  await trying('link the scanned document', () =>
    commit({ on: ['goods_receipts', id], typed: { link: documentId } }, async ({ changed }) => {
      if (changed) throw new AlreadyRecorded('this receipt has already been submitted.');
      return [update('goods_receipts', { id, company_id: companyId }, change)];
    }),
  );
}

/** Ties the document to the receipt, unless it has become another record meanwhile. */
export const markLinkedDocumentPosted = (companyId: string, documentId: string, receiptId: string): Write =>
  updateAll(
    'document_uploads',
    { id: documentId, company_id: companyId, posted_to_table: null },
    postedAs('goods_receipts', receiptId),
  );
