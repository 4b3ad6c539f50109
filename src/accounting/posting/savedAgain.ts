import { formatCurrency } from '@/ui/amounts/money';
import type { TransactionRecord } from '../records';
import { beginAttempt } from './attempts';
import type { NewTransaction } from './postingSteps';
import { updateTransaction } from './transactionChanges';

/** How much went from where to where, and for whom. */
const MONEY = [
  'amount',
  'transaction_type',
  'transaction_subtype',
  'account_id',
  'to_account_id',
  'coa_id',
  'contra_coa_id',
  'customer_id',
  'supplier_id',
  'employee_id',
  'sales_order_id',
  'purchase_order_id',
  'vendor_bill_id',
] as const;

/** What only describes a posting. The date is in neither list: a save repeated after midnight is the same save. */
const WORDS = [
  'payment_method',
  'reference_number',
  'description',
  'narration',
  'notes',
  'attachments',
  'expense_category_id',
] as const;

/** An earlier save under this id was recorded, and is not what is asked for now. Nothing of the new one has been written. */
export class AlreadyRecorded extends Error {
  constructor(readonly transaction: TransactionRecord) {
    const recorded = `${transaction.transaction_number} for ${formatCurrency(transaction.amount)}`;
    super(
      transaction.status === 'cancelled'
        ? `This was already recorded as ${recorded} and has been cancelled since.`
        : `This was already recorded as ${recorded}. Your later changes were not saved.`,
    );
  }
}

/**
 * A save that finds its row: the earlier one did land. New words are taken over. Other money is refused, since the journal of
 * the first can't follow, and only the user knows whether the second is a correction or another payment.
 */
export async function saveAgain(
  stored: TransactionRecord,
  given: NewTransaction,
): Promise<TransactionRecord> {
  // The save that wrote the row may have been another phone's, which is still without a network.
  await (await beginAttempt(stored.company_id, stored.id)).settle();

  const differs = (column: keyof TransactionRecord) =>
    JSON.stringify(given[column] ?? null) !== JSON.stringify(stored[column]);
  const isOtherEntity = !!given.operating_company_id && differs('operating_company_id');
  if (stored.status === 'cancelled' || isOtherEntity || MONEY.some(differs))
    throw new AlreadyRecorded(stored);

  const reworded = WORDS.filter((column) => given[column] !== undefined && differs(column));
  if (!reworded.length) return stored;
  return updateTransaction(stored.id, Object.fromEntries(reworded.map((column) => [column, given[column]])));
}
