import { supabase } from '@/app/backend/client';
import { update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { fetchSuppliersNamedLike } from '@/inventory/suppliers/supplierLookups';
import { extractedAmounts, extractedLineTotal } from '../bills/amounts';
import { readReceiptLines } from '../bills/receiptLines';
import { postedAs, READY } from '../documents/postedAs';
import type { DocumentUploadRecord, VendorBillRecord } from '../records';
import { dateFault } from '../typedDate';
import { billReceipt, readBillableReceipt } from './receiptToBill';
import { type BillDraft, type CreatedBill, recordBill } from './recordBill';

interface FromDocument {
  document_id: string;
  supplier_id?: string;
  purchase_order_id?: string;
  goods_receipt_id?: string;
  /** Laid over the new row. */
  overrides?: Partial<VendorBillRecord>;
}

/** Makes a bill of an extracted invoice, once. It waits for approval whatever its amount. */
export const createVendorBillFromDocument = (
  companyId: string,
  given: FromDocument,
  id = newId(),
): Promise<CreatedBill> =>
  recordBill(
    companyId,
    { id, document_id: given.document_id, supplier_id: given.supplier_id, ...given.overrides },
    () => draftFromDocument(companyId, given, id),
  );

async function draftFromDocument(companyId: string, given: FromDocument, billId: string): Promise<BillDraft> {
  const receiptId = given.overrides?.goods_receipt_id ?? given.goods_receipt_id;
  const [document, receipt] = await Promise.all([
    readReadyDocument(companyId, given.document_id),
    receiptId ? prepareReceipt(companyId, receiptId, billId) : null,
  ]);
  const data = document.extracted_data ?? {};
  const amounts = extractedAmounts(data);
  if (!amounts) throw new Error('Document extraction missing amount. Please review manually.');
  const supplier_id = given.supplier_id || (await matchSupplier(companyId, data.vendor_name ?? ''));
  if (!supplier_id) throw new Error('Could not identify supplier. Please select manually.');
  // A reviewer's corrections stand under the first names.
  const invoiceDate = data.document_date || data.invoice_date;
  const fault = dateFault(invoiceDate) ?? dateFault(data.due_date);
  if (fault) throw new Error(fault);
  const bill_date = invoiceDate || tenantToday();
  const payment_terms_days = data.payment_terms_days ?? 30;
  const { status } = document;
  const posted = update(
    'document_uploads',
    { id: document.id, company_id: companyId },
    { set: postedAs('vendor_bills', billId), was: { status } },
  );

  return {
    row: {
      ...amounts,
      company_id: companyId,
      supplier_id,
      supplier_invoice_number: data.document_number || data.invoice_number || null,
      supplier_invoice_date: invoiceDate || null,
      purchase_order_id: given.purchase_order_id ?? null,
      goods_receipt_id: receiptId ?? null,
      document_id: document.id,
      bill_date,
      due_date: data.due_date || shiftIsoDate(bill_date, payment_terms_days),
      payment_terms_days,
      status: 'pending_approval',
      approval_status: 'pending',
      source: 'document_ai',
      notes: `AI-extracted from ${document.file_name}. Confidence: ${Math.round((document.confidence_score ?? 0) * 100)}%`,
      ...given.overrides,
    },
    lines: (data.line_items ?? []).map((line) => ({
      description: line.description || 'Item',
      sku: line.sku ?? null,
      quantity: line.quantity ?? 1,
      unit: line.unit || 'pcs',
      unit_price: line.unit_price ?? line.amount ?? 0,
      tax_percent: line.tax_percent ?? 0,
      line_total: extractedLineTotal(line),
    })),
    checks: [posted, ...(receipt?.checks ?? [])],
    ties: receipt?.ties ?? [],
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

/** The one supplier of that name, else the one whose name holds its first word. Of several, none is guessed. */
async function matchSupplier(companyId: string, vendorName: string): Promise<string | null> {
  const wanted = vendorName.trim().toLowerCase();
  const [word] = wanted.split(' ');
  if (!word) return null;
  const near = await fetchSuppliersNamedLike(companyId, word);
  const named = near.filter(({ name }) => name.toLowerCase() === wanted);
  const [only, ...others] = named.length
    ? named
    : near.filter(({ name }) => name.toLowerCase().includes(word));
  return only && !others.length ? only.id : null;
}
