/*
 * Turns ledger entries as they are read into flat rows, and a period into a start and an end date.
 * `transformLedgerRow` takes one entry at a time and puts defaults in place of missing or odd
 * values, so that code after it can rely on amount, direction and status. It also splits the
 * amount into a debit and a credit column, which `summarizeLedger` adds up. Dates leave
 * `getLedgerDateRange` as calendar days in text, not as moments.
 */
import { oneOf } from '@/app/backend/joinedRow';
import { localDate, tenantToday } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import { readDate } from '@/ui/time/dates';
import type { Direction, JournalStatus, ShadowJournalRecord, ShadowLedgerEntryRecord } from '../records';

const LEDGER_STATUS_KEYS: readonly JournalStatus[] = ['draft', 'posted', 'reversed'];

export type LedgerPeriod = 'today' | 'week' | 'month' | 'all';

/**
 * Both ends are null when the range has no limits.
 */
interface LedgerDateRange {
  start: string | null;
  end: string | null;
}

type EntryColumns =
  | 'id'
  | 'journal_id'
  | 'line_number'
  | 'account_id'
  | 'account_code'
  | 'account_name'
  | 'direction'
  | 'amount'
  | 'transaction_date'
  | 'party_name'
  | 'narration'
  | 'status'
  | 'source'
  | 'created_at';
type JournalColumns =
  'journal_number' | 'journal_type' | 'description' | 'source_document_type' | 'source_document_number';

type EntryJournal = Pick<ShadowJournalRecord, JournalColumns>;

/** A line of the ledger as it is read, with its journal. */
export interface LedgerEntry extends Pick<ShadowLedgerEntryRecord, EntryColumns> {
  journal: EntryJournal | EntryJournal[] | null;
}

export interface LedgerRow {
  id: string;
  journal_id: string;
  account_id: string;
  transaction_date: string;
  created_at: string;
  journal_number: string;
  journal_type: string | null;
  account_code: string;
  account_name: string;
  direction: Direction;
  amount: number;
  /**
   * The amount stands in one of these two columns and 0 in the other, so that each can be summed
   * by itself.
   */
  debit_amount: number;
  credit_amount: number;
  narration: string | null;
  party_name: string | null;
  /** Such as "invoice · INV-2026-00012". */
  sourceDocument: string | null;
  status: JournalStatus;
}

export function transformLedgerRow(entry: Partial<LedgerEntry>): LedgerRow {
  const journal = oneOf(entry.journal);
  // A missing amount counts as 0. Text such as "12.50" becomes 12.5; text that is no number
  // becomes NaN, which the next line turns into 0, as it would spoil any sum it entered.
  const amount = Number(entry.amount ?? 0);
  const counted = Number.isFinite(amount) ? amount : 0;
  const direction = entry.direction === 'credit' ? 'credit' : 'debit';
  // An empty type is dropped, so that a number alone shows without the dot. Without a number the
  // row gets null, even if the type is known.
  const document = [journal?.source_document_type, journal?.source_document_number].filter(Boolean);
  return {
    id: entry.id ?? '',
    journal_id: entry.journal_id ?? '',
    account_id: entry.account_id ?? '',
    transaction_date: entry.transaction_date ?? '',
    created_at: entry.created_at ?? '',
    journal_number: journal?.journal_number || '—',
    journal_type: journal?.journal_type || null,
    account_code: entry.account_code || '',
    account_name: entry.account_name || 'Unknown Account',
    direction,
    amount: counted,
    debit_amount: direction === 'debit' ? counted : 0,
    credit_amount: direction === 'credit' ? counted : 0,
    narration: entry.narration || journal?.description || null,
    party_name: entry.party_name || null,
    sourceDocument: journal?.source_document_number ? document.join(' · ') : null,
    status: LEDGER_STATUS_KEYS.find((status) => status === entry.status) ?? 'posted',
  };
}

/** No screen uses it yet. The calendar day of a moment on the phone's clock, such as "2025-03-07". */
export const toLocalDateString = localDate;

/** The range up to the company's today; weeks begin on Sunday. */
export function getLedgerDateRange(period: LedgerPeriod, now = readDate(tenantToday())): LedgerDateRange {
  if (period === 'all') return { start: null, end: null };
  // A copy, because `setDate` changes a date in place and `now` is still needed for the end.
  const start = new Date(now);
  // `getDay` is 0 on Sunday. On Saturday 1 March 2025 this sets day 1 - 6 = -5, which rolls back
  // to Sunday 23 February.
  if (period === 'week') start.setDate(now.getDate() - now.getDay());
  else if (period !== 'today') start.setDate(1);
  return { start: localDate(start), end: localDate(now) };
}

/** No screen uses it yet. */
export function summarizeLedger(rows: LedgerRow[]) {
  const debit = sumBy(rows, (row) => row.debit_amount);
  const credit = sumBy(rows, (row) => row.credit_amount);
  return { debit, credit, net: debit - credit, count: rows.length };
}
