import { settleTries } from '@/accounting/posting/attempts';
import { findTransaction } from '@/accounting/posting/findTransaction';
import type { TransactionRecord } from '@/accounting/records';
import { isPassing, messageOf } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { owe, type Work } from '@/app/backend/once/owedWork';
import { ownRow } from '@/app/backend/ownCompany';
import { changeTime } from '@/app/backend/writing/changeTime';
import { toCents } from '@/ui/amounts/money';
import type { VendorBillRecord } from '../records';

/** Adds a payment to a bill, once under one `changeId`. It writes neither a journal nor a payment. */
export async function recordBillPayment(billId: string, amount: number, changeId = newId()): Promise<void> {
  await changeOnce<VendorBillRecord>(changeId, {
    table: 'vendor_bills',
    match: ownRow(billId),
    guard: ['amount_paid', 'status'],
    change: (bill) => {
      if (bill.status === 'cancelled') throw new Error(`${bill.bill_number} is cancelled`);
      if (bill.status === 'pending_approval') throw new Error(`${bill.bill_number} is not approved yet`);
      const amount_paid = toCents(bill.amount_paid + amount);
      const isPaid = amount_paid >= toCents(bill.total_amount);
      return {
        amount_paid,
        status: isPaid ? 'paid' : bill.status,
        payment_status: isPaid ? 'paid' : amount_paid > 0 ? 'partial' : 'unpaid',
        updated_at: changeTime(),
      };
    },
  });
}

interface OwedPayment extends Work {
  transactionId: string;
}

const changeOf = (transactionId: string) => derivedId(transactionId, 'bill payment');

/**
 * Runs the posting of a payment and then puts it on its bill. What is broken off in between, or ends in doubt, is finished later.
 * Throws what the posting throws; a bill that could not follow is told in `billWarning`.
 */
export async function payBill(
  companyId: string,
  transactionId: string,
  post: () => Promise<TransactionRecord>,
): Promise<{ stored: TransactionRecord; billWarning?: string }> {
  const end = await owe<OwedPayment>({
    kind: 'billPayment',
    id: changeOf(transactionId),
    companyId,
    transactionId,
  });
  let isDone = false;
  try {
    const stored = await post();
    try {
      await applyToBill(stored);
      isDone = true;
      return { stored };
    } catch (error) {
      isDone = !isPassing(error);
      const advice = isDone ? 'Please tell your accountant.' : 'It will be updated when you are back online.';
      return {
        stored,
        billWarning: `The payment is recorded, but the bill was not updated: ${messageOf(error)}. Do not pay it again. ${advice}`,
      };
    }
  } finally {
    await end(isDone);
  }
}

async function applyToBill(payment: TransactionRecord | null) {
  if (!payment?.vendor_bill_id || payment.status === 'cancelled') return;
  await recordBillPayment(payment.vendor_bill_id, payment.amount, changeOf(payment.id));
}

export async function settleBillPayment({ companyId, transactionId }: OwedPayment): Promise<boolean> {
  if (!(await settleTries(transactionId))) return false;
  await applyToBill(await findTransaction({ id: transactionId, company_id: companyId }));
  return true;
}
