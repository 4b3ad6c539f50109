import { shiftIsoDate } from '@/app/company/tenantClock';
import { extractedAmounts, extractedLineTotal } from '../bills/amounts';
import type { ExtractedDocumentData } from '../records';
import { dateFault } from '../typedDate';

/** The columns and lines of a bill, from what was read of a scanned invoice. Throws what a reviewer has to correct first. */
export function readInvoice(data: ExtractedDocumentData, today: string) {
  const amounts = extractedAmounts(data);
  if (!amounts) throw new Error('Document extraction missing amount. Please review manually.');
  // Reviewers correct `document_date` and `document_number`, so these win over the fields that were read.
  const invoiceDate = data.document_date || data.invoice_date;
  const fault = dateFault(invoiceDate) ?? dateFault(data.due_date);
  if (fault) throw new Error(fault);
  const bill_date = invoiceDate || today;
  const payment_terms_days = data.payment_terms_days ?? 30;
  return {
    columns: {
      ...amounts,
      supplier_invoice_number: `${data.document_number || data.invoice_number || ''}`.trim() || null,
      supplier_invoice_date: invoiceDate || null,
      bill_date,
      due_date: data.due_date || shiftIsoDate(bill_date, payment_terms_days),
      payment_terms_days,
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
  };
}
