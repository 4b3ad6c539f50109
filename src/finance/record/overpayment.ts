import type { InvoiceRecord } from '@/accounting/records';
import type { VendorBillRecord } from '@/payables/records';
import { formatCurrency, toCents } from '@/ui/amounts/money';

type Paid = Partial<InvoiceRecord & VendorBillRecord>;

/** Says that a payment has paid too much, as when two colleagues take the same one, given what its writes have left. */
export function overpaymentOf(answers: unknown[]): string | null {
  for (const answer of answers as ({ after?: Paid } & Paid)[]) {
    const {
      invoice_number,
      balance_due,
      bill_number,
      amount_paid = 0,
      total_amount = 0,
    } = answer?.after ?? answer ?? {};
    const tooMuch = toCents(
      invoice_number ? -(balance_due ?? 0) : bill_number ? amount_paid - total_amount : 0,
    );
    if (tooMuch > 0)
      return `${invoice_number ?? bill_number} is now overpaid by ${formatCurrency(tooMuch)}. Please check whether a colleague has recorded the same payment.`;
  }
  return null;
}
