/*
 * Pins down which side of the ledger, debit or credit, a transaction falls on for an account, the
 * general ledger, a customer and a supplier. One base transaction of 300 is varied by type, and
 * each case calls a column function and compares its result with an expected pair. The pairs read
 * debit first, then credit.
 */
import { accountColumns, customerColumns, generalColumns, supplierColumns } from './ledgerColumns';

const transaction = {
  transaction_subtype: null as string | null,
  account_id: 'A',
  to_account_id: null as string | null,
  amount: 300,
  deposit_amount: 0,
  withdrawal_amount: 0,
  sales_order_id: null as string | null,
};
const transfer = { ...transaction, transaction_type: 'transfer' as const, to_account_id: 'B' };
const journal = { ...transaction, transaction_type: 'journal' as const };
const receipt = { ...transaction, transaction_type: 'receipt' as const };
const payment = { ...transaction, transaction_type: 'payment' as const };
/**
 * The amount must be 0 here, since a positive one would be taken before the order total of 900.
 */
const ofOrder = { ...journal, amount: 0, sales_order_id: 'O', sales_order: { grand_total: 900 } };

// The column functions run while this table is built, so one that throws stops the whole file and
// not just its own case.
test.each([
  ['a transfer leaves one account', accountColumns(transfer, 'A'), [300, 0]],
  ['and reaches the other', accountColumns(transfer, 'B'), [0, 300]],
  ['a receipt is credit', accountColumns(receipt, 'A'), [0, 300]],
  ['a journal without booked sides stays out of the account', accountColumns(journal, 'A'), [0, 0]],
  ['and is debit in the general ledger', generalColumns(journal), [300, 0]],
  ['a booked journal keeps its sides', generalColumns({ ...journal, deposit_amount: 40 }), [0, 40]],
  ['an order journal without an amount takes the order total', generalColumns(ofOrder), [900, 0]],
  [
    'a refund by journal is credit to the customer',
    customerColumns({ ...journal, transaction_subtype: 'refund_given' }),
    [0, 300],
  ],
  ['a payment is debit to the customer', customerColumns(payment), [300, 0]],
  ['and credit to the supplier', supplierColumns(payment), [0, 300]],
  ['a transfer is neither to the supplier', supplierColumns(transfer), [0, 0]],
])('%s', (_, { debit, credit }, columns) => {
  expect([debit, credit]).toEqual(columns);
});
