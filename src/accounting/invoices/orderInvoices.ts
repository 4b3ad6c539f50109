import { supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { isNoRow } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf, trying } from '@/app/backend/requests';
import { sumBy } from '@/ui/amounts/sums';
import type { InvoiceRecord, TransactionRecord } from '../records';
import { isOwedInvoice } from './invoiceStatus';

/** Every invoice of an order, whole or split, cancelled ones too, oldest first. Throws when they can't be read. */
export async function readOrderInvoices(orderId: string, companyId?: string): Promise<InvoiceRecord[]> {
  const query = supabase
    .from('invoices')
    .select()
    .or(`sales_order_id.eq.${orderId},parent_sales_order_id.eq.${orderId}`);
  return dataOf((companyId ? query.eq('company_id', companyId) : query).order('created_at').order('id'));
}

/** The invoice that a transaction names, with all those of its order. */
export async function readInvoicesOf({
  company_id,
  invoice_id,
  sales_order_id,
}: Pick<Partial<TransactionRecord>, 'company_id' | 'invoice_id' | 'sales_order_id'>): Promise<
  InvoiceRecord[]
> {
  const ofOrder = sales_order_id ? await readOrderInvoices(sales_order_id, company_id) : [];
  if (!invoice_id || ofOrder.some(({ id }) => id === invoice_id)) return ofOrder;
  const named = supabase.from('invoices').select().match({ id: invoice_id, company_id });
  return [...ofOrder, ...(await dataOf<InvoiceRecord[]>(named))];
}

/** What the customer is invoiced for the order: without cancelled invoices and credit notes. Empty when the read fails. */
async function findInvoicesByOrderId(orderId: string, companyId?: string): Promise<InvoiceRecord[]> {
  try {
    return (await readOrderInvoices(orderId, companyId)).filter(isOwedInvoice);
  } catch (error) {
    console.error('Error finding invoices:', error);
    return [];
  }
}

const readOwnInvoice = (orderId: string) =>
  supabase
    .from('invoices')
    .select()
    .eq('sales_order_id', orderId)
    .neq('status', 'cancelled')
    .maybeSingle<InvoiceRecord>()
    .retry(true);

/** The invoice of the whole order; null when there is none or more than one. */
async function findInvoiceByOrderId(orderId: string): Promise<InvoiceRecord | null> {
  const { data, error } = await readOwnInvoice(orderId);
  if (error && !isNoRow(error)) console.error('Error finding invoice:', error);
  return data;
}

/**
 * Copies the status of the order's own invoice to the order. An order whose invoices are split among legal entities, or that has
 * several, keeps the status that it has.
 */
export function syncOrderPaymentStatus(orderId: string, invoices: InvoiceRecord[]): Write[] {
  const own = invoices.filter(
    ({ sales_order_id, status }) => sales_order_id === orderId && status !== 'cancelled',
  );
  const [invoice] = own;
  if (!invoice || own.length > 1) return [];
  const { status } = invoice;
  const payment_status = status === 'paid' || status === 'partial' ? status : 'unpaid';
  return [mayFail([updateAll('sales_orders', { id: orderId }, { payment_status, updated_at: nowIso() })])];
}

/**
 * No screen uses it yet.
 * Brings the order's invoice to the order's new amounts, with nothing paid. Receipts are not applied again.
 */
export async function resetInvoiceForOrderUpdate(
  orderId: string,
  total: number,
  subtotal: number,
  discountAmount: number,
  taxAmount: number,
): Promise<InvoiceRecord | null> {
  const invoice = await findInvoiceByOrderId(orderId);
  if (!invoice) return null;
  const edits = {
    total,
    subtotal,
    discount_amount: discountAmount,
    tax_amount: taxAmount,
    paid_amount: 0,
    status: 'unpaid',
  };
  return trying(
    'reset invoice',
    () => commitEdits<InvoiceRecord>({ table: 'invoices', match: { id: invoice.id }, edits }),
    'Error resetting invoice:',
  );
}

/** No screen uses it yet. */
export async function getTotalPaidForOrder(orderId: string) {
  const invoices = await findInvoicesByOrderId(orderId);
  return {
    totalPaid: sumBy(invoices, (invoice) => invoice.paid_amount),
    totalDue: sumBy(invoices, (invoice) => invoice.balance_due),
    invoiceCount: invoices.length,
  };
}

/** No screen uses it yet. */
export async function getOrderPaymentStatusMultiEntity(
  orderId: string,
): Promise<'paid' | 'partial' | 'unpaid'> {
  const invoices = await findInvoicesByOrderId(orderId);
  if (invoices.length && invoices.every(({ status }) => status === 'paid')) return 'paid';
  return invoices.some(({ paid_amount }) => paid_amount > 0) ? 'partial' : 'unpaid';
}
