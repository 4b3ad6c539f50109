import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { absent, insert, type Write } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import { trying } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { processTransactionCOA } from '../chart/chartBalances';
import { contraActionOf } from '../chart/chartMoves';
import { fetchDefaultOperatingCompany, readMultiEntity } from '../entities/operatingCompanies';
import { type AppliedReceipt, applyReceipt, handlePaymentForOrder } from '../invoices/invoicePayments';
import { readInvoicesOf, syncOrderPaymentStatus } from '../invoices/orderInvoices';
import { createShadowJournalFromTransaction, readJournalDetails } from '../journal/shadowJournal';
import type { TransactionRecord } from '../records';

/** What the caller of a posting fills in; the rest is added here and by the backend. */
export type NewTransaction = Partial<TransactionRecord> &
  Pick<TransactionRecord, 'id' | 'company_id' | 'transaction_type' | 'amount'>;

/** How much went from where to where, for whom, and by which paper: the next cheque is another payment. */
const MONEY = [
  'amount',
  'transaction_type',
  'transaction_subtype',
  'account_id',
  'to_account_id',
  'customer_id',
  'supplier_id',
  'employee_id',
  'sales_order_id',
  'purchase_order_id',
  'vendor_bill_id',
  'expense_category_id',
  'payment_method',
  'reference_number',
] as const;

/** What describes a transaction. Without a party it is all that two expenses at the same price differ in. */
const WORDS = ['description', 'narration', 'notes'] as const;

/**
 * Records a receipt, payment, transfer or journal with everything that follows from it, in one commit: the invoice that a customer's
 * receipt pays, the balances of both chart accounts, the order's payment status, and the journal.
 *
 * The caller makes the `id` and keeps it until a save has succeeded: under one id there is one transaction.
 */
export const createTransaction = async (given: NewTransaction): Promise<TransactionRecord> =>
  (await postTransaction(given, async () => ({}))).row;

interface WorkedOut {
  /** Columns that follow from what the backend holds, such as the accounts of a posting rule. */
  columns?: Partial<TransactionRecord>;
  /** What else belongs to the press, such as the bill that is paid. */
  alongside?: Write[];
}

/** The same with more that is worked out and written along with it. Answers also what each write has left. */
export function postTransaction(given: NewTransaction, workOut: () => Promise<WorkedOut>) {
  const hasParty = !!(given.customer_id || given.supplier_id);
  const entered = [...MONEY, ...WORDS].map((column) => [column, given[column]]);
  return trying('create transaction', () =>
    commitRecord<TransactionRecord>(
      {
        table: 'transactions',
        entered: { id: given.id, ...Object.fromEntries(entered) },
        subject: hasParty ? MONEY : [...MONEY, 'description'],
      },
      async () => {
        const { columns, alongside = [] } = await workOut();
        return [...alongside, ...(await postingWrites({ ...given, ...columns }))];
      },
    ),
  );
}

async function postingWrites(given: NewTransaction): Promise<Write[]> {
  const { company_id, sales_order_id } = given;
  const [isMultiEntity, fallback, receipt, details] = await Promise.all([
    readMultiEntity(company_id),
    given.operating_company_id || chooseOperatingCompany(given),
    applyToInvoice(given),
    readJournalDetails(given),
  ]);
  // Unless the caller names an entity, an invoice's money belongs to the one that issued it.
  const entity = isMultiEntity
    ? given.operating_company_id || receipt?.invoice.operating_company_id || fallback
    : null;
  const transaction_number = given.transaction_number || drawTransactionNumber(given.transaction_type);
  const transaction = {
    transaction_date: tenantToday(),
    ...given,
    transaction_number,
    operating_company_id: entity ?? given.operating_company_id,
    invoice_id: paysInvoice(given) ? receipt?.invoice.id : given.invoice_id,
  } as TransactionRecord;
  const inBooks = { ...transaction, operating_company_id: entity };
  return [
    ...(receipt?.writes ?? []),
    ...(sales_order_id && receipt ? syncOrderPaymentStatus(sales_order_id, receipt.invoices) : []),
    absent('transactions', { company_id, transaction_number }),
    insert('transactions', transaction),
    ...createShadowJournalFromTransaction(inBooks, details, receipt?.invoice),
    // Last, since every posting moves the same few balances, and waits for the one that holds them.
    ...processTransactionCOA({ ...inBooks, contraAction: contraActionOf(transaction) }),
  ];
}

const PREFIXES: Readonly<Record<string, string>> = { receipt: 'RCT', payment: 'PMT', transfer: 'TRF' };

/** The type's prefix and the last 8 digits of the clock, which come again every 28 hours. */
const drawTransactionNumber = (type: string) => `${PREFIXES[type] ?? 'JNL'}-${String(Date.now()).slice(-8)}`;

/** The legal entity of a transaction that names none: for a refund the one that sold most of its order, else the default one. */
async function chooseOperatingCompany(given: NewTransaction): Promise<string | null> {
  const [seller, fallback] = await Promise.all([readMainSeller(given), fetchDefaultOperatingCompany()]);
  return seller ?? fallback?.id ?? null;
}

async function readMainSeller({
  transaction_subtype,
  sales_order_id,
}: NewTransaction): Promise<string | null> {
  if (transaction_subtype !== 'refund_given' || !sales_order_id) return null;
  const { data } = await supabase
    .from('sales_order_items')
    .select('operating_company_id')
    .eq('order_id', sales_order_id)
    .not('operating_company_id', 'is', null)
    .order('final_price', { ascending: false, nullsFirst: false })
    .limit(1);
  return data?.[0]?.operating_company_id ?? null;
}

const paysInvoice = (given: NewTransaction) =>
  given.transaction_type === 'receipt' &&
  given.amount > 0 &&
  (given.transaction_subtype === 'customer_payment' || !!given.customer_id) &&
  !!(given.invoice_id || given.sales_order_id);

/**
 * Applies a customer's receipt to the invoice that it names, else to one of its order's. Null when none takes it: the money was
 * received, and is recorded without an invoice.
 */
async function applyToInvoice(given: NewTransaction): Promise<AppliedReceipt | null> {
  if (!paysInvoice(given)) return null;
  const { invoice_id, sales_order_id, amount, created_by } = given;
  try {
    if (invoice_id) return applyReceipt(await readInvoicesOf(given), invoice_id, amount);
    return await handlePaymentForOrder(sales_order_id as string, amount, created_by);
  } catch (error) {
    if (isPassing(error)) throw error;
    console.error('Error handling invoice for payment:', error);
    return null;
  }
}
