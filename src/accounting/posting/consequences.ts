/*
 * Carries one write of a transaction's row over to the balances, the invoice, the order's status
 * and the journal. `carryOut` compares the row before and after the write: a new row is booked in
 * full, a changed or cancelled one corrects or takes back what it had moved. The steps run in turn
 * and stop at the first that answers false. Their ids come from the write's id, so a repeated run
 * names the same moves.
 */
import { isPassing } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import type { LandedChange } from '@/app/backend/once/records';
import { readMultiEntity } from '../entities/operatingCompanies';
import { handlePaymentCancellation, handlePaymentEdit } from '../invoices/invoicePayments';
import type { TransactionRecord } from '../records';
import { moveBalances, refreshOrderStatus, writeJournal } from './postingSteps';

/** What decides which balances a transaction moves, besides its amount. */
export const PLACED_BY = [
  'coa_id',
  'contra_coa_id',
  'transaction_type',
  'transaction_subtype',
  'operating_company_id',
] as const;

/**
 * Makes what follows from one write of a transaction's row, as far as it isn't made yet. False when the network has left some
 * of it undone.
 */
export async function carryOut(
  { id, before, after }: LandedChange<TransactionRecord>,
  isCancelledSince: boolean,
): Promise<boolean> {
  if (!before) {
    return (
      (await moveBalances(id, after, 'create', await readMultiEntity(after.company_id))) &&
      (await refreshOrderStatus(after.sales_order_id)) &&
      writeJournal(after, { onlyIfBegun: isCancelledSince })
    );
  }
  // A transaction that was cancelled already has had its moves taken back; doing it again would
  // count them twice.
  if (before.status !== 'cancelled') {
    if (!(await rebalance(id, before, after))) return false;
    if (!(await adjustInvoice(derivedId(id, 'invoice adjusted'), before, after))) return false;
  }
  return refreshOrderStatus(after.sales_order_id ?? before.sales_order_id);
}

/**
 * From 100 to 80 on the same accounts is one update that is told the old 100. If a `PLACED_BY`
 * column changed too, 100 is taken back as the row was and 80 booked as it is now. A cancel just
 * takes back.
 */
async function rebalance(id: string, before: TransactionRecord, after: TransactionRecord): Promise<boolean> {
  const isCancel = after.status === 'cancelled';
  const isMoved = PLACED_BY.some((column) => before[column] !== after[column]);
  if (!isCancel && !isMoved && before.amount === after.amount) return true;
  const isMultiEntity = await readMultiEntity(after.company_id);
  if (!isCancel && !isMoved) return moveBalances(id, after, 'update', isMultiEntity, before.amount);
  if (!(await moveBalances(id, before, 'cancel', isMultiEntity))) return false;
  return isCancel || moveBalances(id, after, 'create', isMultiEntity);
}

async function adjustInvoice(
  id: string,
  { invoice_id, amount }: TransactionRecord,
  after: TransactionRecord,
) {
  if (!invoice_id) return true;
  const isCancel = after.status === 'cancelled';
  try {
    if (isCancel && amount) {
      await handlePaymentCancellation(invoice_id, amount, id);
      console.log(`Invoice ${invoice_id} adjusted: subtracted ${amount}`);
    } else if (!isCancel && after.amount !== amount) {
      await handlePaymentEdit(invoice_id, amount, after.amount, id);
      console.log(`Invoice ${invoice_id} updated: ${amount} -> ${after.amount}`);
    }
    return true;
  } catch (error) {
    const step = isCancel ? 'adjusting invoice for cancelled payment' : 'updating invoice for payment edit';
    console.error(`Error ${step}:`, error);
    // A passing failure answers false, so that the step is tried again; another one is logged and
    // counts as done.
    return !isPassing(error);
  }
}
