import { isPassing } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { changesOfRow, withdrawChange } from '@/app/backend/once/landedChanges';
import { finishOwedWork, owe, type Work } from '@/app/backend/once/owedWork';
import type { LandedChange } from '@/app/backend/once/records';
import { takeBackPayment } from '../invoices/invoicePayments';
import type { InvoiceRecord, TransactionRecord } from '../records';
import { carryOut } from './consequences';
import { refreshOrderStatus } from './postingSteps';

/** One try at writing a transaction's row: a save, an edit or a cancel. Its id is that of the write; every move derives from it. */
export interface PostingAttempt extends Work {
  transactionId: string;
}

export const invoiceChangeOf = (attemptId: string) => derivedId(attemptId, 'invoice');

/** From here until it has ended well, the attempt is owed. */
export async function beginAttempt(companyId: string, transactionId: string) {
  const work: PostingAttempt = { kind: 'posting', id: newId(), companyId, transactionId };
  const end = await owe(work);
  return {
    id: work.id,
    end,
    /** Does now what the network allows of the rest. */
    async settle(landed?: LandedChange<TransactionRecord>) {
      const settling = landed ? carryOutHistory(transactionId, landed) : settlePosting(work);
      await end(
        await settling.catch((error) => {
          console.error('Error finishing transaction:', error);
          return !isPassing(error);
        }),
      );
    },
  };
}

/** Brings an attempt to its end from wherever it broke off: forward when its row was written, back when it wasn't. */
export async function settlePosting({ id, transactionId }: PostingAttempt): Promise<boolean> {
  const landed = await withdrawChange<TransactionRecord>(id);
  if (!landed && !(await takeBackFromInvoice(id))) return false;
  return carryOutHistory(transactionId, landed);
}

/** Brings every earlier try at a transaction to its end, after which its row is there or never will be. False if that must wait. */
export const settleTries = (transactionId: string) =>
  finishOwedWork<PostingAttempt>({ posting: settlePosting }, (work) => work.transactionId === transactionId);

async function takeBackFromInvoice(attemptId: string) {
  const applied = await withdrawChange<InvoiceRecord>(invoiceChangeOf(attemptId));
  if (!applied) return true;
  await takeBackPayment(applied, derivedId(attemptId, 'invoice taken back'));
  // A colleague's receipt may have shown the order as paid meanwhile.
  return refreshOrderStatus(applied.after.sales_order_id);
}

/**
 * Goes through all that was done to the transaction, on whichever phone, oldest first; moves that were made are not made again.
 * So a cancel or an edit takes back only what is there, and a phone that comes back late finds nothing left to do. A
 * transaction that the office wrote has no such beginning, and counts as carried out.
 */
async function carryOutHistory(transactionId: string, own: LandedChange<TransactionRecord> | null) {
  const history = await changesOfRow<TransactionRecord>('transactions', transactionId);
  if (own && !history.some(({ id }) => id === own.id)) history.push(own);
  const isCancelled = history.at(-1)?.after.status === 'cancelled';
  for (const change of history) if (!(await carryOut(change, isCancelled))) return false;
  return true;
}
