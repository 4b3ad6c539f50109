/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, update, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { trying } from '@/app/backend/requests';
import { processTransactionCOA } from '../chart/chartBalances';
import { contraActionOf } from '../chart/chartMoves';
import { readMultiEntity } from '../entities/operatingCompanies';
import { handlePaymentEdit } from '../invoices/invoicePayments';
import { readInvoicesOf, syncOrderPaymentStatus } from '../invoices/orderInvoices';
import type { TransactionRecord } from '../records';

/** What decides which balances a transaction moves, and by how much. */
const MOVED_BY = [
  'amount',
  'coa_id',
  'contra_coa_id',
  'transaction_type',
  'transaction_subtype',
  'operating_company_id',
] as const;

// Repeated after a lost answer, a change finds the transaction as it has left it and moves nothing. So each may have a new key.

/**
 * Changes a transaction and carries the difference into balances and invoice; the status "cancelled" cancels it. A cancelled one
 * moves nothing any more, and stays cancelled. The journal stays as it was posted.
 */
export async function updateTransaction(
  id: string,
  changes: Partial<TransactionRecord>,
): Promise<TransactionRecord> {
  const [{ after }] = await trying('update transaction', () =>
    commit<[Changed<TransactionRecord>]>(newId(), () => changeWrites(id, changes)),
  );
  return after;
}

/** Cancels a transaction and takes it back from balances and invoice, once. Its journal stays. */
export async function cancelTransaction(id: string): Promise<void> {
  await trying('cancel transaction', () => commit(newId(), () => changeWrites(id, { status: 'cancelled' })));
}

async function changeWrites(id: string, changes: Partial<TransactionRecord>): Promise<Write[]> {
  const { data: before } = await supabase
    .from('transactions')
    .select()
    .eq('id', id)
    .maybeSingle()
    .throwOnError();
  if (!before) throw new Error('Transaction not found');
  const wasCancelled = before.status === 'cancelled';
  if (wasCancelled && (changes.status ?? before.status) !== before.status)
    throw new Error('It has been cancelled');
  const after: TransactionRecord = { ...before, ...changes };
  const change = update(
    'transactions',
    { id },
    {
      set: { ...changes, updated_at: nowIso() },
      was: Object.fromEntries(
        [...MOVED_BY, 'status', 'invoice_id'].map((column) => [column, before[column]]),
      ),
    },
  );
  if (wasCancelled) return [change];

  const isCancelled = after.status === 'cancelled';
  const [isMultiEntity, invoices] = await Promise.all([
    readMultiEntity(before.company_id),
    readInvoicesOf({ ...after, invoice_id: before.invoice_id }),
  ]);
  const moves = (transaction: TransactionRecord, action: 'create' | 'cancel') =>
    processTransactionCOA(
      {
        ...transaction,
        operating_company_id: isMultiEntity ? transaction.operating_company_id : null,
        contraAction: contraActionOf(transaction),
      },
      action,
    );
  const isMoved = isCancelled || MOVED_BY.some((column) => before[column] !== after[column]);
  const edited = handlePaymentEdit(
    invoices,
    before.invoice_id,
    before.amount,
    isCancelled ? 0 : after.amount,
  );
  return [
    change,
    ...(edited?.writes ?? []),
    ...(after.sales_order_id
      ? syncOrderPaymentStatus(after.sales_order_id, edited?.invoices ?? invoices)
      : []),
    ...(isMoved ? moves(before, 'cancel') : []),
    ...(isMoved && !isCancelled ? moves(after, 'create') : []),
  ];
}
