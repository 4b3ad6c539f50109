import { CUSTOMER_RECEIPT, PAYMENT_CATEGORIES, SUPPLIER_PAYMENT } from './categories';
import {
  emptyForm,
  faultOf,
  type RecordPaymentForm,
  withBill,
  withCategory,
  withCustomer,
  withOrder,
  withPrefill,
  withSupplier,
} from './form';
import { accountOfMethod, accountsFor, nextAccount, openingAccount, PAYMENT_METHODS } from './methods';
import type { OrderForPayment } from './openOrders';
import type { Party, PaymentAccount } from './references';

const collecting = withPrefill(emptyForm('till'), {
  customerId: 'noor',
  invoiceId: 'inv',
  amount: 0.1 + 0.2,
  reference: 'INV-7',
});
const [supplier, expense, salary] = PAYMENT_CATEGORIES;

test.each<[Partial<RecordPaymentForm>, string | null]>([
  [{}, null],
  [{ amount: '1,500' }, null],
  [{ amount: '' }, 'Please fill in all required fields'],
  ...['12.5.3', '5%', '0', '-5', '0.004'].map((amount): [object, string] => [
    { amount },
    'Please enter a valid amount',
  ]),
  [{ customerId: '' }, 'Please select a customer'],
  [{ category: supplier }, 'Please select a supplier'],
  [{ category: salary }, 'Please select an employee'],
  [{ category: expense }, 'Please select an expense category'],
  [{ accountId: '' }, 'Please select an account'],
])('%j: %s', (values, fault) => expect(faultOf({ ...collecting, ...values })).toBe(fault));

test('a prefill needs its customer, and brings only an amount above zero', () => {
  expect(collecting).toMatchObject({
    category: CUSTOMER_RECEIPT,
    amount: '0.3',
    description: 'Customer Receipt',
  });
  expect(withPrefill(emptyForm(), { amount: 5 })).toEqual(emptyForm());
  expect(withPrefill(emptyForm(), { customerId: 'noor', amount: -5 }).amount).toBe('');
});

test('the invoice goes with another customer, category or order', () => {
  const order = {
    id: 'o',
    order_number: 'SO-1',
    customer_name: 'Noor',
    balance_due: 70.5,
  } as OrderForPayment;
  expect(withCustomer(collecting, { id: 'noor', name: 'Noor' }).invoiceId).toBe('inv');
  expect(withCustomer(collecting, { id: 'ali', name: 'Ali' })).toMatchObject({
    invoiceId: '',
    description: 'Customer Receipt - Ali',
  });
  expect(withCategory(collecting, CUSTOMER_RECEIPT)).toMatchObject({
    invoiceId: '',
    customerId: '',
    amount: '0.3',
    reference: 'INV-7',
  });
  expect(withOrder(collecting, order)).toMatchObject({
    invoiceId: '',
    amount: '70.5',
    reference: 'SO-1',
    description: 'Payment for Order SO-1 - Noor',
  });
});

test('each method finds its account, and an entry begins in the till', () => {
  const accounts = [
    { id: 'bank', account_type: 'bank', account_name: 'Creek', is_default: true },
    { id: 'till', account_type: 'cash', account_name: 'Till', is_default: true },
    { id: 'visa', account_type: 'credit_card', account_name: 'Visa', is_default: false },
  ] as PaymentAccount[];
  expect(PAYMENT_METHODS.map((method) => accountOfMethod(method, accounts.slice(1))?.id)).toEqual([
    'till',
    undefined,
    undefined,
    'visa',
    undefined,
  ]);
  expect(accountsFor('card', accounts).map(({ id }) => id)).toEqual(['bank', 'visa']);
  expect(accountsFor('upi', accounts.slice(1))).toHaveLength(2);
  expect([openingAccount(accounts)?.id, nextAccount(accounts)?.id]).toEqual(['till', 'till']);
});

test('a bill stays on the form until another supplier or category is chosen', () => {
  const form = withBill(emptyForm(), { vendorBillId: 'bill', supplierId: 'lusa', amount: 0.1 + 0.2 });
  const paidTo = (id: string) => withSupplier(form, { id, name: id } as Party).vendorBillId;
  expect(form).toMatchObject({ category: SUPPLIER_PAYMENT, supplierId: 'lusa', amount: '0.3' });
  expect([paidTo('lusa'), paidTo('noor'), withCategory(form, CUSTOMER_RECEIPT).vendorBillId]).toEqual([
    'bill',
    '',
    '',
  ]);
});
