import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { insert } from '@/app/backend/commit/writes';
import { isNoRow, isPassing } from '@/app/backend/failures';
import { trying } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import type { InvoiceRecord } from '../records';
import { generateInvoiceNumber, numberIsFree } from './invoiceNumbers';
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

/** No screen uses it yet. Creates an invoice under the company's next number. */
export async function createInvoice(input: InvoiceInput): Promise<InvoiceRecord> {
  const press = { on: ['new', 'invoice'], typed: input, counts: always } as const;
  const [, invoice] = await trying('create invoice', () =>
    commit<[unknown, InvoiceRecord]>(press, async () => {
      const row = invoiceRow(input, await generateInvoiceNumber(input.company_id));
      return [numberIsFree(row.company_id, row.invoice_number), insert('invoices', row)];
    }),
  );
  return invoice;
}

/** The row that `invoices` gets for the input: a column that the input leaves out is null or 0, the date is today. */
export function invoiceRow(input: InvoiceInput, invoice_number: string) {
  const paid = input.paid_amount || 0;
  return {
    company_id: input.company_id,
    invoice_number,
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
}

/** No screen uses it yet. */
export async function findInvoiceById(id: string): Promise<InvoiceRecord | null> {
  const { data, error } = await supabase.from('invoices').select().eq('id', id).single();
  if (isPassing(error)) throw error;
  if (error && !isNoRow(error)) console.error('Error finding invoice:', error);
  return data;
}
