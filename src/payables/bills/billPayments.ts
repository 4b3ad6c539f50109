import { calculateInvoiceStatus } from '@/accounting/invoices/invoiceStatus';
import { update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow } from '@/app/backend/ownCompany';
import { withoutTraces } from '@/ui/amounts/sums';
import { readBill } from './billReads';

/**
 * The writes that add a payment to what is paid of a bill, for `postTransaction` to include in its commit. The payment itself
 * and its journal are written there. Throws when the bill can't be paid.
 */
export async function recordBillPayment(billId: string, amount: number): Promise<Write[]> {
  const bill = await readBill(billId);
  if (bill.status === 'cancelled') throw new Error(`${bill.bill_number} is cancelled`);
  if (bill.status === 'pending_approval') throw new Error(`${bill.bill_number} is not approved yet`);
  const { amount_paid, status, total_amount } = bill;
  const paid = withoutTraces(amount_paid + amount);
  const payment_status = calculateInvoiceStatus(total_amount, paid);
  return [
    update('vendor_bills', ownRow(billId), {
      set: {
        amount_paid: paid,
        status: payment_status === 'paid' ? 'paid' : status,
        payment_status,
        updated_at: nowIso(),
      },
      was: { amount_paid, status, total_amount },
    }),
  ];
}
