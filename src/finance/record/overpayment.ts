import type { InvoiceRecord, TransactionRecord } from '@/accounting/records';
import type { VendorBillRecord } from '@/payables/records';
import { formatCurrency, smallestCoin } from '@/ui/amounts/money';
import { withoutTraces } from '@/ui/amounts/sums';

type Paid = Partial<InvoiceRecord & VendorBillRecord>;

/**
 * The warning after a payment that exceeds what was owed, as when two colleagues record the same one. It finds the invoice or bill, as the
 * payment has left it, among the answers to the writes.
 */
export function overpaymentOf({
  row,
  answers,
}: {
  row: TransactionRecord;
  answers: unknown[];
}): string | null {
  const paid = (answers as ({ after?: Paid } & Paid)[])
    .map((answer) => answer?.after ?? answer)
    .find((left) => left?.id && left.id === (row.invoice_id ?? row.vendor_bill_id));
  if (!paid) return null;
  const { invoice_number, balance_due = 0, bill_number, amount_paid = 0, total_amount = 0 } = paid;
  const tooMuch = withoutTraces(row.invoice_id ? -balance_due : amount_paid - total_amount);
  if (tooMuch < smallestCoin()) return null;
  return `${invoice_number ?? bill_number} is now overpaid by ${formatCurrency(tooMuch)}. Please check whether a colleague has recorded the same payment.`;
}
