import { failedTo, isDuplicate, isPassing, NothingWritten } from '@/app/backend/failures';
import { insertAsChange } from '@/app/backend/once/changeOnce';
import { pauseBeforeTry } from '@/app/backend/pause';
import { PerhapsWritten } from '@/app/backend/writing/insertOnce';
import { readMultiEntity } from '../entities/operatingCompanies';
import type { TransactionRecord } from '../records';
import { beginAttempt, invoiceChangeOf, settleTries } from './attempts';
import { findTransaction } from './findTransaction';
import {
  applyToInvoice,
  chooseOperatingCompany,
  moveBalances,
  type NewTransaction,
  refreshOrderStatus,
  writeJournal,
} from './postingSteps';
import { saveAgain } from './savedAgain';
import { drawTransactionNumber } from './transactionNumbers';

const NUMBER_TRIES = 25;

/**
 * Records a receipt, payment, transfer or journal and everything that follows from it, in this order: number, operating
 * company, invoice, the row itself, balances, order status, journal. Once the row is there the posting stands: what a gap in
 * the network leaves undone is finished later.
 *
 * The caller makes the `id` and keeps it until a save has succeeded, whatever is edited in between: under one id there is one
 * posting. Throws with a message for the user; `PerhapsWritten` when only saving again can tell whether it was recorded, and
 * `AlreadyRecorded` when it was, with other money.
 */
export async function createTransaction(given: NewTransaction): Promise<TransactionRecord> {
  const fail = (error: unknown): never => {
    // The reason itself, without the step at which it came.
    const { message } = failedTo('create transaction', (error instanceof Error && error.cause) || error);
    throw new NothingWritten(message, { cause: error });
  };
  // What an earlier save left on an invoice comes off first: it would decide which invoice takes this one.
  const isSettled = await settleTries(given.id);
  const [stored, transaction_number, isMultiEntity] = await Promise.all([
    findTransaction(given),
    given.transaction_number || drawTransactionNumber(given.company_id, given.transaction_type),
    readMultiEntity(given.company_id),
  ]).catch(fail);
  if (stored) return saveAgain(stored, given);
  if (!isSettled) fail(new Error('The earlier try could not be checked yet. Please try again.'));

  const record = { ...given, transaction_number };
  if (isMultiEntity && !record.operating_company_id) {
    record.operating_company_id = await chooseOperatingCompany(record);
  }

  const attempt = await beginAttempt(given.company_id, given.id).catch(fail);
  let transaction: TransactionRecord;
  let isSent = false;
  try {
    record.invoice_id = await applyToInvoice(record, invoiceChangeOf(attempt.id));
    isSent = true;
    transaction = await insert(attempt.id, record, !given.transaction_number);
  } catch (error) {
    await (isPassing(error) ? attempt.end(false) : attempt.settle());
    if (isSent && isPassing(error)) {
      throw new PerhapsWritten(failedTo('create transaction', error).message, { cause: error });
    }
    const ofAnother = isDuplicate(error) ? await findTransaction(given).catch(fail) : null;
    return ofAnother ? saveAgain(ofAnother, given) : fail(error);
  }

  const isMoved =
    (await moveBalances(attempt.id, transaction, 'create', isMultiEntity)) &&
    (await refreshOrderStatus(transaction.sales_order_id));
  if (isMoved) void writeJournal(transaction).then(attempt.end);
  else await attempt.end(false);
  return transaction;
}

async function insert(
  changeId: string,
  record: NewTransaction,
  isNumberDrawn: boolean,
): Promise<TransactionRecord> {
  for (let tries = 1; ; tries++) {
    try {
      return await insertAsChange<TransactionRecord>(changeId, 'transactions', record);
    } catch (error) {
      if (!isDuplicate(error) || !isNumberDrawn || tries === NUMBER_TRIES) throw error;
      if (await findTransaction(record)) throw error;
      await pauseBeforeTry(tries);
      record.transaction_number = await drawTransactionNumber(record.company_id, record.transaction_type);
    }
  }
}
