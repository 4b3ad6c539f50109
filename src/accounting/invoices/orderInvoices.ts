import { supabase } from '@/app/backend/client';
import { failedTo, isNoRow, isPassing } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/writing/changeTime';
import { sumBy } from '@/ui/amounts/sums';
import type { InvoiceRecord } from '../records';
import { isOwedInvoice } from './invoiceStatus';

/** Every invoice of an order, whole or split, cancelled ones too, oldest first. Throws when they can't be read. */
export async function readOrderInvoices(
  orderId: string,
  { companyId, retry = false }: { companyId?: string; retry?: boolean } = {},
): Promise<InvoiceRecord[]> {
  const query = supabase
    .from('invoices')
    .select()
    .or(`sales_order_id.eq.${orderId},parent_sales_order_id.eq.${orderId}`);
  const { data } = await (companyId ? query.eq('company_id', companyId) : query)
    .order('created_at')
    .order('id')
    .retry(retry)
    .throwOnError();
  return data;
}

/** What the customer is invoiced for the order: without cancelled invoices and credit notes. Empty when the read fails. */
export async function findInvoicesByOrderId(orderId: string, companyId?: string): Promise<InvoiceRecord[]> {
  try {
    return (await readOrderInvoices(orderId, { companyId })).filter(isOwedInvoice);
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
export async function findInvoiceByOrderId(orderId: string): Promise<InvoiceRecord | null> {
  const { data, error } = await readOwnInvoice(orderId);
  if (error && !isNoRow(error)) console.error('Error finding invoice:', error);
  return data;
}

/**
 * Copies the status of the order's own invoice to the order. Looks once more after writing: another receipt may have changed
 * the invoice meanwhile. Never throws; false when the network has left it undone.
 */
export async function syncOrderPaymentStatus(orderId: string): Promise<boolean> {
  const failed = (error: unknown) => {
    console.error('Failed to sync order payment status:', error);
    return !isPassing(error);
  };
  let written: string | undefined;
  for (let lost = 0; ; ) {
    const invoice = await readOwnInvoice(orderId);
    if (invoice.error) return isNoRow(invoice.error) || failed(invoice.error);
    if (!invoice.data) return true;
    const { status } = invoice.data;
    const payment_status = status === 'paid' || status === 'partial' ? status : 'unpaid';
    if (payment_status === written) return true;
    const { error } = await supabase
      .from('sales_orders')
      .update({ payment_status, updated_at: nowIso() })
      .eq('id', orderId);
    written = error ? undefined : payment_status;
    if (error && (!isPassing(error) || ++lost === 3)) return failed(error);
  }
}

/** Brings the order's invoice to the order's new amounts, with nothing paid. Receipts are not applied again. */
export async function resetInvoiceForOrderUpdate(
  orderId: string,
  total: number,
  subtotal: number,
  discountAmount: number,
  taxAmount: number,
): Promise<InvoiceRecord | null> {
  const invoice = await findInvoiceByOrderId(orderId);
  if (!invoice) return null;
  const { data, error } = await supabase
    .from('invoices')
    .update({
      total,
      subtotal,
      discount_amount: discountAmount,
      tax_amount: taxAmount,
      paid_amount: 0,
      status: 'unpaid',
      updated_at: nowIso(),
    })
    .eq('id', invoice.id)
    .select()
    .single();
  if (error) {
    console.error('Error resetting invoice:', error);
    throw failedTo('reset invoice', error);
  }
  console.log(`Invoice ${invoice.invoice_number} reset: total=${total}, paid_amount=0, status=unpaid`);
  return data;
}

export async function getTotalPaidForOrder(orderId: string) {
  const invoices = await findInvoicesByOrderId(orderId);
  return {
    totalPaid: sumBy(invoices, (invoice) => invoice.paid_amount),
    totalDue: sumBy(invoices, (invoice) => invoice.balance_due),
    invoiceCount: invoices.length,
  };
}

export async function getOrderPaymentStatusMultiEntity(
  orderId: string,
): Promise<'paid' | 'partial' | 'unpaid'> {
  const invoices = await findInvoicesByOrderId(orderId);
  if (invoices.length && invoices.every(({ status }) => status === 'paid')) return 'paid';
  return invoices.some(({ paid_amount }) => paid_amount > 0) ? 'partial' : 'unpaid';
}
