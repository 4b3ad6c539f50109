/** @jest-environment ./backend/testing/environment.ts */

import { afterFirst } from '@backend/testing/network';
import { insert } from '@backend/testing/rows';
import type { TransactionRecord } from '../records';
import { one, openBooks } from '../testRows';
import { createTransaction } from './posting';
import { cancelTransaction, updateTransaction } from './transactionChanges';

type Books = Awaited<ReturnType<typeof openBooks>>;

let books: Books;
let receipt: TransactionRecord;

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
});

beforeEach(async () => {
  books = await openBooks();
  // 60 of 100 is paid, so each test starts from 60 in cash, -60 in receivable, 60 on the invoice
  // and the status "partial".
  receipt = await createTransaction(books.receipt(await books.order(100), 60));
});

/**
 * Answers cash, receivable, the invoice's paid amount and the order's payment status, in this
 * order.
 */
async function standing() {
  const { paid, status } = await one(
    `select paid_amount::float as paid, payment_status as status from invoices join sales_orders on sales_orders.id = sales_order_id
    where invoices.company_id = $1`,
    [books.companyId],
  );
  return [await books.balance(books.cash), await books.balance(books.receivable), paid, status];
}

test('a changed amount moves balances, invoice and order by the difference', async () => {
  await updateTransaction(receipt.id, { amount: 100 });
  expect(await standing()).toEqual([100, -100, 100, 'paid']);
});

test('a receipt that goes elsewhere is taken back from where it was', async () => {
  // An other receipt adds to its contra account, a customer's takes from it.
  await updateTransaction(receipt.id, {
    coa_id: books.receivable,
    contra_coa_id: books.cash,
    transaction_subtype: 'other_receipt',
    amount: 50,
  });
  // The old posting is undone first, which brings both accounts from 60 and -60 to 0. The new one
  // then adds 50 to each, and the invoice goes from 60 to 50.
  expect(await standing()).toEqual([50, 50, 50, 'partial']);
});

test('a receipt is cancelled once, however often it is asked, and changes nothing afterwards', async () => {
  await Promise.all([cancelTransaction(receipt.id), cancelTransaction(receipt.id)]);
  await cancelTransaction(receipt.id);
  // The row still accepts the change, but a cancelled transaction moves no balance or invoice.
  await updateTransaction(receipt.id, { amount: 90 });
  expect(await standing()).toEqual([0, 0, 0, 'unpaid']);
});

test('the status "cancelled" cancels what was posted, and cannot be undone', async () => {
  // The 60 that was posted is taken back, not the 90 that comes along with the status.
  await updateTransaction(receipt.id, { status: 'cancelled', amount: 90 });
  await expect(updateTransaction(receipt.id, { status: 'completed' })).rejects.toThrow('has been cancelled');
  expect(await standing()).toEqual([0, 0, 0, 'unpaid']);
});

test('a transaction that the office posted is taken back whole', async () => {
  const posted = books.receipt(null, 25);
  // The row is inserted directly, without moving a balance. Cancelling it still takes its 25 out:
  // cash goes from 60 to 35, while the invoice, which it never named, stays at 60.
  await insert('transactions', [{ ...posted, transaction_number: 'RCT-1' }]);
  await cancelTransaction(posted.id);
  expect(await standing()).toEqual([35, -35, 60, 'partial']);
});

test('two changes at once leave what the transaction says', async () => {
  await Promise.all([80, 70].map((amount) => updateTransaction(receipt.id, { amount })));
  // Either change may come last, so the stored amount decides what balances and invoice must show.
  // Both amounts are below 100, hence "partial".
  const amount = Number((await one('select amount from transactions where id = $1', [receipt.id])).amount);
  expect(await standing()).toEqual([amount, -amount, amount, 'partial']);
});

test("a note that is corrected while a cashier takes the rest leaves the order's status alone", async () => {
  // The other receipt of 40 lands right after the change has read the invoices, when they still
  // say 60. A status worked out from that reading would put "partial" over "paid".
  afterFirst('GET invoices', () => createTransaction(books.receipt(receipt.sales_order_id, 40)));
  await updateTransaction(receipt.id, { notes: 'By post' });
  expect(await standing()).toEqual([100, -100, 100, 'paid']);
});

test('what is not there is neither changed nor cancelled', async () => {
  // A company's id is well formed but belongs to no transaction, so the lookup comes back empty.
  await expect(updateTransaction(books.companyId, { amount: 1 })).rejects.toThrow('Transaction not found');
  await expect(cancelTransaction(books.companyId)).rejects.toThrow('Transaction not found');
});
