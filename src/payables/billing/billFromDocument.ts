/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { tenantToday } from '@/app/company/tenantClock';
import { readReceiptLines } from '../bills/receiptLines';
import { postedAs, READY } from '../documents/postedAs';
import type { DocumentUploadRecord, VendorBillRecord } from '../records';
import { type BillDraft, billReceipt } from './billWrites';
import { findSupplierForBill } from './findSupplierByName';
import { matchSupplier } from './matchSupplier';
import { readInvoice } from './readInvoice';
import { readBillableReceipt } from './receiptToBill';
import { type CreatedBill, recordBill } from './recordBill';

interface FromDocument {
  document_id: string;
  supplier_id?: string;
  purchase_order_id?: string;
  goods_receipt_id?: string;
  /** Columns that the form sets itself. They win over what was read from the document. */
  overrides?: Partial<VendorBillRecord>;
}

/**
 * Makes a bill from a scanned invoice that has been read, and marks the document as posted. The bill waits for approval
 * whatever its amount. Throws when the document has a bill already or no supplier can be found.
 */
export const createVendorBillFromDocument = (
  companyId: string,
  request: FromDocument,
  id = newId(),
): Promise<CreatedBill> =>
  recordBill(
    companyId,
    { id, document_id: request.document_id, supplier_id: request.supplier_id, ...request.overrides },
    () => draftFromDocument(companyId, request, id),
  );

async function draftFromDocument(
  companyId: string,
  request: FromDocument,
  billId: string,
): Promise<BillDraft> {
  const receiptId = request.overrides?.goods_receipt_id ?? request.goods_receipt_id;
  const [document, receipt] = await Promise.all([
    readReadyDocument(companyId, request.document_id),
    receiptId ? prepareReceipt(companyId, receiptId, billId) : null,
  ]);
  const data = document.extracted_data ?? {};
  const invoice = readInvoice(data, tenantToday());
  const supplier_id =
    request.supplier_id || (await matchSupplier(companyId, data.vendor_name ?? '', findSupplierForBill));
  if (!supplier_id) throw new Error('Could not identify supplier. Please select manually.');
  const { status } = document;
  const posted = update(
    'document_uploads',
    { id: document.id, company_id: companyId },
    { set: postedAs('vendor_bills', billId), was: { status } },
  );

  return {
    row: {
      ...invoice.columns,
      company_id: companyId,
      supplier_id,
      purchase_order_id: request.purchase_order_id ?? null,
      goods_receipt_id: receiptId ?? null,
      document_id: document.id,
      status: 'pending_approval',
      approval_status: 'pending',
      source: 'document_ai',
      notes: `AI-extracted from ${document.file_name}. Confidence: ${Math.round((document.confidence_score ?? 0) * 100)}%`,
      ...request.overrides,
    },
    lines: invoice.lines,
    checks: [posted, ...(receipt?.checks ?? [])],
    links: receipt?.links ?? [],
  };
}

async function prepareReceipt(companyId: string, receiptId: string, billId: string) {
  const [receipt, lines] = await Promise.all([
    readBillableReceipt(companyId, receiptId),
    readReceiptLines(companyId, receiptId),
  ]);
  return billReceipt(receipt, lines, billId);
}

async function readReadyDocument(company_id: string, id: string) {
  const { data } = await supabase
    .from('document_uploads')
    .select()
    .match({ id, company_id })
    .maybeSingle<DocumentUploadRecord>()
    .throwOnError();
  if (!data) throw new Error('Document not found');
  if (!READY.includes(data.status)) throw new Error(`Document not ready. Status: ${data.status}`);
  return data;
}
