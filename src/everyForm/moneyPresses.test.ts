/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { createAccount, deleteAccount, updateAccount } from '@/accounting/accounts/accounts';
import {
  createChartOfAccount,
  deleteChartOfAccount,
  updateChartOfAccount,
} from '@/accounting/chart/chartOfAccounts';
import { linkAccountsToCOA } from '@/accounting/chart/chartSetup';
import {
  createOperatingCompany,
  deleteOperatingCompany,
  setDefaultOperatingCompany,
  switchOffOperatingCompany,
  updateOperatingCompany,
} from '@/accounting/entities/operatingCompanies';
import { updateInvoicePaidAmount } from '@/accounting/invoices/invoicePayments';
import { resetInvoiceForOrderUpdate } from '@/accounting/invoices/orderInvoices';
import { generateSplitInvoices } from '@/accounting/invoices/splitInvoices';
import { cancelTransaction, updateTransaction } from '@/accounting/posting/transactionChanges';
import { newId } from '@/app/backend/ids';
import { setCompanyBusinessModels } from '@/app/company/modules/businessModels';
import { disableModule, enableModule, initializeCompanyModules } from '@/app/company/modules/companyModules';
import {
  completeOnboarding,
  updateCompanyAiContext,
  updateOnboardingData,
} from '@/app/company/modules/companySetup';
import { press, testPresses } from './everyPress';

/**
 * Checks changes to receipts, invoices, accounts, legal entities and company settings by pressing
 * them against demo data. Rows are first inserted or given known ids, and the table handed to
 * testPresses then pairs an argument with the columns its row should show afterwards. The presses
 * share those rows, so some entries put a starting state back through before or undo. The closing
 * test covers creations, which have no row to name beforehand, and therefore counts the table
 * instead.
 */
const OASIS = demoId('company:oasis');
const [NADIA, LAYLA] = [demoId('user:nadia'), demoId('user:layla')];
const [BANK, CASH, RECEIVABLE] = [demoId('account:bank'), demoId('coa:1010'), demoId('coa:1210')];
/**
 * Fresh ids for rows that beforeAll inserts, unlike the demoId constants, which name rows of the
 * demo data.
 */
const [ORDER, INVOICE, RECEIPT] = [newId(), newId(), newId()];
/**
 * ENTITY and DEFAULT_ENTITY are inserted as new rows, while MODULE and MODEL are written over the
 * ids of rows the demo company already has.
 */
const [ENTITY, DEFAULT_ENTITY, MODULE, MODEL] = [newId(), newId(), newId(), newId()];

beforeAll(async () => {
  const company_id = OASIS;
  // The order goes in first because its item, invoice and receipt all carry its id. Its total of
  // 100 agrees with the single item of 1 at 100.
  await insert('sales_orders', [{ id: ORDER, company_id, order_number: 'SO-X', grand_total: 100 }]);
  await insert('sales_order_items', [
    { company_id, order_id: ORDER, name: 'Chair', quantity: 1, taxable_amount: 100, final_price: 100 },
  ]);
  // 60 of 100 is paid, which leaves room to move the paid amount both up to 100 and down to 50.
  await insert('invoices', [
    { id: INVOICE, company_id, invoice_number: 'X', sales_order_id: ORDER, total: 100, paid_amount: 60 },
  ]);
  // The receipt's 60 equals the invoice's paid_amount. The two must agree at the start, or a
  // corrected amount would not lead to the paid amounts expected below.
  await insert('transactions', [
    {
      ...{
        id: RECEIPT,
        company_id,
        transaction_number: 'X',
        transaction_type: 'receipt',
        status: 'completed',
      },
      ...{ amount: 60, coa_id: CASH, contra_coa_id: RECEIVABLE, sales_order_id: ORDER, invoice_id: INVOICE },
    },
  ]);
  // Two entities are needed so that the default can pass from Oak to Teak and back.
  await insert('operating_companies', [
    { id: ENTITY, company_id, name: 'Teak', code: 'T' },
    { id: DEFAULT_ENTITY, company_id, name: 'Oak', code: 'O', is_default: true },
  ]);
  // The demo row gets a known id so that the presses below can name it. If no workforce row
  // existed, the update would change nothing and MODULE would point to no row.
  await sql("update company_modules set id = $1 where company_id = $2 and module_id = 'workforce'", [
    MODULE,
    OASIS,
  ]);
  await sql(
    "update company_business_models set id = $1 where company_id = $2 and business_model_id = 'made_to_order'",
    [MODEL, OASIS],
  );
  // A business model with workforce as its one default module, so that taking its modules has a
  // visible effect on the MODULE row.
  await insert('business_models', [{ id: 'office', name: 'Office', default_modules: ['workforce'] }]);
});

/**
 * Puts receipt and invoice back to 60 in one statement, so neither can be restored without the
 * other. PostgreSQL runs the update inside the with clause even though the main update never reads
 * from it.
 */
const payAsRecorded = () =>
  sql(
    `with receipt as (update transactions set amount = 60 where id = $1)
    update invoices set paid_amount = 60, status = 'partial' where id = $2`,
    [RECEIPT, INVOICE],
  );

/**
 * Returns a function instead of running the query, so writing switchModule(false) in the table
 * below touches nothing until that function is called.
 */
const switchModule = (isOn: boolean) => () =>
  sql('update company_modules set enabled = $2 where id = $1', [MODULE, isOn]);

testPresses(OASIS, [NADIA, LAYLA], {
  // Receipts and invoices
  "correct a transaction's note": press<string>({
    row: ['transactions', RECEIPT],
    one: ['By post', { notes: 'By post' }],
    other: ['By hand', { notes: 'By hand' }],
    press: (notes) => updateTransaction(RECEIPT, { notes }),
  }),
  "correct a transaction's amount": press<number>({
    row: ['invoices', INVOICE],
    one: [70, { paid_amount: 70 }],
    other: [80, { paid_amount: 80 }],
    before: payAsRecorded,
    // The receipt is changed but the invoice is watched: raising the receipt from 60 to 70 must
    // carry paid_amount from 60 to 70. Since two tables are involved, payAsRecorded serves both as
    // the starting state and as the way back.
    press: (amount) => updateTransaction(RECEIPT, { amount }),
    undo: payAsRecorded,
  }),
  'cancel a transaction': press<null>({
    row: ['transactions', RECEIPT],
    one: [null, { status: 'cancelled' }],
    other: null,
    // There is no argument to vary, so the value is null and other is null too. The same holds for
    // the further entries typed press<null>.
    press: () => cancelTransaction(RECEIPT),
  }),
  'set what is paid on an invoice': press<number>({
    row: ['invoices', INVOICE],
    one: [100, { paid_amount: 100, status: 'paid' }],
    other: [50, { paid_amount: 50, status: 'partial' }],
    // The status follows from the total of 100: paying 100 gives paid, paying 50 gives partial.
    press: (paid) => updateInvoicePaidAmount(INVOICE, paid),
  }),
  'bring an invoice to its order': press<number>({
    row: ['invoices', INVOICE],
    one: [200, { total: 200, paid_amount: 0 }],
    other: [300, { total: 300, paid_amount: 0 }],
    // The new total is passed twice and the last two amounts are 0. With 200 the invoice must show
    // a total of 200 and a paid_amount of 0, so the 60 recorded earlier does not survive the
    // reset.
    press: (total) => resetInvoiceForOrderUpdate(ORDER, total, total, 0, 0),
  }),

  // Accounts
  'change an account': press<string>({
    row: ['accounts', BANK],
    one: ['Main', { account_name: 'Main' }],
    other: ['Second', { account_name: 'Second' }],
    press: (account_name) => updateAccount(BANK, { account_name }),
  }),
  'delete an account': press<null>({
    row: ['accounts', BANK],
    one: [null, { is_active: false }],
    other: null,
    // Deleting is expected to keep the row and turn is_active off. The chart account below behaves
    // alike, whereas a legal entity is expected as deleted.
    press: () => deleteAccount(BANK),
  }),
  'link accounts to the chart': press<null>({
    row: ['accounts', BANK],
    one: [null, { coa_id: demoId('coa:1020') }],
    other: null,
    // The link is cleared first, so that finding coa:1020 afterwards shows that the press put it
    // there.
    before: () => sql('update accounts set coa_id = null where id = $1', [BANK]),
    // Takes the whole company rather than one account; the bank account is the row looked at.
    press: () => linkAccountsToCOA(OASIS),
  }),
  'change a chart account': press<string>({
    row: ['chart_of_accounts', CASH],
    one: ['Till', { account_name: 'Till' }],
    other: ['Box', { account_name: 'Box' }],
    press: (account_name) => updateChartOfAccount(CASH, { account_name }),
  }),
  'delete a chart account': press<null>({
    row: ['chart_of_accounts', CASH],
    one: [null, { is_active: false }],
    other: null,
    press: () => deleteChartOfAccount(CASH),
  }),

  // Legal entities
  'change a legal entity': press<string>({
    row: ['operating_companies', ENTITY],
    one: ['Ajman', { city: 'Ajman' }],
    other: ['Dubai', { city: 'Dubai' }],
    press: (city) => updateOperatingCompany(ENTITY, { city }),
  }),
  'make a legal entity the default': press<null>({
    row: ['operating_companies', ENTITY],
    one: [null, { is_default: true }],
    other: null,
    press: () => setDefaultOperatingCompany(ENTITY),
    // The default concerns two rows, so the way back is to name Oak as the default again, not
    // merely to change Teak.
    undo: () => setDefaultOperatingCompany(DEFAULT_ENTITY),
  }),
  'switch off a legal entity': press<null>({
    row: ['operating_companies', ENTITY],
    one: [null, { is_active: false }],
    other: null,
    press: () => switchOffOperatingCompany(ENTITY),
  }),
  'delete a legal entity': press<null>({
    row: ['operating_companies', ENTITY],
    one: [null, { deleted: true }],
    other: null,
    press: () => deleteOperatingCompany(ENTITY),
  }),

  // The company
  'switch a module on': press<null>({
    row: ['company_modules', MODULE],
    one: [null, { enabled: true }],
    other: null,
    before: switchModule(false),
    // The module starts switched off, otherwise enabled: true would hold without the press having
    // done anything.
    press: () => enableModule(OASIS, 'workforce', NADIA),
  }),
  'switch a module off': press<null>({
    row: ['company_modules', MODULE],
    one: [null, { enabled: false }],
    other: null,
    before: switchModule(true),
    press: () => disableModule(OASIS, 'workforce', NADIA),
  }),
  "take a business model's modules": press<null>({
    row: ['company_modules', MODULE],
    one: [null, { enabled: true }],
    other: null,
    before: switchModule(false),
    // The module is named nowhere in this call. It must be switched on because the office model
    // lists workforce among its default modules.
    press: () => initializeCompanyModules(OASIS, 'office'),
  }),
  'choose business models': press<null>({
    row: ['company_business_models', MODEL],
    one: [null, { deleted: true }],
    other: null,
    // The list holds retail alone, so the made_to_order row that received the MODEL id is left out
    // and must go.
    press: () => setCompanyBusinessModels(OASIS, ['retail'], 'retail'),
  }),
  'keep a step of the onboarding': press<number>({
    row: ['companies', OASIS],
    one: [1, { onboarding_data: { step: 1 } }],
    other: [2, { onboarding_data: { step: 2 } }],
    press: (step) => updateOnboardingData(OASIS, { step }),
  }),
  'end the onboarding': press<number>({
    row: ['companies', OASIS],
    one: [1, { onboarding_completed: true, onboarding_data: { staff: 1 } }],
    other: [2, { onboarding_completed: true, onboarding_data: { staff: 2 } }],
    // Set to false beforehand so that true can be credited to the press.
    before: () => sql('update companies set onboarding_completed = false where id = $1', [OASIS]),
    // Completion looks the same for both values; the staff number, 1 or 2, tells which press was
    // kept.
    press: (staff) => completeOnboarding(OASIS, { staff }),
  }),
  'tell the assistant about the company': press<string>({
    row: ['companies', OASIS],
    one: ['warm', { ai_context: { tone: 'warm' } }],
    other: ['brief', { ai_context: { tone: 'brief' } }],
    press: (tone) => updateCompanyAiContext(OASIS, { tone }),
  }),
});

// Each case gives a title, the table to count and the creation to run twice.
test.each<[string, string, () => Promise<unknown>]>([
  [
    'an account',
    'accounts',
    () => createAccount({ company_id: OASIS, account_name: 'Safe', account_type: 'cash' }),
  ],
  [
    'a chart account',
    'chart_of_accounts',
    () => createChartOfAccount(OASIS, { account_code: '9', account_name: 'Other', account_type: 'asset' }),
  ],
  ['a legal entity', 'operating_companies', () => createOperatingCompany({ name: 'Elm', code: 'E' })],
  ['an order’s invoice', 'invoices', () => generateSplitInvoices(ORDER)],
])('%s is created once, although nobody hears of it', async (_, table, create) => {
  // The table name is written into the query because SQL parameters can stand for values but not
  // for names; it comes from the fixed list above. The cast to int makes the count arrive as a
  // number, as toBe compares strictly.
  const count = async () => (await sql(`select count(*)::int from ${table}`))[0]?.count;
  const before = await count();
  // The first creation goes through pressUnheard and the second is a plain call with the same
  // input, as when someone hears nothing and tries again.
  await pressUnheard(create);
  await create();
  // With 3 rows before, 4 must remain: 5 would mean the repeat created a second one, 3 that
  // nothing was created. Were the first count missing, Number would give NaN and the test would
  // fail.
  expect(await count()).toBe(Number(before) + 1);
});
