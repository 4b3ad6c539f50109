import type { TransactionRecord } from '../records';

export type Move = 'add' | 'subtract';
/** Which way the contra account of a receipt or journal goes: a receivable goes down when a customer pays. */
export type ContraAction = 'credit_decrease' | 'credit_increase';

/** How a transaction moves its two chart accounts. Their normal balances play no part. */
export function chartMoves(
  transactionType: string,
  contraAction?: ContraAction,
): { main: Move; contra: Move } {
  if (transactionType === 'payment' || transactionType === 'transfer') {
    return { main: 'subtract', contra: 'add' };
  }
  return { main: 'add', contra: contraAction === 'credit_decrease' ? 'subtract' : 'add' };
}

export const isCustomerReceipt = (subtype: string | null | undefined) =>
  subtype === 'customer_payment' || subtype === 'advance_receipt';

export function contraActionOf(
  transaction: Pick<TransactionRecord, 'transaction_type' | 'transaction_subtype' | 'contra_coa_id'>,
): ContraAction {
  const lowersReceivable =
    transaction.transaction_type === 'receipt' &&
    isCustomerReceipt(transaction.transaction_subtype) &&
    !!transaction.contra_coa_id;
  return lowersReceivable ? 'credit_decrease' : 'credit_increase';
}
