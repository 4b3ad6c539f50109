import type { TransactionRecord } from '../records';

export type Move = 'add' | 'subtract';
/** Which way the contra account goes: a receivable goes down when a customer pays, and a payable when a supplier is paid. */
export type ContraAction = 'credit_decrease' | 'credit_increase' | 'debit_decrease';

/** How a transaction moves its two chart accounts. Their normal balances play no part. */
export function chartMoves(
  transactionType: string,
  contraAction?: ContraAction,
): { main: Move; contra: Move } {
  if (transactionType === 'payment' || transactionType === 'transfer') {
    return { main: 'subtract', contra: contraAction === 'debit_decrease' ? 'subtract' : 'add' };
  }
  return { main: 'add', contra: contraAction === 'credit_decrease' ? 'subtract' : 'add' };
}

export const isCustomerReceipt = (subtype: string | null | undefined) =>
  subtype === 'customer_payment' || subtype === 'advance_receipt';

export function contraActionOf(
  transaction: Pick<TransactionRecord, 'transaction_type' | 'transaction_subtype' | 'contra_coa_id'>,
): ContraAction {
  const { transaction_type: type, transaction_subtype: subtype, contra_coa_id } = transaction;
  if (contra_coa_id && type === 'receipt' && isCustomerReceipt(subtype)) return 'credit_decrease';
  if (contra_coa_id && type === 'payment' && subtype === 'vendor_payment') return 'debit_decrease';
  return 'credit_increase';
}
