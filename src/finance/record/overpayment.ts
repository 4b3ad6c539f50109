import type { InvoiceRecord, TransactionRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import type { VendorBillRecord } from '@/payables/records';
import { formatCurrency, toCents } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';

type Paid = Pick<VendorBillRecord, 'bill_number' | 'total_amount' | 'amount_paid'> & {
  payments: { amount: number }[];
};

/** Says that a payment has paid too much, as when two colleagues take the same one. Null also where that can't be read. */
export async function overpaymentOf(payment: TransactionRecord): Promise<string | null> {
  const [name, tooMuch] = (await readInvoice(payment)) ?? (await readBill(payment)) ?? ['', 0];
  if (toCents(tooMuch) <= 0) return null;
  return `${name} is now overpaid by ${formatCurrency(tooMuch)}. Please check whether a colleague has recorded the same payment.`;
}

type Excess = [name: string, amount: number] | null;

async function readInvoice({ invoice_id }: TransactionRecord): Promise<Excess> {
  if (!invoice_id) return null;
  const { data } = await supabase
    .from('invoices')
    .select('invoice_number, balance_due')
    .eq('id', invoice_id)
    .maybeSingle<Pick<InvoiceRecord, 'invoice_number' | 'balance_due'>>()
    .retry(true);
  return data && [data.invoice_number, -data.balance_due];
}

/** A colleague's payment may be recorded and, for want of a network, not count on the bill yet. */
async function readBill({ vendor_bill_id }: TransactionRecord): Promise<Excess> {
  if (!vendor_bill_id) return null;
  const { data } = await supabase
    .from('vendor_bills')
    .select('bill_number, total_amount, amount_paid, payments:transactions(amount)')
    .eq('id', vendor_bill_id)
    .eq('payments.status', 'completed')
    .maybeSingle<Paid>()
    .retry(true);
  if (!data) return null;
  const { bill_number, total_amount, amount_paid, payments } = data;
  return [
    bill_number,
    Math.max(
      amount_paid,
      sumBy(payments, ({ amount }) => amount),
    ) - total_amount,
  ];
}
