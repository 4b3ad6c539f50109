import { supabase } from '@/app/backend/client';
import { isNoRow } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { trying } from '@/app/backend/requests';
import { insertRenumbering } from '@/app/backend/writing/insertRenumbering';
import { tenantToday } from '@/app/company/tenantClock';
import type { InvoiceRecord } from '../records';
import { generateInvoiceNumber } from './invoiceNumbers';
import { calculateInvoiceStatus } from './invoiceStatus';

type Given = 'company_id' | 'sales_order_id' | 'subtotal' | 'total';
type Optional =
  | 'customer_id'
  | 'customer_name'
  | 'invoice_date'
  | 'due_date'
  | 'discount_amount'
  | 'tax_amount'
  | 'paid_amount'
  | 'notes'
  | 'created_by'
  | 'operating_company_id';

type InvoiceInput = Pick<InvoiceRecord, Given> & Partial<Pick<InvoiceRecord, Optional>>;

/** Creates an invoice under the company's next number. Asked again with the same id, it answers the invoice that is there. */
export async function createInvoice(input: InvoiceInput, id = newId()): Promise<InvoiceRecord> {
  const paid = input.paid_amount || 0;
  const row = {
    id,
    company_id: input.company_id,
    sales_order_id: input.sales_order_id,
    subtotal: input.subtotal,
    total: input.total,
    invoice_date: input.invoice_date || tenantToday(),
    due_date: input.due_date || null,
    customer_id: input.customer_id || null,
    customer_name: input.customer_name || null,
    notes: input.notes || null,
    created_by: input.created_by || null,
    operating_company_id: input.operating_company_id || null,
    discount_amount: input.discount_amount || 0,
    tax_amount: input.tax_amount || 0,
    paid_amount: paid,
    waived_amount: 0,
    status: calculateInvoiceStatus(input.total, paid),
  };
  const invoice = await insertInvoice(row, () => generateInvoiceNumber(input.company_id));
  console.log(`Created invoice ${invoice.invoice_number} for order ${invoice.sales_order_id}`);
  return invoice;
}

/** Inserts the row under a number that it draws, and draws again when somebody else took that number meanwhile. */
export async function insertInvoice(
  row: Partial<InvoiceRecord> & { id: string },
  drawNumber: () => Promise<string>,
): Promise<InvoiceRecord> {
  return trying('create invoice', async () =>
    insertRenumbering<InvoiceRecord>(
      'invoices',
      'invoice_number',
      { ...row, invoice_number: await drawNumber() },
      drawNumber,
    ),
  );
}

export async function findInvoiceById(id: string): Promise<InvoiceRecord | null> {
  const { data, error } = await supabase.from('invoices').select().eq('id', id).single();
  if (error && !isNoRow(error)) console.error('Error finding invoice:', error);
  return data;
}
