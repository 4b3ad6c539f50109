import { formatCurrency } from '@/ui/amounts/money';
import { formatShortDate } from '@/ui/time/dates';
import type { InvoiceListItem } from './invoiceRows';
import { isVoid } from './invoiceStatus';

export function reminderOf({
  invoice_number,
  balance_due,
  due_date,
}: Pick<InvoiceListItem, 'invoice_number' | 'balance_due' | 'due_date'>) {
  const due = due_date ? ` Due date: ${formatShortDate(due_date)}.` : '';
  return `Hi, this is a reminder for Invoice ${invoice_number}. Amount due: ${formatCurrency(balance_due)}.${due}`;
}

/**
 * Whether a payment can be recorded for the invoice. A paid, cancelled or refunded one takes none, even if its row still shows a balance.
 */
export const isCollectable = ({ status }: Pick<InvoiceListItem, 'status'>) =>
  status !== 'paid' && !isVoid(status);

/** The params that open the record-payment form to collect the invoice's balance. The invoice of a walk-in has no customer. */
export const receiptFor = (invoice: InvoiceListItem) => ({
  mode: 'receipt' as const,
  prefill: {
    invoiceId: invoice.id,
    customerId: invoice.customer_id,
    salesOrderId: invoice.order_id,
    businessUnitId: invoice.operating_company_id,
    ...(invoice.balance_due > 0 && { amount: invoice.balance_due }),
    reference: invoice.invoice_number,
    description: `Payment for Invoice ${invoice.invoice_number} - ${invoice.customer_name}`,
  },
});
