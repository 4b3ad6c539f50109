import { always, commit } from '@/app/backend/commit/commit';
import { absent, type Changed, insert, update, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { trying } from '@/app/backend/requests';
import { withoutTraces } from '@/ui/amounts/sums';
import type { InvoiceRecord } from '../records';
import { generateInvoiceNumber, numberIsFree } from './invoiceNumbers';
import { invoiceForReceipt, isOwedInvoice, isVoid, statusWith } from './invoiceStatus';
import { findInvoiceById, invoiceRow } from './invoices';
import { readOrderInvoices } from './orderInvoices';
import { getSalesOrderDetails } from './orderToInvoice';

/**
 * Sets an invoice's paid amount and the status that follows from it. When somebody has changed the invoice since it was read, nothing of
 * the commit is written, so that no payment is lost.
 */
function setPaid(invoice: InvoiceRecord, paid: number): Write {
  const { id, paid_amount, total, waived_amount, status } = invoice;
  return update(
    'invoices',
    { id },
    {
      set: { ...paidColumns(invoice, paid), updated_at: nowIso() },
      was: { paid_amount, total, waived_amount, status },
    },
  );
}

const paidColumns = (invoice: InvoiceRecord, paid: number) => ({
  paid_amount: withoutTraces(paid),
  status: statusWith(invoice, withoutTraces(paid)),
});

/** The invoice as `setPaid` leaves it. */
const whenPaid = (invoice: InvoiceRecord, paid: number): InvoiceRecord => ({
  ...invoice,
  ...paidColumns(invoice, paid),
});

const paidAfter = ({ paid_amount }: InvoiceRecord, added: number) => Math.max(0, (paid_amount ?? 0) + added);

async function changePaid(id: string, typed: { set: number } | { add: number }): Promise<InvoiceRecord> {
  const press = { on: ['invoices', id], typed, ...('add' in typed && { counts: always }) } as const;
  const [{ after }] = await trying('update invoice payment', () =>
    commit<[Changed<InvoiceRecord>]>(press, async () => {
      const invoice = await findInvoiceById(id);
      if (!invoice) throw new Error('Invoice not found');
      return [setPaid(invoice, 'add' in typed ? paidAfter(invoice, typed.add) : typed.set)];
    }),
  );
  return after;
}

/** No screen uses it yet. Adds to the paid amount, also beyond the invoice's total. */
export const addPaymentToInvoice = (id: string, amount: number) => changePaid(id, { add: amount });
/** No screen uses it yet. */
export const subtractPaymentFromInvoice = (id: string, amount: number) => changePaid(id, { add: -amount });
/** No screen uses it yet. */
export const updateInvoicePaidAmount = (id: string, paid: number) => changePaid(id, { set: paid });

export interface AppliedReceipt {
  /** The invoice that the receipt is applied to, with its new paid amount. */
  invoice: InvoiceRecord;
  /** All invoices of the order as they will be, including that one. */
  invoices: InvoiceRecord[];
  isNew: boolean;
  writes: Write[];
}

/** Adds an amount to what is paid on one of these invoices, or takes it off where it is negative. */
function addPaid(invoices: InvoiceRecord[], taking: InvoiceRecord, amount: number): AppliedReceipt {
  const paid = paidAfter(taking, amount);
  const invoice = whenPaid(taking, paid);
  return {
    invoice,
    invoices: invoices.map((one) => (one === taking ? invoice : one)),
    isNew: false,
    writes: [setPaid(taking, paid)],
  };
}

/**
 * Applies the whole receipt to one of these invoices. Throws for a cancelled or refunded invoice and for a credit note, on which nothing is
 * owed.
 */
export function applyReceipt(invoices: InvoiceRecord[], invoiceId: string, amount: number): AppliedReceipt {
  const taking = invoices.find(({ id }) => id === invoiceId);
  if (!taking || isVoid(taking.status) || !isOwedInvoice(taking))
    throw new Error(
      `${taking?.invoice_number ?? 'This invoice'} takes no payment: it was cancelled or refunded, or is a credit note.`,
    );
  return addPaid(invoices, taking, amount);
}

/** What an invoice over a whole order takes from it. */
const columnsOf = (order: NonNullable<Awaited<ReturnType<typeof getSalesOrderDetails>>>) => ({
  company_id: order.company_id,
  sales_order_id: order.id,
  customer_id: order.customer_id,
  customer_name: order.customer_name,
  invoice_date: order.order_date,
  subtotal: order.original_price || 0,
  discount_amount: order.discount_amount || 0,
  tax_amount: order.tax_amount || 0,
  total: order.grand_total || 0,
});

/**
 * Works out how a receipt is applied to its order: whole, to one of the order's invoices, or to a new invoice when there is none. Writes
 * nothing itself; the caller puts the `writes` into its commit. Throws when the order's invoices can't be read: a second invoice would
 * charge the customer twice.
 */
export async function handlePaymentForOrder(
  orderId: string,
  amount: number,
  createdBy?: string | null,
  operatingCompanyId?: string | null,
): Promise<AppliedReceipt> {
  const [invoices, order] = await Promise.all([readOrderInvoices(orderId), getSalesOrderDetails(orderId)]);
  const existing = invoiceForReceipt(invoices, operatingCompanyId);
  if (existing) return applyReceipt(invoices, existing.id, amount);

  if (!order) throw new Error('Sales order not found');
  const [invoiceNumber, invoicesNow] = await Promise.all([
    generateInvoiceNumber(order.company_id),
    readOrderInvoices(orderId),
  ]);
  // Another cashier has made the invoice after the first read. One that is made later changes the order's row, which the commit below checks.
  if (invoicesNow.length > invoices.length)
    return handlePaymentForOrder(orderId, amount, createdBy, operatingCompanyId);
  const row = invoiceRow(
    {
      ...columnsOf(order),
      paid_amount: amount,
      // Whoever sold must be able to open the invoice, also when a manager made the order and a cashier took the money.
      created_by: createdBy || order.sales_representative_id || order.created_by,
      operating_company_id: operatingCompanyId,
    },
    invoiceNumber,
  );
  const invoice = { id: newId(), ...row } as InvoiceRecord;
  return {
    invoice,
    invoices: [...invoices, invoice],
    isNew: true,
    writes: [
      // Two cashiers may take an order's first money at the same time. This check lets only one of them create the invoice; the other's
      // commit is worked out again and adds to that invoice.
      update(
        'sales_orders',
        { id: orderId },
        { set: { updated_at: nowIso() }, was: { updated_at: order.updated_at } },
      ),
      numberIsFree(row.company_id, row.invoice_number),
      // Where the writes go out one by one, the other's invoice can come after the change of the order that was read here.
      ...(invoices.length ? [] : [absent('invoices', { sales_order_id: orderId })]),
      insert('invoices', invoice),
    ],
  };
}

/**
 * No screen uses it yet.
 * Brings the invoice that a receipt was applied to up to the receipt's new amount. Null where it is not among these invoices.
 */
export function handlePaymentEdit(
  invoices: InvoiceRecord[],
  invoiceId: string | null,
  oldAmount: number,
  newAmount: number,
): AppliedReceipt | null {
  const invoice = invoices.find(({ id }) => id === invoiceId);
  return invoice && newAmount !== oldAmount ? addPaid(invoices, invoice, newAmount - oldAmount) : null;
}

/** No screen uses it yet. */
export const handlePaymentCancellation = (
  invoices: InvoiceRecord[],
  invoiceId: string | null,
  amount: number,
) => handlePaymentEdit(invoices, invoiceId, amount, 0);
