import type { TransactionStatus } from '@/accounting/records';
import { keyInWords } from '@/ui/words';

export const TRANSACTION_STATUS_KEYS: readonly TransactionStatus[] = [
  'draft',
  'pending',
  'completed',
  'cancelled',
  'reversed',
  'amended',
];

/** Transactions with these statuses have moved no money, and count in no figure. */
export const VOID_STATUSES: readonly TransactionStatus[] = ['cancelled', 'reversed'];

export const knownStatus = (status: unknown): TransactionStatus =>
  TRANSACTION_STATUS_KEYS.find((key) => key === status) ?? 'completed';

export const countAttachments = (attachments: unknown) =>
  Array.isArray(attachments) ? attachments.length : 0;

/** A joined record, which arrives alone or as the first of a list. */
export type Joined<Row> = Row | Row[] | null;

/** "loan_received" as "Loan Received". */
export const humanizeSubtype = (key: string | null | undefined) => (key ? keyInWords(key) : null);

/** What the finance lists read of a transaction. Rows that the office wrote may lack any of it. */
export interface ListedTransaction {
  id: string;
  transaction_number?: string | null;
  transaction_type?: string;
  transaction_subtype?: string | null;
  transaction_date?: string | null;
  amount?: unknown;
  status?: string | null;
  payment_method?: string | null;
  reference_number?: string | null;
  description?: string | null;
  notes?: string | null;
  attachments?: unknown;
  expense_category_id?: string | null;
  created_at?: string | null;
  customer?: Joined<{ name: string | null }>;
  supplier?: Joined<{ name: string | null }>;
  invoice?: Joined<{ invoice_number: string | null }>;
  account?: Joined<{ account_name: string | null }>;
  expense_category?: Joined<{ id: string; category_name: string | null }>;
}
