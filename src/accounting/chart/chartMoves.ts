import type { TransactionRecord } from '../records';

export type Move = 'add' | 'subtract';
/** Whether the contra account of a receipt goes down, as a receivable does when its customer pays, or up. */
export type ContraAction = 'credit_decrease' | 'credit_increase';

/** How a transaction moves its two chart accounts. Their normal balances play no part. */
export function chartMoves(
  transactionType: string,
  contraAction?: ContraAction,
): { main: Move; contra: Move } {
  if (transactionType === 'payment' || transactionType === 'transfer')
    return { main: 'subtract', contra: 'add' };
  return { main: 'add', contra: contraAction === 'credit_decrease' ? 'subtract' : 'add' };
}

const isCustomerReceipt = (subtype: string | null | undefined) =>
  subtype === 'customer_payment' || subtype === 'advance_receipt';

export const contraActionOf = ({
  transaction_type: type,
  transaction_subtype: subtype,
  contra_coa_id,
}: Partial<TransactionRecord>): ContraAction =>
  contra_coa_id && type === 'receipt' && isCustomerReceipt(subtype) ? 'credit_decrease' : 'credit_increase';
