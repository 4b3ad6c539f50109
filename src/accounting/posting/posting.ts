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

/** The columns that a caller fills in; `postingWrites` and the backend add the rest. */
type NewTransaction = Partial<TransactionRecord> &
  Pick<TransactionRecord, 'id' | 'company_id' | 'transaction_type' | 'amount'>;

/**
 * The columns that tell one payment from another. When an earlier press got no answer, the form may by now hold the next payment: if one of
 * these columns differs, it does; if only a text was corrected, it is the same payment, and the correction goes into it.
 */
const SUBJECT = [
  'operating_company_id',
  'amount',
  'transaction_type',
  'transaction_subtype',
  'account_id',
  'to_account_id',
  'customer_id',
  'supplier_id',
  'employee_id',
  'sales_order_id',
  'invoice_id',
  'purchase_order_id',
  'vendor_bill_id',
  'expense_category_id',
  'payment_method',
  'reference_number',
] as const;

const TEXTS = ['description', 'narration', 'notes'] as const;

/**
 * No screen uses it yet: what an employee records goes through `recordEntry`.
 * Records a receipt, payment, transfer or journal with everything that follows from it, in one commit: the invoice that a customer's
 * receipt pays, the balances of both chart accounts, the order's payment status, and the journal.
 *
 * The caller makes the `id` and keeps it until a save has succeeded: under one id there is one transaction. What it leaves to be
 * found here, such as the invoice or the legal entity, is undefined, not null.
 */
export const createTransaction = async (draft: NewTransaction): Promise<TransactionRecord> =>
  (await postTransaction(draft, async () => ({}))).row;

interface Addition {
  /** Columns that follow from what the backend holds, such as the accounts of a posting rule. */
  columns?: Partial<TransactionRecord>;
  /**
   * Other writes of the same press, such as that of the bill that is paid. They are done before the transaction is there, so their
   * rows can't refer to it.
   */
  first?: Write[];
}

/**
 * `createTransaction` for a caller that has to read something first, or to write more in the same commit. Answers the transaction as
 * `row`, and the `answers` of all writes.
 */
export function postTransaction(draft: NewTransaction, readAddition: () => Promise<Addition>) {
  const hasParty = !!(draft.customer_id || draft.supplier_id);
  const entered = [...SUBJECT, ...TEXTS].map((column) => [column, draft[column]]);
  return trying('create transaction', () =>
    commitRecord<TransactionRecord>(
      {
        table: 'transactions',
        entered: { id: draft.id, ...Object.fromEntries(entered) },
        // Two expenses of the same amount may differ in nothing but their description.
        subject: hasParty ? SUBJECT : [...SUBJECT, 'description'],
      },
      async () => {
        const { columns, first = [] } = await readAddition();
        return [...first, ...(await postingWrites({ ...draft, ...columns }))];
      },
    ),
  );
}

async function postingWrites(draft: NewTransaction): Promise<Write[]> {
  const { company_id, sales_order_id } = draft;
  const hasEntities = readMultiEntity(company_id);
  const [isMultiEntity, fallback, receipt, details] = await Promise.all([
    hasEntities,
    draft.operating_company_id || hasEntities.then((has) => (has ? chooseOperatingCompany(draft) : null)),
    applyToInvoice(draft),
    readJournalDetails(draft),
  ]);
  // The caller's legal entity, else the one that issued the invoice, else the default.
  const entity = isMultiEntity
    ? draft.operating_company_id || receipt?.invoice.operating_company_id || fallback
    : null;
  const transaction_number = draft.transaction_number || drawTransactionNumber(draft.transaction_type);
  const transaction = {
    transaction_date: tenantToday(),
    ...draft,
    transaction_number,
    operating_company_id: entity ?? draft.operating_company_id,
    invoice_id: paysInvoice(draft) ? receipt?.invoice.id : draft.invoice_id,
  } as TransactionRecord;
  const inBooks = { ...transaction, operating_company_id: entity };
  return [
    ...(receipt?.writes ?? []),
    ...(sales_order_id && receipt ? syncOrderPaymentStatus(sales_order_id, receipt.invoices) : []),
    absent('transactions', { company_id, transaction_number }),
    insert('transactions', transaction),
    ...createShadowJournalFromTransaction(inBooks, details, receipt?.invoice),
    // Last in the list: every posting changes these few balance rows, and they are locked for all other users until the commit ends.
    ...processTransactionCOA({ ...inBooks, contraAction: contraActionOf(transaction) }),
  ];
}

const PREFIXES: Readonly<Record<string, string>> = { receipt: 'RCT', payment: 'PMT', transfer: 'TRF' };

/**
 * The type's prefix and the last 8 digits of the clock. These digits repeat every 28 hours, so `postingWrites` makes sure that the number
 * is free.
 */
const drawTransactionNumber = (type: string) => `${PREFIXES[type] ?? 'JNL'}-${String(Date.now()).slice(-8)}`;

/** The legal entity of a transaction that names none: for a refund the one that sold most of its order, else the default one. */
async function chooseOperatingCompany(draft: NewTransaction): Promise<string | null> {
  const [seller, fallback] = await Promise.all([readMainSeller(draft), fetchDefaultOperatingCompany()]);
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

const paysInvoice = (draft: NewTransaction) =>
  draft.transaction_type === 'receipt' &&
  draft.amount > 0 &&
  (draft.transaction_subtype === 'customer_payment' || !!draft.customer_id) &&
  !!(draft.invoice_id || draft.sales_order_id);

/**
 * Applies a customer's receipt to the invoice that it names, else to one of its order's. Null when none takes it: the money was
 * received, and is recorded without an invoice.
 */
async function applyToInvoice(draft: NewTransaction): Promise<AppliedReceipt | null> {
  if (!paysInvoice(draft)) return null;
  const { invoice_id, sales_order_id, amount, created_by } = draft;
  try {
    if (invoice_id) return applyReceipt(await readInvoicesOf(draft), invoice_id, amount);
    return await handlePaymentForOrder(sales_order_id as string, amount, created_by);
  } catch (error) {
    if (isPassing(error)) throw error;
    console.error('Error handling invoice for payment:', error);
    return null;
  }
}
