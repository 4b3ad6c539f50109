/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { chance } from '@backend/demo/chance';
import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { createVendorBillFromGRN } from '@/payables/billing/billFromReceipt';
import { updateVendorBillStatus } from '@/payables/bills/billDecisions';
import { addReceipt, OASIS, signInAsNadia } from '@/payables/testRows';
import { CUSTOMER_RECEIPT, type PaymentCategory, SUPPLIER_PAYMENT } from './categories';
import { emptyForm, type RecordPaymentForm } from './form';
import { fetchAccounts } from './references';
import { recordEntry } from './submission';

/**
 * What the ledger says is owed to suppliers and by customers, and what the bills and invoices themselves say. Both must always change by
 * the same amounts.
 */
async function standing() {
  // The payables balance is negated so that it grows with the debt, as the sum over the bills
  // does. Bills in a status other than 'unpaid' or 'paid' are left out of that sum.
  const [row] = await sql(
    `select (select -current_balance from chart_of_accounts where company_id = $1 and account_code = '2110') as payables,
      (select sum(total_amount - amount_paid) from vendor_bills where company_id = $1 and status in ('unpaid', 'paid')) as bills,
      (select current_balance from chart_of_accounts where company_id = $1 and account_code = '1210') as receivables,
      (select sum(balance_due) from invoices where company_id = $1) as invoices`,
    [OASIS],
  );
  return row as Record<'payables' | 'bills' | 'receivables' | 'invoices', number>;
}

beforeAll(() => {
  // Attempts are meant to fail here, and their logging would bury the result of the test.
  for (const method of ['log', 'error'] as const) jest.spyOn(console, method).mockImplementation();
  hurryRetries();
  signInAsNadia();
});

test('bills and invoices agree with the books after any trouble', async () => {
  const draws = chance('troubles');
  const before = await standing();
  const [account] = await fetchAccounts(OASIS);
  // The id comes from outside, so that every attempt of one payment carries the same one. `values`
  // are spread last and win over the empty form.
  const post = (id: string, category: PaymentCategory, values: Partial<RecordPaymentForm>) =>
    recordEntry({
      ...{ id, companyId: OASIS, account, category },
      form: { ...emptyForm(account?.id), category, ...values },
    });

  /** Presses again and again, as a user would, while the network is cut at random moments. Ends with the first success. */
  async function insist<Answer>(act: () => Promise<Answer>): Promise<Answer> {
    for (let tries = 0; tries < 100; tries++) {
      // The number of checks that pass before the cut. With 2 drawn, the condition below sees 2, 1
      // and 0, so it holds at the third check and at no other, and leaves -1 behind.
      let left = draws.whole(0, 12);
      const when = draws.pick(['before it is sent', 'before its answer arrives'] as const);
      const first = cutNetwork(when, () => left-- === 0);
      // Once the count has fallen below -1, later requests are stopped as well, so the connection
      // stays down until this attempt is over.
      const rest = cutNetwork('before it is sent', () => left < -1);
      // The value is wrapped in an object so that a success that answers with nothing still
      // differs from a failure, which gives null.
      const answer = await act().then(
        (value) => ({ value }),
        () => null,
      );
      // Undone in the reverse order of their making, and before the outcome is looked at, so that
      // no cut reaches into the next attempt.
      rest.restore();
      first.restore();
      if (answer) return answer.value;
    }
    throw new Error('No try was successful');
  }

  for (let turn = 0; turn < 6; turn++) {
    // Only the larger total goes through the approval step below.
    const total = draws.pick([2100, 21_000]);
    const goods_receipt_id = await addReceipt(total);
    // Made outside `insist`, as are the ids further down. An id made within the retried function
    // would make each attempt a new record, and a lost answer would end in duplicates.
    const vendorBillId = newId();
    await insist(() => createVendorBillFromGRN(OASIS, { goods_receipt_id }, vendorBillId));
    if (total > 10_000) await insist(() => updateVendorBillStatus(vendorBillId, 'unpaid', 'approved'));
    // Two payments that together settle the bill: 500 and 1600, or 500 and 20,500. That is why
    // payables and bills must end where they began.
    for (const amount of ['500', String(total - 500)]) {
      const paymentId = newId();
      await insist(() => post(paymentId, SUPPLIER_PAYMENT, { vendorBillId, amount }));
    }

    const invoiceId = newId();
    // Inserted as a bare row, without a posting. The invoices therefore gain 900 that the ledger's
    // receivables never see, which the expected sums below allow for.
    await insert('invoices', [{ id: invoiceId, company_id: OASIS, invoice_number: invoiceId, total: 900 }]);
    const receiptId = newId();
    await insist(() => post(receiptId, CUSTOMER_RECEIPT, { invoiceId, amount: '600' }));
  }
  const after = await standing();
  expect([after.payables, after.bills]).toEqual([before.payables, before.bills]);
  // Each of the 6 turns collects 600, so the ledger falls by 3600. On the invoices 900 - 600 = 300
  // stays open per turn, 1800 in all.
  expect(after.receivables).toBe(before.receivables - 6 * 600);
  expect(after.invoices).toBe(before.invoices + 6 * 300);
});
