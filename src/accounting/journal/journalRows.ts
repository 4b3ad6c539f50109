/*
 * Turns one transaction into a journal header and one line for each account handed in. Header and
 * lines are spread from the same shared fields, so their company, dates, period, currency and
 * status agree. Nothing is stored here: the rows go back to the caller, which makes the inserts.
 * The order of the accounts matters, because each takes its side by position.
 */
import { newId } from '@/app/backend/ids';
import { getFiscalYearFromDate, getPeriodFromDate } from '../fiscalYear';
import type {
  ChartAccountRecord,
  ShadowJournalRecord,
  ShadowLedgerEntryRecord,
  TransactionRecord,
} from '../records';
import { journalDirections, mapTransactionTypeToJournalType } from './journalRules';

export type JournalAccount = Pick<ChartAccountRecord, 'id' | 'account_code' | 'account_name'>;
export type JournalParty = Pick<ShadowLedgerEntryRecord, 'party_type' | 'party_id' | 'party_name'>;
export type JournalDocument = Pick<
  ShadowJournalRecord,
  'source_document_type' | 'source_document_id' | 'source_document_number'
>;

interface JournalDetails {
  operating_company_id: string | null;
  currency: string;
  party: JournalParty;
  document: JournalDocument;
  /** The main account and, when the transaction has one, the contra account. */
  accounts: JournalAccount[];
}

/** A transaction's journal and its lines. Its posting date is the UTC day on which the transaction was posted. */
export function journalRows(
  transaction: TransactionRecord,
  { accounts, party, document, ...details }: JournalDetails,
) {
  const { amount, posted_at, transaction_date: date, transaction_number: number } = transaction;
  // Period and fiscal year follow the transaction's own date, not the posting date, so a
  // transaction posted a day late still counts in the period it belongs to.
  const shared = {
    ...details,
    company_id: transaction.company_id,
    transaction_date: date,
    posting_date: posted_at ? new Date(posted_at).toISOString().slice(0, 10) : date,
    period: getPeriodFromDate(date),
    fiscal_year: getFiscalYearFromDate(date),
    source: 'transaction',
    status: 'posted',
    created_by: transaction.created_by,
  };
  // The id is drawn here, before anything is stored, because the lines below need it as their
  // journal_id.
  const journal = {
    ...shared,
    ...document,
    id: newId(),
    journal_number: `SJ-${number}`,
    journal_type: mapTransactionTypeToJournalType(
      transaction.transaction_type,
      transaction.transaction_subtype,
    ),
    description: transaction.description || transaction.narration || `Transaction ${number}`,
    total_debit: amount,
    total_credit: amount,
    posted_at,
    posted_by: transaction.posted_by,
  };
  const directions = journalDirections(transaction.transaction_type);
  const lines = accounts.map((account, index) => ({
    ...shared,
    ...party,
    journal_id: journal.id,
    line_number: index + 1,
    account_id: account.id,
    account_code: account.account_code,
    account_name: account.account_name,
    direction: directions[index],
    amount,
    exchange_rate: 1,
    amount_base: amount,
    narration: transaction.narration || transaction.description,
  }));
  return { journal, lines };
}
