import { smallestCoin } from '@/ui/amounts/money';
import type { InvoiceRecord, InvoiceStatus } from '../records';

const OPEN: readonly InvoiceStatus[] = ['draft', 'unpaid', 'partial', 'overdue'];

/** The status that follows from the amounts alone, whatever the invoice was before and whenever it is due. */
export function calculateInvoiceStatus(
  total: number,
  paid: number,
  waived = 0,
  currency?: string,
): 'unpaid' | 'partial' | 'paid' {
  // A rest below half the smallest coin is a rounding error, and the invoice counts as paid.
  const traces = smallestCoin(currency) / 2;
  if (total - paid - waived < traces) return 'paid';
  return paid >= traces ? 'partial' : 'unpaid';
}

/** Whether the invoice was cancelled or refunded, so that nothing is owed on it. */
export const isVoid = (status: InvoiceStatus) => status === 'cancelled' || status === 'refunded';

/** The invoice's status once this much is paid. A cancelled or refunded invoice keeps its status. */
export const statusWith = (
  { status, total, waived_amount }: Pick<InvoiceRecord, 'status' | 'total' | 'waived_amount'>,
  paid: number,
): InvoiceStatus => (isVoid(status) ? status : calculateInvoiceStatus(total, paid, waived_amount ?? 0));

type OrderInvoice = Pick<InvoiceRecord, 'status' | 'invoice_type' | 'operating_company_id'>;

/** The invoices that a customer owes on; cancelled ones and credit notes are none. */
export const isOwedInvoice = ({ status, invoice_type }: Pick<OrderInvoice, 'status' | 'invoice_type'>) =>
  status !== 'cancelled' && invoice_type !== 'credit_note';

/**
 * Chooses the invoice of an order that a receipt is applied to, whole: the oldest one with something left to pay. Null when the order has
 * no invoice yet. Only where there is no choice (the order's only invoice, or the given operating company's) can it be one that is paid
 * already. Throws when none can take the money.
 */
export function invoiceForReceipt<Invoice extends OrderInvoice>(
  invoices: Invoice[],
  operatingCompanyId?: string | null,
): Invoice | null {
  const owed = invoices.filter(isOwedInvoice);
  if (!owed.length) return null;
  let possible = owed;
  if (owed.length > 1 && operatingCompanyId) {
    possible = owed.filter((invoice) => invoice.operating_company_id === operatingCompanyId);
    if (!possible.length) throw new Error(`No invoice found for operating company ${operatingCompanyId}`);
  }
  const first = (statuses: readonly InvoiceStatus[]) =>
    possible.find(({ status }) => statuses.includes(status));
  const hasChoice = owed.length > 1 && !operatingCompanyId;
  const taking = first(OPEN) ?? (hasChoice ? null : first(['paid']));
  if (!taking) throw new Error('All invoices for this order are already paid');
  return taking;
}
