import { supabase } from '@/app/backend/client';
import { failedTo, isNoRow, isPassing } from '@/app/backend/failures';
import { changeOnce } from '@/app/backend/once/changeOnce';
import { nowIso } from '@/app/backend/writing/changeTime';
import type { TransactionRecord } from '../records';
import { beginAttempt } from './attempts';
import { PLACED_BY } from './consequences';

type Changes = Partial<TransactionRecord>;

/**
 * Changes a transaction and carries the difference into balances and invoice; the status "cancelled" cancels it. A cancelled one
 * moves nothing any more, and stays cancelled. The journal stays as it was posted.
 */
export function updateTransaction(id: string, changes: Changes): Promise<TransactionRecord> {
  return write(id, 'update transaction', ({ status }) => {
    if (status === 'cancelled' && (changes.status ?? status) !== status)
      throw new Error('It has been cancelled');
    return { ...changes, updated_at: nowIso() };
  });
}

/** Cancels a transaction and takes it back from balances and invoice, once. Its journal stays. */
export async function cancelTransaction(id: string): Promise<void> {
  await write(id, 'cancel transaction', () => ({ status: 'cancelled' }));
}

async function write(id: string, doSomething: string, change: (stored: TransactionRecord) => Changes) {
  const fail = (error: unknown): never => {
    throw isNoRow(error) ? new Error('Transaction not found') : failedTo(doSomething, error);
  };
  const { data, error } = await supabase
    .from('transactions')
    .select('company_id')
    .eq('id', id)
    .single()
    .retry(true);
  if (error) return fail(error);

  const attempt = await beginAttempt(data.company_id, id).catch(fail);
  const changed = await changeOnce<TransactionRecord>(attempt.id, {
    table: 'transactions',
    match: { id },
    guard: ['amount', 'status', 'invoice_id', ...PLACED_BY],
    change,
  }).catch(async (error) => {
    await (isPassing(error) ? attempt.end(false) : attempt.settle());
    return fail(error);
  });
  await attempt.settle({ id: attempt.id, ...changed });
  return changed.after;
}
