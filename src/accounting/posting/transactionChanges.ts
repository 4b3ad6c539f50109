/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { type Changed, update, type Write } from '@/app/backend/commit/writes';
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

/**
 * Changes a transaction and carries the difference into balances and invoice; the status "cancelled" cancels it. A cancelled one
 * moves nothing any more, and stays cancelled. The journal stays as it was posted.
 */
export const updateTransaction = (
  id: string,
  changes: Partial<TransactionRecord>,
): Promise<TransactionRecord> => trying('update transaction', () => change(id, changes));

/** Cancels a transaction and takes it back from balances and invoice, once. Its journal stays. */
export async function cancelTransaction(id: string): Promise<void> {
  await trying('cancel transaction', () => change(id, { status: 'cancelled' }));
}

async function change(id: string, changes: Partial<TransactionRecord>) {
  const [{ after }] = await commit<[Changed<TransactionRecord>]>(
    { on: ['transactions', id], typed: changes },
    () => changeWrites(id, changes),
  );
  return after;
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
  const edited = handlePaymentEdit(
    invoices,
    before.invoice_id,
    before.amount,
    isCancelled ? 0 : after.amount,
  );
  const posted = (transaction: TransactionRecord, action: 'create' | 'cancel') => ({
    ...transaction,
    operating_company_id: isMultiEntity ? transaction.operating_company_id : null,
    contraAction: contraActionOf(transaction),
    action,
  });
  const isMoved = isCancelled || MOVED_BY.some((column) => before[column] !== after[column]);
  const moves = [posted(before, 'cancel'), ...(isCancelled ? [] : [posted(after, 'create')])];
  return [
    change,
    ...(edited?.writes ?? []),
    // Only with its invoice, which `edited` keeps others from changing meanwhile.
    ...(edited && after.sales_order_id ? syncOrderPaymentStatus(after.sales_order_id, edited.invoices) : []),
    ...(isMoved ? processTransactionCOA(...moves) : []),
  ];
}
