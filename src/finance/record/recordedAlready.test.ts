/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { cutNetwork } from '@backend/testing/network';
import { insert } from '@backend/testing/rows';
import type { TransactionRecord } from '@/accounting/records';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { CUSTOMER_RECEIPT, PAYMENT_CATEGORIES, type PaymentCategory, SUPPLIER_PAYMENT } from './categories';
import { emptyForm, type RecordPaymentForm } from './form';
import { recordedAlready } from './recordedAlready';

const company_id = demoId('company:oasis');
const customer_id = demoId('customer:1');
const supplier_id = demoId('supplier:1');
const employee_id = demoId('worker:sara');
const vendor_bill_id = newId();
const sales_order_id = newId();
const invoice_id = newId();
/** Of the form's entry. */
const id = newId();

/**
 * The constants with snake_case keys are rows as a colleague has stored them, those with camelCase
 * keys are values of the form. A case below pairs one of each.
 */
const received = { transaction_type: 'receipt', customer_id } as const;
const paid = { transaction_type: 'payment', supplier_id } as const;
const salary = { transaction_type: 'payment', employee_id, status: 'pending' } as const;
const receipt = { category: CUSTOMER_RECEIPT, customerId: customer_id };
const payment = { category: SUPPLIER_PAYMENT, supplierId: supplier_id };
const ofBill = { ...payment, vendorBillId: vendor_bill_id };
/**
 * The reference is the order's own number, as the form fills it in. It is not of digits alone, so
 * it doesn't set this entry apart from a deposit with cheque 101.
 */
const ofOrder = { ...receipt, salesOrderId: sales_order_id, reference: 'SO-7' };
const deposit = { ...received, sales_order_id, reference_number: '101' };
const ofSalary = {
  category: PAYMENT_CATEGORIES.find(({ requiresEmployee }) => requiresEmployee),
  employeeId: employee_id,
};

/** Each case has an amount of its own. */
let amount = 7000.15;
// The bill, order and invoice have to exist before the cases store transactions that point to
// them.
beforeAll(async () => {
  setCompanyContext(company_id);
  await insert('vendor_bills', [{ id: vendor_bill_id, company_id, bill_number: 'B-7' }]);
  await insert('sales_orders', [{ id: sales_order_id, company_id, order_number: 'SO-7' }]);
  await insert('invoices', [{ id: invoice_id, company_id, invoice_number: 'INV-7' }]);
});
beforeEach(() => {
  // What earlier cases have stored can't match a later one, because amounts count as equal only
  // within half of the smallest coin. The first case runs with 7001.15, the second with 7002.15.
  amount += 1;
});

/**
 * The category is taken out of the values because recordedAlready reads it from the entry, not
 * from the form. The amount goes in as text, as somebody would type it.
 */
const ask = ({ category, ...values }: Partial<RecordPaymentForm>) =>
  recordedAlready({
    id,
    companyId: company_id,
    category: category as PaymentCategory,
    form: { ...emptyForm(), amount: amount.toFixed(2), ...values },
  });

/**
 * The row is spread last, so a case can replace any default, such as the status or even the id.
 */
const record = (row: Partial<TransactionRecord>, daysAgo = 0) =>
  insert('transactions', [
    {
      company_id,
      amount,
      transaction_number: `PMT-${amount}`,
      transaction_date: shiftIsoDate(tenantToday(), -daysAgo),
      status: 'completed',
      ...row,
    },
  ]);

// The days lie on the edges of the search: 61 back for an entry that names an order, invoice or
// bill, 13 for an employee, otherwise 6, each with the last day included. So a deposit for an
// order still counts after 6 days and is another instalment after 7.
test.each<[string, Partial<TransactionRecord>, Partial<RecordPaymentForm>, boolean, daysAgo?: number]>([
  ["a supplier's payment, weeks before its bill", paid, ofBill, true, 61],
  ['an instalment of a bill, before the next one', { ...paid, vendor_bill_id }, ofBill, false],
  ['a payment of last week', paid, payment, false, 7],
  ["another supplier's payment", { ...paid, supplier_id: demoId('supplier:2') }, payment, false],
  ['a pending salary', salary, ofSalary, true, 13],
  ['a cheque', { ...received, reference_number: '102 ' }, { ...receipt, reference: '102' }, true],
  ['another cheque', { ...received, reference_number: '101' }, { ...receipt, reference: '102' }, false],
  ['a bill', { ...paid, vendor_bill_id, reference_number: 'B-7' }, { ...payment, reference: '102' }, true],
  ['the invoice of a bill', { ...paid, reference_number: 'INV-7' }, { ...ofBill, reference: '102' }, true],
  ["a customer's deposit, weeks before its order is named", received, ofOrder, true, 61],
  ['a deposit for an order', deposit, ofOrder, true, 6],
  ['an instalment of an order', deposit, ofOrder, false, 7],
  ['a cheque for an order, with its zeros', deposit, { ...ofOrder, reference: '000101' }, true],
  ['another cheque for an order', deposit, { ...ofOrder, reference: '102' }, false],
  [
    "a walk-in's receipt",
    { transaction_type: 'receipt', invoice_id },
    { category: CUSTOMER_RECEIPT, invoiceId: invoice_id },
    true,
  ],
  ['a cancelled receipt', { ...received, status: 'cancelled' }, receipt, false],
  ['a refund to the customer', { ...received, transaction_type: 'payment' }, receipt, false],
  ["the form's own press without an answer", { ...received, id }, receipt, false],
])('%s', async (_, row, values, isSame, daysAgo = 0) => {
  // The date is counted back from the tenant's today, the same day from which recordedAlready
  // counts its limit.
  await record(row, daysAgo);
  expect(!!(await ask(values))).toBe(isSame);
});

test('cash that a driver still has is named after it, and nobody waits for a read that fails', async () => {
  const collected = { company_id, customer_id, cod_collected: true, cod_collected_amount: amount };
  // Neither of these two notes may be reported: the first is settled already, the second belongs
  // to another customer.
  await insert('delivery_notes', [{ ...collected, dn_number: 'DN-6', cod_settled: true }]);
  await insert('delivery_notes', [{ ...collected, dn_number: 'DN-5', customer_id: demoId('customer:2') }]);
  expect(await ask(receipt)).toBeNull();
  await insert('delivery_notes', [{ ...collected, dn_number: 'DN-7' }]);
  expect(await ask(receipt)).toContain('A driver has this amount from the customer (DN-7).');
  // With an order named, the drivers' cash isn't looked up at all, since it is off the shown
  // balance already.
  expect(await ask({ ...receipt, salesOrderId: newId() })).toBeNull();
  // Once entries are found, they are told instead of the driver's note. The $ in the pattern
  // proves that nothing follows them, and PMT-7 comes first because it was stored last.
  await record({ ...received, description: 'Deposit' });
  await record({ ...received, description: 'Rest', transaction_number: 'PMT-7' });
  expect(await ask(receipt)).toMatch(
    /\n\nPMT-7, \w+ \d+, Rest, Completed\nPMT-\S+, \w+ \d+, Deposit, Completed$/,
  );
  // Both reads fail now, although the entries and the note DN-7 would each give a warning. The
  // null therefore comes from the failure, not from a lack of matches.
  const network = cutNetwork('before it is sent', (request) => request.startsWith('GET'));
  expect(await ask(receipt).finally(network.restore)).toBeNull();
});
