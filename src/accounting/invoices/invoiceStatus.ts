import { getTenantCurrency } from '@/app/company/tenantCurrency';
import type { InvoiceRecord, InvoiceStatus } from '../records';

const THREE_DECIMALS = ['KWD', 'BHD', 'OMR'];
const OPEN: readonly InvoiceStatus[] = ['draft', 'unpaid', 'partial', 'overdue'];

/** The status that follows from the amounts alone, whatever the invoice was before and whenever it is due. */
export function calculateInvoiceStatus(
  total: number,
  paid: number,
  waived = 0,
  currency = getTenantCurrency(),
): 'unpaid' | 'partial' | 'paid' {
  // What is less than half the smallest coin was left by rounding, and nobody can pay it.
  const traces = (THREE_DECIMALS.includes(currency) ? 0.001 : 0.01) / 2;
  if (total - paid - waived < traces) return 'paid';
  return paid >= traces ? 'partial' : 'unpaid';
}

/** Nobody owes anything on it any more. */
export const isVoid = (status: InvoiceStatus) => status === 'cancelled' || status === 'refunded';

/** What an invoice becomes when this much of it is paid. A void one stays so, whatever money goes on or off it. */
export const statusWith = (
  { status, total, waived_amount }: Pick<InvoiceRecord, 'status' | 'total' | 'waived_amount'>,
  paid: number,
): InvoiceStatus => (isVoid(status) ? status : calculateInvoiceStatus(total, paid, waived_amount ?? 0));

type OrderInvoice = Pick<InvoiceRecord, 'status' | 'invoice_type' | 'operating_company_id'>;

/** The invoices that a customer owes on; cancelled ones and credit notes are none. */
export const isOwedInvoice = ({ status, invoice_type }: Pick<OrderInvoice, 'status' | 'invoice_type'>) =>
  status !== 'cancelled' && invoice_type !== 'credit_note';

/**
 * The one invoice of an order, oldest first, that takes a receipt whole; null when the order has none yet. Money beyond the
 * total goes to a paid invoice only where there is no choice: it is the order's only one, or the operating company's. Throws
 * when every invoice is settled; a refunded one takes nothing.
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
