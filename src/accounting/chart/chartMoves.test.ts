/*
 * Checks which way a transaction moves its main and contra chart accounts. Each case asks
 * contraActionOf first and hands its answer to chartMoves, so the two are tested together.
 */
import type { TransactionType } from '../records';
import { chartMoves, contraActionOf } from './chartMoves';

// The journal row shows that the kind customer_payment alone does not lower the contra account;
// the type must be a receipt too.
test.each<[TransactionType, string, string | null, string, string]>([
  ['receipt', 'customer_payment', 'receivable', 'add', 'subtract'],
  ['receipt', 'advance_receipt', 'receivable', 'add', 'subtract'],
  ['receipt', 'other_receipt', 'income', 'add', 'add'],
  ['payment', 'vendor_payment', 'payable', 'subtract', 'add'],
  ['payment', 'expense_paid', 'rent', 'subtract', 'add'],
  ['transfer', 'bank_to_cash', 'cash', 'subtract', 'add'],
  ['journal', 'customer_payment', 'receivable', 'add', 'add'],
])('a %s of the kind %s', (transaction_type, transaction_subtype, contra_coa_id, main, contra) => {
  const action = contraActionOf({ transaction_type, transaction_subtype, contra_coa_id });
  expect(chartMoves(transaction_type, action)).toEqual({ main, contra });
});
