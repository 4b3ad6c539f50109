import { failedTo, isNoRow } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { findChange } from '@/app/backend/once/landedChanges';
import type { LandedChange } from '@/app/backend/once/records';
import { nowIso } from '@/app/backend/writing/changeTime';
import { withoutTraces } from '@/ui/amounts/sums';
import type { InvoiceRecord, InvoiceStatus } from '../records';
import { invoiceForReceipt, isOwedInvoice, isVoid, statusWith } from './invoiceStatus';
import { createInvoice, findInvoiceById } from './invoices';
import { readOrderInvoices } from './orderInvoices';
import { getSalesOrderDetails } from './salesOrders';

/** Adds a receipt, also beyond the invoice's total. Here and below, an amount counts once under one change id. */
export async function addPaymentToInvoice(
  invoiceId: string,
  amount: number,
  changeId?: string,
): Promise<InvoiceRecord> {
  return addPayment({ id: invoiceId }, amount, changeId);
}

export async function subtractPaymentFromInvoice(
  invoiceId: string,
  amount: number,
  changeId?: string,
): Promise<InvoiceRecord> {
  return setPaid({ id: invoiceId }, subtracting(amount), 'payment subtracted', changeId);
}

/**
 * Takes a receipt off again that came to nothing, given what it had changed. The invoice is then what it was before, a draft
 * too, unless others have changed it since.
 */
export async function takeBackPayment(
  { before, after }: LandedChange<InvoiceRecord>,
  changeId: string,
): Promise<InvoiceRecord> {
  const paidBefore = before?.paid_amount ?? 0;
  return setPaid(
    { id: after.id },
    subtracting(after.paid_amount - paidBefore),
    'payment subtracted',
    changeId,
    (invoice, paid) =>
      before && paid === paidBefore && invoice.status === after.status
        ? before.status
        : statusWith(invoice, paid),
  );
}

export async function updateInvoicePaidAmount(invoiceId: string, paidAmount: number): Promise<InvoiceRecord> {
  return setPaid({ id: invoiceId }, () => paidAmount);
}

type Match = { id: string; company_id?: string; status?: InvoiceStatus };

const subtracting =
  (amount: number) =>
  ({ paid_amount }: InvoiceRecord) =>
    Math.max(0, (paid_amount ?? 0) - amount);

const addPayment = (match: Match, amount: number, changeId?: string) =>
  setPaid(match, ({ paid_amount }) => (paid_amount ?? 0) + amount, 'payment added', changeId);

async function setPaid(
  match: Match,
  paidAfter: (invoice: InvoiceRecord) => number,
  event?: string,
  changeId = newId(),
  statusAfter = statusWith,
): Promise<InvoiceRecord> {
  const { before, after } = await changeOnce<InvoiceRecord>(changeId, {
    table: 'invoices',
    match,
    guard: ['paid_amount', 'total', 'waived_amount', 'status'],
    change: (invoice) => {
      const paid = withoutTraces(paidAfter(invoice));
      return { paid_amount: paid, status: statusAfter(invoice, paid), updated_at: nowIso() };
    },
  }).catch((error) => {
    if (isNoRow(error)) throw new Error('Invoice not found', { cause: error });
    throw failedTo('update invoice payment', error);
  });
  if (event) {
    const name = after.invoice_number || match.id.slice(0, 8);
    console.log(
      `Invoice ${name}: ${event}, paid_amount ${before.paid_amount} -> ${after.paid_amount}, status: ${after.status}`,
    );
  }
  return after;
}

/**
 * Applies a receipt whole to one of the order's invoices, and makes the invoice first when the order has none. Throws when the
 * order's invoices can't be read, since the customer would owe twice. Sent again with the same `changeId`, the receipt counts
 * once.
 */
export async function handlePaymentForOrder(
  orderId: string,
  amount: number,
  createdBy?: string | null,
  operatingCompanyId?: string | null,
  changeId = newId(),
): Promise<{ invoiceId: string; isNew: boolean }> {
  const [invoices, paid] = await Promise.all([
    readOrderInvoices(orderId, { retry: true }),
    findChange<InvoiceRecord>(changeId),
  ]);
  if (paid) return { invoiceId: paid.after.id, isNew: false };

  const existing = invoiceForReceipt(invoices, operatingCompanyId);
  if (!existing) {
    const id = await createOrderInvoice(orderId, invoices.length, createdBy, operatingCompanyId);
    await addPayment({ id }, amount, changeId);
    return { invoiceId: id, isNew: true };
  }
  const { id, status } = existing;
  try {
    await addPayment({ id, status }, amount, changeId);
    return { invoiceId: id, isNew: false };
  } catch (error) {
    // Another receipt came first. If it has settled the invoice, this one belongs to the next.
    if (error instanceof Error && isNoRow(error.cause)) {
      return handlePaymentForOrder(orderId, amount, createdBy, operatingCompanyId, changeId);
    }
    throw error;
  }
}

/** Applies a receipt to the invoice that it names. Throws where nothing is owed on that, as when it was cancelled meanwhile. */
export async function handlePaymentForInvoice(
  companyId: string,
  invoiceId: string,
  amount: number,
  changeId: string,
): Promise<void> {
  const adding = (invoice: InvoiceRecord) => {
    if (isVoid(invoice.status) || !isOwedInvoice(invoice))
      throw new Error(`${invoice.invoice_number} takes no receipt`);
    return (invoice.paid_amount ?? 0) + amount;
  };
  await setPaid({ id: invoiceId, company_id: companyId }, adding, 'payment added', changeId);
}

async function createOrderInvoice(
  orderId: string,
  earlierInvoices: number,
  createdBy?: string | null,
  operatingCompanyId?: string | null,
): Promise<string> {
  const order = await getSalesOrderDetails(orderId);
  if (!order) throw new Error('Sales order not found');
  const { id } = await createInvoice(
    {
      company_id: order.company_id,
      sales_order_id: orderId,
      customer_id: order.customer_id,
      customer_name: order.customer_name,
      invoice_date: order.order_date,
      subtotal: order.original_price || 0,
      discount_amount: order.discount_amount || 0,
      tax_amount: order.tax_amount || 0,
      total: order.grand_total || 0,
      created_by: createdBy,
      operating_company_id: operatingCompanyId,
    },
    orderInvoiceId(orderId, earlierInvoices),
  );
  return id;
}

/** The id of an order's next invoice, the same on every phone: two cashiers at once make one invoice. */
const orderInvoiceId = (orderId: string, earlierInvoices: number) =>
  `${orderId.slice(0, 14)}8${orderId.slice(15, -4)}${earlierInvoices.toString(16).padStart(4, '0')}`;

/** Carries an edited receipt into the invoice that it was applied to. */
export async function handlePaymentEdit(
  invoiceId: string,
  oldAmount: number,
  newAmount: number,
  changeId?: string,
): Promise<InvoiceRecord> {
  if (newAmount > oldAmount) return addPaymentToInvoice(invoiceId, newAmount - oldAmount, changeId);
  if (newAmount < oldAmount) return subtractPaymentFromInvoice(invoiceId, oldAmount - newAmount, changeId);
  const invoice = await findInvoiceById(invoiceId);
  if (!invoice) throw new Error('Invoice not found');
  return invoice;
}

export const handlePaymentCancellation = subtractPaymentFromInvoice;
