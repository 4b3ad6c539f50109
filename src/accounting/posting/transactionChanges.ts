import { changeTime } from '@/app/backend/changeTime';
import { supabase } from '@/app/backend/client';
import { conditionalUpdate } from '@/app/backend/conditionalUpdate';
import { failedTo, isNoRow, isOutcomeUnknown } from '@/app/backend/failures';
import { isMultiEntityEnabled } from '../entities/operatingCompanies';
import { handlePaymentCancellation, handlePaymentEdit } from '../invoices/invoicePayments';
import type { TransactionRecord } from '../records';
import { moveBalances, refreshOrderStatus } from './postingSteps';

/** What decides which balances a transaction moves, besides its amount. */
const PLACED_BY = [
  'coa_id',
  'contra_coa_id',
  'transaction_type',
  'transaction_subtype',
  'operating_company_id',
] as const;

/**
 * Changes a transaction and carries the difference into balances and invoice. A cancelled one moves nothing any more. The
 * journal stays as it was posted.
 */
export async function updateTransaction(
  id: string,
  changes: Partial<TransactionRecord>,
): Promise<TransactionRecord> {
  const { before, after } = await conditionalUpdate<TransactionRecord>({
    table: 'transactions',
    match: { id },
    guard: ['amount', 'status', ...PLACED_BY],
    change: () => ({ ...changes, updated_at: changeTime() }),
  }).catch((error) => {
    throw isNoRow(error) ? new Error('Transaction not found') : failedTo('update transaction', error);
  });

  if (before.status !== 'cancelled') {
    await rebalance(before, after);
    await adjustInvoice(before, after.amount);
  }
  await refreshOrderStatus(after.sales_order_id ?? before.sales_order_id);
  return after;
}

async function rebalance(before: TransactionRecord, after: TransactionRecord) {
  const isMoved = PLACED_BY.some((column) => before[column] !== after[column]);
  if (!isMoved && before.amount === after.amount) return;
  const isMultiEntity = await isMultiEntityEnabled();
  if (isMoved) {
    await moveBalances(before, 'cancel', isMultiEntity);
    await moveBalances(after, 'create', isMultiEntity);
  } else {
    await moveBalances(after, 'update', isMultiEntity, before.amount);
  }
}

async function adjustInvoice({ invoice_id, amount }: TransactionRecord, newAmount: number) {
  if (!invoice_id || newAmount === amount) return;
  try {
    await handlePaymentEdit(invoice_id, amount, newAmount);
    console.log(`Invoice ${invoice_id} updated: ${amount} -> ${newAmount}`);
  } catch (error) {
    console.error('Error updating invoice for payment edit:', error);
  }
}

/** Cancels a transaction and takes it back from balances and invoice, once. Its journal stays. */
export async function cancelTransaction(id: string): Promise<void> {
  const transaction = await markCancelled(id);
  if (!transaction) return;
  await moveBalances(transaction, 'cancel', await isMultiEntityEnabled());
  const { invoice_id, amount } = transaction;
  if (invoice_id && amount) {
    try {
      await handlePaymentCancellation(invoice_id, amount);
      console.log(`Invoice ${invoice_id} adjusted: subtracted ${amount}`);
    } catch (error) {
      console.error('Error adjusting invoice for cancelled payment:', error);
    }
  }
  await refreshOrderStatus(transaction.sales_order_id);
}

/** The transaction as it was cancelled just now, or null when it had been before. */
async function markCancelled(id: string): Promise<TransactionRecord | null> {
  const stored = await read(id);
  if (stored.status === 'cancelled') return null;
  const { data, error } = await supabase
    .from('transactions')
    .update({ status: 'cancelled' })
    .eq('id', id)
    .neq('status', 'cancelled')
    .select();
  if (!error) return data[0] ?? null;
  // The answer got lost, not the cancel: it was open a moment ago.
  const now = isOutcomeUnknown(error) ? await read(id).catch(() => stored) : stored;
  if (now.status === 'cancelled') return now;
  throw failedTo('cancel transaction', error);
}

async function read(id: string): Promise<TransactionRecord> {
  const { data, error } = await supabase.from('transactions').select().eq('id', id).single().retry(true);
  if (error) throw isNoRow(error) ? new Error('Transaction not found') : failedTo('read transaction', error);
  return data;
}
