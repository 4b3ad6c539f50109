/*
 * Checks the rules by which the payment form fills itself in, finds its faults and picks its
 * accounts. The tests build a form from `emptyForm` or a purpose, pass it through one choice after
 * another, and compare the fields that come out. Much of it turns on the form's `suggested`
 * fields: a value that still equals the last suggestion is replaced by the next choice, while one
 * that the user typed stays. The shared `collecting` form is only spread into new objects or
 * handed to functions that return new ones, so the tests don't depend on their order.
 */
import type { ExpenseCategoryRecord } from '../records';
import type { PaymentPurpose, ReceiptPrefill } from '../routes';
import { PAYMENT_CATEGORIES, type PaymentCategory, RECEIPT_CATEGORIES } from './categories';
import {
  emptyForm,
  entryInWords,
  faultOf,
  type RecordPaymentForm,
  strayedFrom,
  withChosenCategory,
  withCustomer,
  withEmployee,
  withExpenseCategory,
  withMethod,
  withOrder,
  withPurpose,
  withSupplier,
} from './form';
import {
  accountOfMethod,
  accountsFor,
  nextAccount,
  openingAccount,
  PAYMENT_METHODS,
  type PaymentMethod,
} from './methods';
import type { Receivable } from './openOrders';
import type { Employee, Party, PaymentAccount } from './references';

/**
 * The sum is 0.30000000000000004 in floating point, so the expected '0.3' further down shows that
 * such traces are gone before the amount reaches the field.
 */
const invoice = {
  customerId: 'noor',
  salesOrderId: 'order',
  invoiceId: 'inv',
  amount: 0.1 + 0.2,
  reference: 'INV-7',
};
const prefilled = (prefill: ReceiptPrefill) => withPurpose({ prefill }, emptyForm('till'));
const collecting = prefilled(invoice);
/**
 * Picked by position, so reordering the category lists changes what these names hold. The first
 * receipt category must be the one that a prefill chooses, and the first payment category the one
 * that a bill chooses.
 */
const [receipt, advance] = RECEIPT_CATEGORIES as [PaymentCategory, PaymentCategory];
const [supplier, expense, salary] = PAYMENT_CATEGORIES as [PaymentCategory, PaymentCategory, PaymentCategory];

// Each row changes a valid form in one respect, or in two where the customer and the invoice both
// go. Without a customer alone the form still passes, because an invoice that has no customer may
// belong to a walk-in; once the invoice is gone too, a customer is asked for.
test.each<[Partial<RecordPaymentForm>, string | null]>([
  [{}, null],
  [{ amount: '1,500' }, null],
  [{ amount: '' }, 'Please fill in all required fields'],
  ...['12.5.3', '5%', '0', '-5', '0.004', '4111111111111111'].map((amount): [object, string] => [
    { amount },
    'Please enter a valid amount',
  ]),
  [{ customerId: '' }, null],
  [{ customerId: '', invoiceId: '' }, 'Please select a customer'],
  [{ category: supplier }, 'Please select a supplier'],
  [{ category: salary }, 'Please select an employee'],
  [{ category: expense }, 'Please select an expense category'],
  [{ accountId: '' }, 'Please select an account'],
])('%j: %s', (values, fault) => expect(faultOf({ ...collecting, ...values })).toBe(fault));

test('a prefill needs a customer or an invoice, and brings only an amount above zero', () => {
  expect(collecting).toMatchObject({ category: receipt, amount: '0.3', description: 'Customer Receipt' });
  expect(prefilled({ ...invoice, amount: 13.125 }).amount).toBe('13.125');
  // With neither a customer nor an invoice the prefill is ignored as a whole, so even its amount
  // of 5 doesn't arrive.
  expect(prefilled({ amount: 5 })).toEqual(emptyForm('till'));
  expect(prefilled({ customerId: 'noor', amount: -5 })).toMatchObject({ customerId: 'noor', amount: '' });
  expect(prefilled({ invoiceId: 'inv', customerId: null })).toMatchObject({
    invoiceId: 'inv',
    customerId: '',
  });
});

test('the next entry over the same amount goes by other words, and a description makes no other entry', () => {
  // `withCustomer` sets `party`, the name that goes into the words; setting `customerId` alone
  // would leave them showing the category's label.
  const first = withCustomer(
    { ...emptyForm(), category: receipt, amount: '5000' },
    { id: '1', name: 'Noor' },
  );
  const cheque = { ...first, paymentMethod: 'cheque', reference: '000101' };
  expect(entryInWords(cheque)).toBe('the receipt of AED\u00A05,000.00 (Noor, Cheque, 000101)');
  // The words are built from the parsed amount, so '5000' and '5,000.00' read alike, and the
  // description isn't part of them.
  expect(entryInWords({ ...cheque, amount: '5,000.00', description: 'Rent' })).toBe(entryInWords(cheque));
  // All of these are over 5000. They differ by method, reference, customer or bill number, and the
  // categories without a party by their own label.
  const others = [
    first,
    cheque,
    { ...cheque, reference: '000102' },
    withCustomer(cheque, { id: '2', name: 'Ali' }),
    ...['B-4', 'B-5'].map((billNumber) =>
      withPurpose({ vendorBillId: billNumber, billNumber, amount: 5000 }, emptyForm()),
    ),
    ...PAYMENT_CATEGORIES.filter(({ partyLabel }) => !partyLabel).map((category) => ({
      ...withChosenCategory(emptyForm(), category, {}),
      amount: '5000',
    })),
  ];
  // Two entries with the same words would collapse into one in the set and make it smaller than
  // the list.
  expect(new Set(others.map((form) => entryInWords(form))).size).toBe(others.length);
});

test('what an order or employee has filled in goes with it, and what was typed over it stays', () => {
  const order = { order: { id: '9', order_number: 'SO-9' }, number: 'SO-9', balance_due: 700 } as Receivable;
  const manager = { id: '1', basic_salary: 15000 } as Employee;
  const trainee = { id: '2', basic_salary: null } as Employee;
  const ahmed = { id: '2', name: 'Ahmed' };
  // The order fills in '700' and 'SO-9' and records both as suggested. Choosing a customer
  // afterwards clears them, but '300' differs from '700' and therefore counts as typed.
  const paid = withOrder(withCustomer(withChosenCategory(emptyForm(), receipt, {}), ahmed), order);
  const wages = withEmployee(withChosenCategory(emptyForm(), salary, {}), manager);
  const toCollect = { prefill: invoice };
  // The order has replaced the invoice's '0.3' and 'INV-7' by its own values. Going back to the
  // receipt category applies the prefill again, and only an amount that was typed over the '700'
  // outlasts that.
  const strayed = { ...withOrder(collecting, order), category: null };
  expect(
    [
      withCustomer(paid, ahmed),
      withCustomer({ ...paid, amount: '300', reference: 'Cheque 4' }, ahmed),
      withEmployee(wages, trainee),
      withEmployee(withChosenCategory(wages, salary, {}), trainee),
      withEmployee({ ...wages, amount: '800' }, trainee),
      withChosenCategory(wages, expense, {}),
      withChosenCategory({ ...wages, amount: '800' }, expense, {}),
      withChosenCategory(strayed, receipt, toCollect),
      withChosenCategory({ ...strayed, amount: '300' }, receipt, toCollect),
    ].map(({ amount, reference }) => [amount, reference]),
  ).toEqual([
    ['', ''],
    ['300', 'Cheque 4'],
    ['', ''],
    ['', ''],
    ['800', ''],
    ['', ''],
    ['800', ''],
    ['0.3', 'INV-7'],
    ['300', 'INV-7'],
  ]);
});

test('a typed description stays, whatever is chosen after it', () => {
  const typed = { ...withChosenCategory(emptyForm(), expense, {}), description: 'Van hire, 3 days' };
  const category = { id: 'fuel', category_name: 'Fuel' } as ExpenseCategoryRecord;
  const party = { id: '1', name: 'Noor' } as Party;
  const receivable = { order: { id: '1' }, balance_due: 5 } as Receivable;
  for (const form of [
    withExpenseCategory(typed, category),
    withChosenCategory(typed, receipt, { prefill: invoice }),
    withCustomer(typed, party),
    withSupplier(typed, party),
    withOrder(typed, receivable),
  ])
    expect(form.description).toBe('Van hire, 3 days');
  // An emptied description counts as nothing typed, so the next choice may fill it again.
  expect(withExpenseCategory({ ...typed, description: '' }, category).description).toBe('Fuel');
  // The typed text stays here, but 'Rent' becomes the suggestion. 'Rental van' begins with it, yet
  // no space or punctuation follows, and 'Van, Rent' doesn't begin with it, so both are the user's
  // own.
  const rent = withExpenseCategory(typed, { id: 'rent', category_name: 'Rent' } as ExpenseCategoryRecord);
  for (const description of ['Rental van', 'Van, Rent'])
    expect(withExpenseCategory({ ...rent, description }, category).description).toBe(description);
});

test('a word that is added to the suggested description stays, and names no earlier customer', () => {
  const opened = prefilled({ ...invoice, description: 'Payment for Invoice INV-7 - James' });
  const added = { ...opened, description: `${opened.description}, second half` };
  const chosen = withCustomer(added, { id: '2', name: 'Ahmed' });
  expect(chosen.description).toBe('Customer Receipt - Ahmed, second half');
  const order = { order: { id: '1', order_number: 'SO-9', customer_name: 'Ahmed' } } as Receivable;
  // The addition survives a second choice as well, since the suggestion was updated to 'Customer
  // Receipt - Ahmed' and ', second half' is again what follows it.
  expect(withOrder(chosen, order).description).toBe('Payment for Order SO-9 - Ahmed, second half');
});

test('a cheque number that is added to the suggested reference stays, and names no earlier order', () => {
  const toCollect = { prefill: invoice };
  const order = { order: { id: '9' }, number: 'SO-9', balance_due: 700 } as Receivable;
  const added = (form: RecordPaymentForm) => ({ ...form, reference: `${form.reference}, CHQ 4` });
  // The reference is now 'SO-9, CHQ 4', with 'SO-9' as the suggested part. Where the next choice
  // suggests no reference, the separator goes too and 'CHQ 4' is left; going back to the invoice
  // puts 'INV-7' in front.
  const strayed = added(withOrder(collecting, order));
  expect(
    [
      withCustomer(strayed, { id: '2', name: 'Ahmed' }),
      withChosenCategory(strayed, advance, toCollect),
      withChosenCategory(strayed, receipt, toCollect),
      withChosenCategory(added(collecting), receipt, toCollect),
      withChosenCategory(strayed, supplier, { vendorBillId: 'bill' }),
    ].map(({ reference }) => reference),
  ).toEqual(['CHQ 4', 'CHQ 4', 'INV-7, CHQ 4', 'INV-7, CHQ 4', 'CHQ 4']);
});

test('each method finds its account, and an entry begins in the till', () => {
  const accounts = [
    { id: 'bank', account_type: 'bank', account_name: 'Creek', is_default: true },
    { id: 'till', account_type: 'cash', account_name: 'Till', is_default: true },
    { id: 'visa', account_type: 'credit_card', account_name: 'Visa', is_default: false },
  ] as PaymentAccount[];
  // Without the bank account, the transfer, the cheque and UPI find nothing: neither remaining
  // account matches their keywords in kind or name.
  expect(PAYMENT_METHODS.map((method) => accountOfMethod(method, accounts.slice(1))?.id)).toEqual([
    'till',
    undefined,
    undefined,
    'visa',
    undefined,
  ]);
  expect(accountsFor('card', accounts).map(({ id }) => id)).toEqual(['bank', 'visa']);
  // No wallet or bank account is left for UPI, so both remaining accounts are offered instead of
  // an empty list.
  expect(accountsFor('upi', accounts.slice(1))).toHaveLength(2);
  // The bank and the till are both defaults here, and the cash account wins in either case.
  expect([openingAccount(accounts)?.id, nextAccount(accounts)?.id]).toEqual(['till', 'till']);
});

test.each([
  ['the account that the last method brought', 'cheque', 'creek', 'card', 'visa'],
  ['a chosen account that suits the new method', 'cheque', 'lake', 'card', 'lake'],
  ['a chosen account that suits it no longer', 'cheque', 'lake', 'cash', 'till'],
])('%s: %s from %s, then %s, is booked to %s', (_, paymentMethod, accountId, next, account) => {
  // The order matters: 'creek' comes before 'lake', so it is the account that a cheque brings by
  // itself, and 'lake' can only be the user's choice. A card takes bank accounts too, which is why
  // 'lake' stays while 'creek' gives way to 'visa'.
  const accounts = [
    ['visa', 'credit_card'],
    ['creek', 'bank'],
    ['lake', 'bank'],
    ['till', 'cash'],
  ].map(([id, account_type]) => ({ id, account_type }) as PaymentAccount);
  const method = PAYMENT_METHODS.find(({ id }) => id === next) as PaymentMethod;
  expect(withMethod({ ...emptyForm(accountId), paymentMethod }, method, accounts).accountId).toBe(account);
});

test('where no account is of the new kind, the one that is named for it takes the place of the chosen one', () => {
  const accounts = [
    { id: 'creek', account_type: 'bank', account_name: 'Creek' },
    { id: 'lake', account_type: 'bank', account_name: 'Lake' },
    { id: 'drawer', account_type: 'other', account_name: 'Cash Drawer' },
  ] as PaymentAccount[];
  const [cash] = PAYMENT_METHODS as [PaymentMethod];
  const form = { ...emptyForm('lake'), paymentMethod: 'cheque' };
  expect(withMethod(form, cash, accounts).accountId).toBe('drawer');
  // With no match in kind or name there is nothing to switch to, so the form keeps its account
  // rather than losing it.
  expect(withMethod(form, cash, accounts.slice(0, 2)).accountId).toBe('lake');
});

describe('a form that was opened for an invoice or a bill', () => {
  // It shares the order id with the prefill but has another invoice, so straying has to be judged
  // by the invoice and not by the order.
  const other = {
    order: { id: 'order', order_number: 'SO-1', customer_name: 'Noor' },
    invoice: { id: 'inv-8', operating_company_id: 'teak' },
    number: 'INV-8',
    balance_due: 70.5,
  } as Receivable;
  const party = (id: string) => ({ id, name: id }) as Party;
  const toCollect: PaymentPurpose = { prefill: invoice };
  // The supplier is needed for the straying case: on a bill without one, naming a supplier keeps
  // the bill.
  const toPay: PaymentPurpose = { vendorBillId: 'bill', billNumber: 'B-4', supplierId: 'lusa', amount: 90 };

  test.each<[string, PaymentPurpose, (form: RecordPaymentForm) => RecordPaymentForm, string | null]>([
    ['another customer', toCollect, (form) => withCustomer(form, party('ali')), 'Invoice INV-7'],
    ["another of the order's invoices", toCollect, (form) => withOrder(form, other), 'Invoice INV-7'],
    ['another category', toCollect, (form) => withChosenCategory(form, advance, toCollect), 'Invoice INV-7'],
    ['another supplier', toPay, (form) => withSupplier(form, party('noor')), 'Bill B-4'],
    ['another category', toPay, (form) => withChosenCategory(form, expense, toPay), 'Bill B-4'],
  ])('tells when %s takes it from that', (_, purpose, choose, strayed) => {
    const form = withPurpose(purpose, emptyForm());
    const category = form.category as PaymentCategory;
    // The typed '12' has to survive both the choice and the way back.
    const chosen = choose({ ...form, amount: '12' });
    expect(strayedFrom(purpose, chosen)).toBe(strayed);
    // Whatever was tapped in between, the first category leads back to it.
    const { invoiceId, vendorBillId, supplierId, customerId, description } = form;
    expect(withChosenCategory({ ...chosen, amount: '12', category: null }, category, purpose)).toMatchObject({
      ...{ invoiceId, vendorBillId, supplierId, customerId, description },
      amount: '12',
    });
  });

  test('an invoice of an order takes over entity, amount and words, and another category keeps what was typed', () => {
    expect(strayedFrom({}, withOrder(emptyForm(), other))).toBeNull();
    expect(withOrder(collecting, other)).toMatchObject({
      salesOrderId: 'order',
      invoiceId: 'inv-8',
      issuerId: 'teak',
      amount: '70.5',
      reference: 'INV-8',
      description: 'Payment for Order SO-1 - Noor',
    });
    // The advance isn't the category that the form was opened with, so the customer is cleared.
    // '0.2' and 'Cheque 4' differ from the suggested '0.3' and 'INV-7' and stay.
    expect(
      withChosenCategory({ ...collecting, amount: '0.2', reference: 'Cheque 4' }, advance, toCollect),
    ).toMatchObject({
      customerId: '',
      amount: '0.2',
      reference: 'Cheque 4',
      description: 'Advance Receipt',
    });
  });
});
