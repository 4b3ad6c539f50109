import { changeTime } from '@/app/backend/changeTime';
import { failedTo, isDuplicate } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { insertOnce, PerhapsWritten } from '@/app/backend/insertOnce';
import { pauseBeforeTry } from '@/app/backend/pause';
import { isMultiEntityEnabled } from '../entities/operatingCompanies';
import { handlePaymentCancellation } from '../invoices/invoicePayments';
import { createShadowJournalFromTransaction } from '../journal/shadowJournal';
import type { TransactionRecord } from '../records';
import {
  applyToInvoice,
  chooseOperatingCompany,
  moveBalances,
  type NewTransaction,
  refreshOrderStatus,
} from './postingSteps';
import { drawTransactionNumber } from './transactionNumbers';

const NUMBER_TRIES = 25;

/** By these a posting that is asked for again finds what it has written already. */
interface Attempt {
  id: string;
  paidAt: string;
  /** The invoice that has taken the amount. */
  invoiceId: string | null;
}

/**
 * Attempts of which nobody knows whether they were recorded, since the network went away, by what was asked for. Asked for
 * again, they go on.
 */
const inDoubt = new Map<string, Attempt>();

/**
 * Records a receipt, payment, transfer or journal and everything that follows from it, in this order: number, operating
 * company, invoice, the row itself, balances, order status, journal. Once the row is there the posting stands: what fails
 * after it is logged. Throws with a message for the user when nothing was recorded.
 */
export async function createTransaction(given: NewTransaction): Promise<TransactionRecord> {
  const request = JSON.stringify(given);
  const attempt = inDoubt.get(request) ?? { id: newId(), paidAt: changeTime(), invoiceId: null };
  const [transaction_number, isMultiEntity] = await Promise.all([
    given.transaction_number || drawTransactionNumber(given.company_id, given.transaction_type),
    isMultiEntityEnabled(),
  ]).catch((error) => {
    throw failedTo('create transaction', error);
  });
  const record = { ...given, id: attempt.id, transaction_number };
  if (isMultiEntity && !record.operating_company_id) {
    record.operating_company_id = await chooseOperatingCompany(record);
  }
  attempt.invoiceId ??= await applyToInvoice(record, attempt.paidAt);
  if (attempt.invoiceId) record.invoice_id = attempt.invoiceId;

  inDoubt.delete(request);
  let transaction: TransactionRecord;
  try {
    transaction = await insert(record, !given.transaction_number);
  } catch (error) {
    if (error instanceof PerhapsWritten) {
      console.error('Error looking for transaction:', error);
      inDoubt.set(request, attempt);
    } else if (attempt.invoiceId) {
      await takeBack(attempt.invoiceId, given.amount);
    }
    throw failedTo('create transaction', error);
  }

  await moveBalances(transaction, 'create', isMultiEntity);
  await refreshOrderStatus(transaction.sales_order_id);
  if (transaction.coa_id && transaction.status === 'completed') void writeJournal(transaction);
  return transaction;
}

type Numbered = NewTransaction & { id: string; transaction_number: string };

async function insert(record: Numbered, isNumberDrawn: boolean): Promise<TransactionRecord> {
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
