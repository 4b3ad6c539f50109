import { AlreadyRecorded } from '@/app/backend/writing/insertFromForm';
import { formatCurrency } from '@/ui/amounts/money';
import type { TransactionRecord } from '../records';
import { beginAttempt } from './attempts';
import type { NewTransaction } from './postingSteps';
import { updateTransaction } from './transactionChanges';

/** How much went from where to where, for whom, and by which paper: the next cheque is another payment. */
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
  'expense_category_id',
  'payment_method',
  'reference_number',
] as const;

/** What only describes a posting. The date is in neither list: a save repeated after midnight is the same save. */
const WORDS = ['description', 'narration', 'notes', 'attachments'] as const;

function alreadyRecorded({ transaction_number, amount, status }: TransactionRecord) {
  const recorded = `This was already recorded as ${transaction_number} for ${formatCurrency(amount)}`;
  return new AlreadyRecorded(
    status === 'cancelled'
      ? `${recorded} and has been cancelled since.`
      : `${recorded}. Your later changes were not saved.`,
  );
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
  // Two taxis at the same price differ in nothing else.
  const isOtherPurpose = !stored.customer_id && !stored.supplier_id && differs('description');
  if (stored.status === 'cancelled' || isOtherEntity || isOtherPurpose || MONEY.some(differs))
    throw alreadyRecorded(stored);

  const reworded = WORDS.filter((column) => given[column] !== undefined && differs(column));
  if (!reworded.length) return stored;
  return updateTransaction(stored.id, Object.fromEntries(reworded.map((column) => [column, given[column]])));
}
