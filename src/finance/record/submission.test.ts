/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { countRounds, cutNetwork, hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { cancelTransaction } from '@/accounting/posting/transactionChanges';
import { one } from '@/accounting/testRows';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { setTenantCurrency } from '@/app/company/tenantCurrency';
import { roundToCents } from '@/ui/amounts/money';
import {
  CUSTOMER_RECEIPT,
  PAYMENT_CATEGORIES,
  type PaymentCategory,
  RECEIPT_CATEGORIES,
  SUPPLIER_PAYMENT,
} from './categories';
import { getDefaultAccountsForTransaction } from './defaultAccounts';
import { emptyForm, type RecordPaymentForm, withOrder, withPurpose } from './form';
import { fetchSalesOrdersForPayment, type Receivable, receivablesOf } from './openOrders';
import { overpaymentOf } from './overpayment';
import { getPostingRuleAccounts } from './postingRules';
import {
  type BusinessUnit,
  fetchAccounts,
  fetchBusinessUnits,
  fetchCustomers,
  fetchEmployees,
  fetchExpenseCategories,
  fetchSuppliers,
} from './references';
import { recordEntry } from './submission';

const OASIS = demoId('company:oasis');
const CATEGORIES = [...RECEIPT_CATEGORIES, ...PAYMENT_CATEGORIES];
const categoryOf = (id: string) => CATEGORIES.find((category) => category.id === id) as PaymentCategory;

// Some cases fail on purpose or find no complete posting rule, and their log lines would clutter
// the test output.
beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
});

/** The form filled in with whatever its category asks for, out of the savings account and for the last business unit. */
async function entryFor(
  category: PaymentCategory,
  values: Partial<RecordPaymentForm> = {},
  companyId = OASIS,
) {
  // Set again for each entry, since one test may book for several companies in turn.
  setCompanyContext(companyId);
  // A list is read only if the category asks for it. The empty string stands for a field that
  // isn't asked for, and also for a list without rows.
  const firstOf = async (
    isAsked: boolean | undefined,
    read: (companyId: string) => Promise<{ id: string }[]>,
  ) => (isAsked && (await read(companyId))[0]?.id) || '';
  const account = (await fetchAccounts(companyId)).find(({ account_name }) =>
    account_name.endsWith('savings'),
  );
  // The amount has a thousands separator and one decimal too many, so each booking also tests
  // parsing and rounding: it is stored as 1234.57. The given values come last and can even empty a
  // field that was filled in, as the walk-in tests do with the customer.
  const form = {
    ...emptyForm(account?.id),
    category,
    amount: '1,234.565',
    customerId: await firstOf(category.requiresCustomer, fetchCustomers),
    supplierId: await firstOf(category.requiresSupplier, fetchSuppliers),
    employeeId: await firstOf(category.requiresEmployee, fetchEmployees),
    expenseCategoryId: await firstOf(category.requiresExpenseCategory, fetchExpenseCategories),
    ...values,
  };
  // Undefined for a company without several legal entities, since its list of units is empty.
  const businessUnitId = (await fetchBusinessUnits(companyId)).at(-1)?.id;
  // The new id becomes the id of the transaction. Recording the same entry again is therefore a
  // second press of one form, while a copy with another id is another payment.
  return { id: newId(), companyId, form, category, account, businessUnitId };
}

/**
 * In descending order "debit" comes before "credit", so the first line is the debit side.
 */
const journalOf = (number: string) =>
  sql(
    `select direction, account_code, amount, line.operating_company_id from shadow_ledger_entries line
     join shadow_journals journal on journal.id = journal_id where journal_number = $1 order by direction desc`,
    [`SJ-${number}`],
  );

/**
 * The select names no columns, because only the number of rows matters: 1 when the entry was
 * recorded, 0 when it was not.
 */
const rowsUnder = async (id: string) => (await sql('select from transactions where id = $1', [id])).length;

test.each(['oasis', 'meridian'])('every category is booked as the form shows it: %s', async (company) => {
  const booked: Record<string, string> = {};
  for (const category of CATEGORIES) {
    const entry = await entryFor(category, { paymentMethod: 'cheque' }, demoId(`company:${company}`));
    // Read before the entry is recorded, as the form does it, so that the journal is compared with
    // what the user would have seen.
    const preview = await getPostingRuleAccounts(
      entry.companyId,
      category,
      entry.form.expenseCategoryId,
      entry.account,
    );
    const { row: stored } = await recordEntry(entry);
    expect(stored.payment_method).toBe('cheque');
    // Both sides of the journal carry the same amount and the same legal entity. It is the last
    // one by name for meridian and none for oasis.
    const line = {
      amount: 1234.57,
      operating_company_id: company === 'oasis' ? null : demoId('meridian:entity:MWK'),
    };
    // The number of the stored transaction leads to its journal, which has to hold exactly these
    // two lines.
    expect(await journalOf(stored.transaction_number)).toEqual([
      { ...line, direction: 'debit', account_code: preview?.debitAccountCode },
      { ...line, direction: 'credit', account_code: preview?.creditAccountCode },
    ]);
    // Collects debit, credit and the expense flag under the category's id, for one comparison with
    // the whole table at the end.
    booked[category.id] =
      `${preview?.debitAccountCode} ${preview?.creditAccountCode}${stored.is_expense ? ' expense' : ''}`;
  }
  // Account 1120 belongs to the chosen savings account. It stands on the debit side of the
  // receipts and on the credit side of the payments, in place of the account that the rule names
  // there. Both companies must give the same table.
  expect(booked).toEqual({
    customer_payment: '1120 1210',
    advance_receipt: '1120 1210',
    investment_received: '1120 3100',
    refund_received: '1120 5030',
    other_receipt: '1120 4500',
    vendor_payment: '2110 1120',
    expense_paid: '5190 1120 expense',
    salary_payment: '5110 1120 expense',
    withdrawal: '3400 1120',
    loan_interest: '5320 1120 expense',
    refund_given: '1210 1120',
    petty_cash: '5190 1120 expense',
  });
});

test.each([
  ['the first receipt of an order', 'customer_payment', 'sales_orders'],
  ['a refund', 'refund_given', 'sales_orders'],
  ['a payment of a bill', 'vendor_payment', 'vendor_bills'],
])('%s takes at most four rounds of requests, also with several legal entities', async (_, id, table) => {
  const companyId = demoId('company:meridian');
  // Everything up to the call of countRounds is preparation. The lists that entryFor reads must
  // not count towards the four rounds.
  const entry = await entryFor(categoryOf(id), {}, companyId);
  const document = newId();
  await insert(table, [
    {
      id: document,
      company_id: companyId,
      [table === 'vendor_bills' ? 'bill_number' : 'order_number']: document,
    },
  ]);
  // Bills and orders go into different fields of the form, so the table decides which one is
  // filled.
  entry.form[table === 'vendor_bills' ? 'vendorBillId' : 'salesOrderId'] = document;
  // Without a business unit, the recording gets no legal entity from the form, although the
  // company has several.
  const record = () => recordEntry({ ...entry, businessUnitId: undefined });
  expect(await countRounds(record)).toBeLessThanOrEqual(4);
});

test('the form shows what is in the till, also after the next receipt and after its cancellation', async () => {
  const entry = await entryFor(CUSTOMER_RECEIPT, { amount: '100.10' });
  // Reads the accounts afresh at each call, because the balance has to come from the backend and
  // not from the entry, which keeps the one it was made with.
  const held = async () =>
    (await fetchAccounts(OASIS)).find(({ id }) => id === entry.account?.id)?.current_balance;
  const before = await held();
  await recordEntry(entry);
  // Adding 100.1 to a balance in floating point can leave a trace far behind the decimal point,
  // which the rounding removes.
  expect(await held()).toBe(roundToCents(Number(before) + 100.1));
  // This payment leaves the same savings account between the receipt and its cancellation. The
  // balance goes up by 100.10, down by 40 and down by 100.10, so 40 less than before remains.
  // Putting the old balance back on cancelling would lose the 40.
  await recordEntry(await entryFor(categoryOf('petty_cash'), { amount: '40' }));
  await cancelTransaction(entry.id);
  expect(await held()).toBe(roundToCents(Number(before) - 40));
});

test.each(['account_mappings', 'chart_of_accounts', 'expense_categories'])(
  'nothing is written when %s cannot be read',
  async (table) => {
    // This category asks for an expense category, and the entry has an account, so its recording
    // needs all three tables. The entry is made before the network is cut, because entryFor reads
    // expense categories itself.
    const entry = await entryFor(categoryOf('expense_paid'));
    // The exact comparison lets the other requests pass, so each run shows that a single failed
    // read is enough to stop the recording.
    const network = cutNetwork('before it is sent', (request) => request === `GET ${table}`);
    // The network is restored whether the recording fails or not, before the next lines run.
    await expect(recordEntry(entry).finally(network.restore)).rejects.toThrow('No answer');
    expect(await rowsUnder(entry.id)).toBe(0);
  },
);

test("an expense debits its category's account, and the rule's where the category has none", async () => {
  // An account without a coa_id replaces nothing, so the credit side stays the rule's own and the
  // debit side can be looked at by itself.
  const sidesOf = (categoryId?: string) =>
    getPostingRuleAccounts(OASIS, categoryOf('petty_cash'), categoryId, { coa_id: null });
  const misc = (await fetchExpenseCategories(OASIS)).find(({ coa_id }) => !coa_id);
  // While no category is chosen, placeholders fill the debit side, rather than the rule's account,
  // which might not be the one that is booked later.
  expect(await sidesOf()).toMatchObject({
    debitAccountId: null,
    debitAccountCode: '????',
    needsExpenseCategory: true,
  });
  // The category is chosen but has no account, so the rule's 5999 holds. The credit stays at 1020,
  // because no cash account overrides it.
  expect(await sidesOf(misc?.id)).toMatchObject({
    debitAccountCode: '5999',
    creditAccountCode: '1020',
    paymentMethodOverride: false,
  });

  // To get an account without a name, the column has to allow null first. The account is stored
  // before the category that points to it.
  const [account, nameless] = [newId(), newId()];
  await sql('alter table chart_of_accounts alter account_name drop not null');
  await insert('chart_of_accounts', [
    { id: account, company_id: OASIS, account_code: '5998', account_type: 'expense' },
  ]);
  await insert('expense_categories', [
    { id: nameless, company_id: OASIS, category_name: 'Gifts', coa_id: account },
  ]);
  expect(await sidesOf(nameless)).toMatchObject({ debitAccountName: 'Expense Account' });
});

test('the active rule of the highest priority holds, and books nothing while it lacks a side', async () => {
  const rule = { company_id: OASIS, event_type: 'other_receipt' };
  // The inactive rule would win by its priority of 9 but must be passed over. The active one names
  // no debit account.
  await insert('account_mappings', [
    { ...rule, priority: 9, is_active: false, credit_account_id: demoId('coa:4400') },
    { ...rule, priority: 5, is_active: true, credit_account_id: demoId('coa:4300') },
  ]);
  const entry = await entryFor(categoryOf('other_receipt'));
  // Without a chosen account nothing fills the missing debit side, so there are no two sides to
  // book and the recording is refused.
  await expect(recordEntry({ ...entry, account: undefined })).rejects.toThrow('configure posting rules');
  expect(await rowsUnder(entry.id)).toBe(0);
  // The chosen account now supplies the debit side of the receipt, and the same rule becomes
  // usable. The credit of 4300, not 4400, shows which rule was taken.
  expect((await recordEntry(entry)).row).toMatchObject({ contra_coa_id: demoId('coa:4300') });
});

describe("a walk-in's invoice", () => {
  // Stores an order with two invoices over 900 and prepares a receipt of 600 for the second. The
  // other invoice is there so that the order alone doesn't tell which one is paid.
  async function collect(status = 'unpaid') {
    const [invoiceId, salesOrderId] = [newId(), newId()];
    const ofCompany = { company_id: OASIS, customer_id: null };
    await insert('sales_orders', [{ ...ofCompany, id: salesOrderId, order_number: salesOrderId }]);
    await insert(
      'invoices',
      [newId(), invoiceId].map((id) => ({
        ...ofCompany,
        id,
        parent_sales_order_id: salesOrderId,
        invoice_number: id,
        total: 900,
        status,
      })),
    );
    const entry = await entryFor(CUSTOMER_RECEIPT, {
      invoiceId,
      salesOrderId,
      customerId: '',
      amount: '600',
    });
    // Writes straight to the table, as a change that the cashier's form knows nothing about.
    const setStatus = (next: string) =>
      sql('update invoices set status = $2 where id = $1', [invoiceId, next]);
    return {
      entry,
      setStatus,
      // Reads the invoice again at each call, since the tests look at it after several changes.
      invoice: () => one('select paid_amount, status from invoices where id = $1', [invoiceId]),
    };
  }

  test('is paid once when the answer gets lost, and is owed again after a cancel', async () => {
    const { entry, invoice } = await collect();
    // The writes reach the backend and only their answer is lost. The form can't tell this from a
    // failure, so the user will press again.
    const network = cutNetwork(
      'before its answer arrives',
      (request) => request === 'POST rpc/commit_writes',
    );
    await expect(recordEntry(entry).finally(network.restore)).rejects.toThrow('No answer');
    // The second press has the same id, so it finds the first one's receipt. Counted twice, the
    // invoice would stand at 1200 instead of 600.
    expect((await recordEntry(entry)).row).toMatchObject({ invoice_id: entry.form.invoiceId });
    expect(await invoice()).toEqual({ paid_amount: 600, status: 'partial' });
    await cancelTransaction(entry.id);
    expect(await invoice()).toEqual({ paid_amount: 0, status: 'unpaid' });
  });

  test('that the office cancels before the cashier presses again leaves the receipt recorded, once', async () => {
    const { entry, invoice, setStatus } = await collect();
    // The first press has recorded the receipt, but its answer was not heard.
    await pressUnheard(() => recordEntry(entry));
    await setStatus('cancelled');
    // The repeated press must give back the receipt with its invoice, although a new receipt would
    // no longer be tied to a cancelled one, as the next test shows.
    expect((await recordEntry(entry)).row).toMatchObject({ id: entry.id, invoice_id: entry.form.invoiceId });
    expect(await invoice()).toEqual({ paid_amount: 600, status: 'cancelled' });
  });

  test('stays cancelled when the office cancelled it meanwhile', async () => {
    const { entry, invoice } = await collect('cancelled');
    // The money was received all the same, so the receipt is recorded, but without the invoice.
    expect((await recordEntry(entry)).row).toMatchObject({ invoice_id: null });
    expect(await invoice()).toEqual({ paid_amount: 0, status: 'cancelled' });
  });

  test('that a colleague has collected too is overpaid, and the second hears of it', async () => {
    const { entry } = await collect();
    // After the first receipt 300 of the 900 are still due, so there is nothing to warn of.
    expect(overpaymentOf(await recordEntry(entry))).toBeNull();
    expect(overpaymentOf(await recordEntry({ ...entry, id: newId() }))).toContain(
      'overpaid by AED\u00A0300.00',
    );
  });

  test('that was cancelled after its receipt stays so when that is cancelled too', async () => {
    const { entry, invoice, setStatus } = await collect();
    await recordEntry(entry);
    await setStatus('cancelled');
    // The receipt's amount is taken off again, but the status must not go back to unpaid as it
    // does for an invoice that nobody cancelled.
    await cancelTransaction(entry.id);
    expect(await invoice()).toEqual({ paid_amount: 0, status: 'cancelled' });
  });
});

test('an order is offered at what it has left, and each of several open invoices by itself', async () => {
  const companyId = demoId('company:meridian');
  const ofCompany = { company_id: companyId };
  const [customer_id, fresh, whole, split, overpaid, cancelled] = Array.from({ length: 6 }, newId) as [
    string,
    ...string[],
  ];
  await insert('customers', [{ ...ofCompany, id: customer_id, code: 'X-1', name: 'Noor' }]);
  // The index gives the order numbers: fresh is SO-0, whole SO-1, split SO-2, overpaid SO-3 and
  // cancelled SO-4.
  await insert(
    'sales_orders',
    [fresh, whole, split, overpaid, cancelled].map((id, index) => ({
      ...ofCompany,
      id,
      customer_id,
      order_number: `SO-${index}`,
      grand_total: 1000.3,
    })),
  );
  const units = await fetchBusinessUnits(companyId);
  const [first, second] = units as [BusinessUnit, BusinessUnit];
  // The invoices get the numbers X-0 to X-5 in this order. A status given in the list replaces the
  // default of unpaid, because it is spread after it.
  await insert(
    'invoices',
    [
      { sales_order_id: whole, parent_sales_order_id: whole, total: 1000.3, paid_amount: 1000.1 },
      { parent_sales_order_id: split, total: 600, paid_amount: 100, operating_company_id: first.id },
      { parent_sales_order_id: split, total: 400.3, operating_company_id: second.id },
      { parent_sales_order_id: split, total: 50, status: 'cancelled' },
      { sales_order_id: overpaid, total: 1000.3, paid_amount: 1200 },
      { sales_order_id: cancelled, total: 1000.3, paid_amount: 300, status: 'cancelled' },
    ].map((invoice, index) => ({ status: 'unpaid', ...invoice, ...ofCompany, invoice_number: `X-${index}` })),
  );
  const rows = (await fetchSalesOrdersForPayment(companyId, customer_id)).flatMap((order) =>
    receivablesOf(order, units),
  );
  const shown = rows.map(({ number, detail, balance_due }) => [number, detail, balance_due]);
  // SO-1 has 1000.3 - 1000.1 = 0.2 left, without a floating-point trace. SO-2 gives way to its two
  // open invoices, and its cancelled one is left out. SO-3 is overpaid and not offered. SO-4 is
  // owed in full, since a cancelled invoice counts for nothing, not even with the 300 paid on it.
  expect(shown.sort()).toEqual([
    ['SO-0', 'Noor', 1000.3],
    ['SO-1', 'Noor', 0.2],
    ['SO-4', 'Noor', 1000.3],
    ['X-1', `${first.name} • SO-2`, 500],
    ['X-2', `${second.name} • SO-2`, 400.3],
  ]);

  const chosen = rows.find(({ number }) => number === 'X-2') as Receivable;
  const entry = await entryFor(CUSTOMER_RECEIPT, { customerId: customer_id }, companyId);
  // Choosing the invoice replaces the amount that entryFor has filled in by the 400.3 still due.
  // With no business unit given, the entity has to be that of the invoice.
  const { row } = await recordEntry({
    ...entry,
    form: withOrder(entry.form, chosen),
    businessUnitId: undefined,
  });
  expect(row).toMatchObject({ invoice_id: chosen.id, amount: 400.3, operating_company_id: second.id });
});

test('a payment reaches its bill, and says when that is overpaid', async () => {
  const vendorBillId = newId();
  await insert('vendor_bills', [
    { id: vendorBillId, company_id: OASIS, bill_number: 'B-7', total_amount: 1000, bill_date: '2026-12-01' },
  ]);
  // This pays exactly the total, so the difference is 0 and there is no warning. The second
  // payment brings the paid amount to 2000, which is 1000 above the total.
  const entry = await entryFor(SUPPLIER_PAYMENT, { vendorBillId, amount: '1000' });
  expect(overpaymentOf(await recordEntry(entry))).toBeNull();
  expect(overpaymentOf(await recordEntry({ ...entry, id: newId() }))).toContain(
    'B-7 is now overpaid by AED\u00A01,000.00',
  );
});

test('a bill that waits for approval is not paid', async () => {
  const vendorBillId = newId();
  const bill = { company_id: OASIS, bill_number: 'B-8', total_amount: 1000, status: 'pending_approval' };
  await insert('vendor_bills', [{ ...bill, id: vendorBillId }]);
  const entry = await entryFor(SUPPLIER_PAYMENT, { vendorBillId });
  // The refusal names the bill, and the check after it shows that no transaction was left behind.
  await expect(recordEntry(entry)).rejects.toThrow('B-8 is not approved yet');
  expect(await rowsUnder(entry.id)).toBe(0);
});

test('an invoice and a bill over 13.125 Omani rials are paid with just that', async () => {
  // The rial has three decimals. Rounded to two, 13.125 would become 13.13, and both documents
  // would end up with a wrong paid amount.
  setTenantCurrency('OMR');
  const [invoiceId, vendorBillId, supplierId] = [newId(), newId(), (await fetchSuppliers(OASIS))[0]?.id];
  const ofCompany = { company_id: OASIS };
  await insert('invoices', [{ ...ofCompany, id: invoiceId, invoice_number: invoiceId, total: 13.125 }]);
  await insert('vendor_bills', [
    { ...ofCompany, id: vendorBillId, bill_number: vendorBillId, total_amount: 13.125 },
  ]);
  // The first purpose comes with an invoice to prefill, the second with a bill and its supplier.
  // These are two ways to open the form with an amount already in it.
  for (const purpose of [
    { prefill: { invoiceId, amount: 13.125 } },
    { vendorBillId, supplierId, amount: 13.125 },
  ]) {
    const form = withPurpose(purpose, emptyForm());
    const entry = await entryFor(form.category as PaymentCategory);
    // The prefilled form replaces the one from entryFor, whose amount would be wrong here. Only
    // the account is carried over, since the purpose names none.
    const posted = await recordEntry({ ...entry, form: { ...form, accountId: entry.form.accountId } });
    expect([posted.row.amount, overpaymentOf(posted)]).toEqual([13.125, null]);
  }
  // The currency is shared by the tests of this file, so the later ones need it reset.
  setTenantCurrency(null);
  // As text, the amounts show exactly the decimals that are stored. The union takes its column
  // names from the first select, so the bill's amount_paid appears as paid_amount too, and "all"
  // keeps the two equal rows apart.
  expect(
    await sql(
      `select status, paid_amount::text from invoices where id = $1
       union all select status, amount_paid::text from vendor_bills where id = $2`,
      [invoiceId, vendorBillId],
    ),
  ).toEqual(Array(2).fill({ status: 'paid', paid_amount: '13.125' }));
});

test('the staff come without their bank details, and two default accounts are none', async () => {
  const [employee] = await fetchEmployees(OASIS);
  // Looks at the names of the columns, so a bank detail would be noticed even if it were empty.
  // The salary is matched as well, which proves that the employee was found and the pattern works.
  expect(Object.keys(employee ?? {}).filter((column) => /bank|iban|salary/.test(column))).toEqual([
    'basic_salary',
  ]);
  expect(await getDefaultAccountsForTransaction(OASIS, 'petty_cash')).toEqual({});
  // Once the till is no longer a default, the bank account is the single one left, and it can be
  // proposed.
  await sql('update accounts set is_default = false where id = $1', [demoId('account:till')]);
  expect(await getDefaultAccountsForTransaction(OASIS, 'withdrawal')).toMatchObject({
    accountId: demoId('account:bank'),
    coaId: demoId('coa:3400'),
  });
});

test('the default account comes first, also where another one has an empty flag', async () => {
  const [before] = await fetchAccounts(OASIS);
  await sql('alter table accounts alter is_default drop not null');
  // Postgres puts nulls first in a descending order unless told otherwise. Without nullsFirst:
  // false in fetchAccounts, these accounts would now come before the default one.
  await sql('update accounts set is_default = null where not is_default');
  expect((await fetchAccounts(OASIS))[0]?.id).toBe(before?.id);
});
