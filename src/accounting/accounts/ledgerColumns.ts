/** No screen uses this file yet. */

import type { TransactionRecord } from '../records';

/** What a transaction puts into the debit and credit columns of the ledgers. */
export interface Columns {
  /**
   * Both sides are numbers, never null: the helpers below turn a missing amount into 0, so callers
   * can add and subtract without a check.
   */
  debit: number;
  credit: number;
}

type Amounts = Pick<
  TransactionRecord,
  'transaction_type' | 'amount' | 'deposit_amount' | 'withdrawal_amount'
>;
type OfAccount = Amounts & Pick<TransactionRecord, 'account_id' | 'to_account_id'>;
/**
 * The order is optional, so rows read without that join fit too. They then fall back on their
 * other amounts.
 */
type OfOrder = Amounts &
  Pick<TransactionRecord, 'transaction_subtype' | 'sales_order_id'> & {
    sales_order?: { grand_total: number | null } | null;
  };

const debit = (amount: number | null | undefined): Columns => ({ debit: amount || 0, credit: 0 });
const credit = (amount: number | null | undefined): Columns => ({ debit: 0, credit: amount || 0 });
/**
 * One object shared by all callers that get it, so it must not be changed. Spread it into a new
 * one instead.
 */
const NONE = debit(0);

/** Copies the transaction's own amounts: money that went out into debit, money that came in into credit. */
const asBooked = ({ withdrawal_amount, deposit_amount }: Amounts): Columns => ({
  debit: withdrawal_amount || 0,
  credit: deposit_amount || 0,
});

/** The amount, or the first of the stand-ins that is not 0. */
const amountOr = (amount: number | null, ...standIns: (number | null | undefined)[]) =>
  amount && amount > 0 ? amount : standIns.find(Boolean);

/** Seen from one cash or bank account. */
export function accountColumns(transaction: OfAccount, accountId: string): Columns {
  const { transaction_type, amount, account_id, to_account_id } = transaction;
  const isOwn = account_id === accountId;
  // Transfers come first because they alone concern an account through `to_account_id`. The check
  // after this block would drop the receiving side.
  if (transaction_type === 'transfer') {
    if (isOwn) return debit(amount);
    return to_account_id === accountId ? credit(amount) : NONE;
  }
  if (!isOwn) return NONE;
  if (transaction_type === 'receipt') return credit(amount);
  if (transaction_type === 'payment') return debit(amount);
  // A journal's own amount is not used here, since it doesn't say whether money came or went. With
  // amount 300 and no booked sides the account gets 0 and 0.
  return transaction_type === 'journal' ? asBooked(transaction) : NONE;
}

/**
 * A transfer appears once in the general ledger, as debit, whereas the two accounts concerned see
 * a side each.
 */
export function generalColumns(transaction: OfOrder): Columns {
  const { transaction_type, amount, deposit_amount, withdrawal_amount, sales_order } = transaction;
  if (transaction_type === 'receipt') return credit(amount);
  if (transaction_type === 'payment' || transaction_type === 'transfer') return debit(amount);
  if (transaction_type !== 'journal') return NONE;
  if (transaction.sales_order_id) {
    // An amount of 300 wins over the order total. With amount 0 the total is taken, and without a
    // total the deposit, then the withdrawal. If all are empty the debit is 0.
    return debit(amountOr(amount, sales_order?.grand_total, deposit_amount, withdrawal_amount));
  }
  return bookedOrAmount(transaction);
}

export function customerColumns(transaction: OfOrder): Columns {
  const { transaction_type, amount, deposit_amount, withdrawal_amount, sales_order } = transaction;
  if (transaction_type === 'receipt') return credit(amount);
  if (transaction_type === 'payment') return debit(amount);
  if (transaction_type !== 'journal') return NONE;
  // Must come before the check for an order, or a refund that names its order would be charged to
  // the customer as debit.
  if (transaction.transaction_subtype === 'refund_given') {
    return credit(amountOr(amount, withdrawal_amount, deposit_amount));
  }
  if (transaction.sales_order_id) {
    return debit(amountOr(amount, sales_order?.grand_total, withdrawal_amount, deposit_amount));
  }
  return bookedOrAmount(transaction);
}

/**
 * The reverse of the customer's view for receipts and payments. Transfers and journals leave both
 * columns at 0.
 */
export function supplierColumns({ transaction_type, amount }: Amounts): Columns {
  if (transaction_type === 'payment') return credit(amount);
  return transaction_type === 'receipt' ? debit(amount) : NONE;
}

/**
 * Booked sides win over the amount: a deposit of 40 beside an amount of 300 gives a credit of 40.
 * With nothing booked, the 300 becomes debit, and an amount that is null or below 0 becomes 0.
 */
function bookedOrAmount(transaction: Amounts): Columns {
  const booked = asBooked(transaction);
  return booked.debit > 0 || booked.credit > 0 ? booked : debit(amountOr(transaction.amount));
}
