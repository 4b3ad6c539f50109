import { failedTo, isDuplicate } from '@/app/failures';
import { newId } from '@/app/ids';
import { insertOnce, PerhapsWritten } from '@/app/insertOnce';
import { pauseBeforeTry } from '@/app/pause';
import { handlePaymentCancellation } from './invoicePayments';
import { isMultiEntityEnabled } from './operatingCompanies';
import {
  applyToInvoice,
  chooseOperatingCompany,
  moveBalances,
  type NewTransaction,
  refreshOrderStatus,
} from './postingSteps';
import type { TransactionRecord } from './records';
import { createShadowJournalFromTransaction } from './shadowJournal';
import { drawTransactionNumber } from './transactionNumbers';

const NUMBER_TRIES = 25;

interface Posting {
  record: NewTransaction & { id: string; transaction_number: string };
  /** The invoice that has taken the amount already. */
  appliedTo: string | null;
  /** The engine drew the number and may draw another. */
  isNumberDrawn: boolean;
}

/**
 * Postings of which nobody knows whether they were written, since the network went away, by what was asked for. Asked for
 * again, they go on where they stopped.
 */
const inDoubt = new Map<string, Posting>();

/**
 * Records a receipt, payment, transfer or journal and everything that follows from it, in this order: number, operating
 * company, invoice, the row itself, balances, order status, journal. Once the row is there the posting stands: what fails
 * after it is logged. Throws with a message for the user when nothing was recorded.
 */
export async function createTransaction(given: NewTransaction): Promise<TransactionRecord> {
  const request = JSON.stringify(given);
  const isMultiEntity = await isMultiEntityEnabled();
  const posting = inDoubt.get(request) ?? (await prepare(given, isMultiEntity));
  inDoubt.delete(request);

  let transaction: TransactionRecord;
  try {
    transaction = await insert(posting);
  } catch (error) {
    if (error instanceof PerhapsWritten) {
      console.error('Error looking for transaction:', error);
      inDoubt.set(request, posting);
    } else if (posting.appliedTo) {
      await takeBack(posting.appliedTo, given.amount);
    }
    throw failedTo('create transaction', error);
  }

  await moveBalances(transaction, 'create', isMultiEntity);
  await refreshOrderStatus(transaction.sales_order_id);
  if (transaction.coa_id && transaction.status === 'completed') void writeJournal(transaction);
  return transaction;
}

async function prepare(given: NewTransaction, isMultiEntity: boolean): Promise<Posting> {
  const transaction_number =
    given.transaction_number || (await drawTransactionNumber(given.company_id, given.transaction_type));
  const record = { ...given, id: newId(), transaction_number };
  if (isMultiEntity && !record.operating_company_id) {
    record.operating_company_id = await chooseOperatingCompany(record);
  }
  const appliedTo = await applyToInvoice(record);
  if (appliedTo) record.invoice_id = appliedTo;
  return { record, appliedTo, isNumberDrawn: !given.transaction_number };
}

async function insert({ record, isNumberDrawn }: Posting): Promise<TransactionRecord> {
  for (let tries = 1; ; tries++) {
    try {
      return await insertOnce<TransactionRecord>('transactions', record);
    } catch (error) {
      if (!isDuplicate(error) || !isNumberDrawn || tries === NUMBER_TRIES) throw error;
      await pauseBeforeTry(tries);
      record.transaction_number = await drawTransactionNumber(record.company_id, record.transaction_type);
    }
  }
}

async function takeBack(invoiceId: string, amount: number) {
  await handlePaymentCancellation(invoiceId, amount).catch((error) =>
    console.error('Error taking the payment back from the invoice:', error),
  );
}

async function writeJournal(transaction: TransactionRecord) {
  const { success, error } = await createShadowJournalFromTransaction(transaction);
  if (!success) console.error('Failed to create shadow journal:', error);
}
