/*
 * Decides which journal type a transaction is filed under and which side each of its accounts
 * takes. The two answers are independent: the journal type looks at the subtype first, while the
 * sides look at the type alone.
 */
import type { Direction, ShadowJournalRecord } from '../records';

type JournalType = ShadowJournalRecord['journal_type'];

/**
 * The lists are searched from the top and the first match wins, so a subtype belongs in one list.
 */
const SUBTYPES: Readonly<Record<JournalType, readonly string[]>> = {
  receipt: [
    'customer_payment',
    'advance_receipt',
    'investment_received',
    'loan_received',
    'refund_received',
    'other_receipt',
  ],
  payment: [
    'vendor_payment',
    'expense',
    'salary_payment',
    'loan_repayment',
    'loan_interest',
    'refund_given',
    'advance_payment',
    'withdrawal',
    'other_payment',
  ],
  contra: ['bank_to_bank', 'bank_to_cash', 'cash_to_bank', 'other_transfer'],
  adjustment: ['cogs'],
  general: [],
};

const TYPES: Readonly<Record<string, JournalType>> = {
  receipt: 'receipt',
  payment: 'payment',
  transfer: 'contra',
};

/** Goes by the transaction's subtype, and by its type when the subtype is unknown. */
export function mapTransactionTypeToJournalType(type: string, subtype?: string | null): JournalType {
  // An empty or missing subtype matches no list. Subtype "cogs" gives "adjustment" whatever the
  // type, a transfer without a subtype gives "contra", and a type missing from TYPES gives
  // "general".
  const known = Object.entries(SUBTYPES).find(([, subtypes]) => subtype && subtypes.includes(subtype));
  return (known?.[0] as JournalType | undefined) ?? TYPES[type] ?? 'general';
}

/** The sides of the main account and of the contra account. */
export const journalDirections = (type: string): [main: Direction, contra: Direction] =>
  type === 'payment' || type === 'transfer' ? ['credit', 'debit'] : ['debit', 'credit'];
