/*
 * Reads the ledger from the backend in three ways: a page of lines, the sums over a date range and
 * account, and one journal with its lines. Each request is limited to the company passed in and
 * goes through dataOf, which is given the expected type and names for the request. The page takes
 * all the filters, while the sums take just the dates and the account.
 */
import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { cleanSearchText, holdsText } from '@/app/backend/searchText';
import type { PageResult } from '@/ui/list/readPages';
import type { Direction, JournalStatus, ShadowJournalRecord, ShadowLedgerEntryRecord } from '../records';
import type { LedgerEntry } from './ledgerRows';

/**
 * Serves both as the size of the requested range and as the test for a further page, so the two
 * can't drift apart.
 */
export const LEDGER_PAGE_SIZE = 50;

export interface LedgerEntryFilters {
  direction: 'all' | Direction;
  status: 'all' | JournalStatus;
  /** "all" or a chart account's id. */
  accountId: string;
  /**
   * Both ends belong to the range, and null leaves that end open.
   */
  startDate: string | null;
  endDate: string | null;
  search: string;
}

/** The sums of all lines of a date range and account. */
export interface LedgerScreenStats {
  total_count: number;
  total_debit: number;
  total_credit: number;
  /**
   * A status may be missing from the counts, so readers need a default such as 0.
   */
  status_counts: Partial<Record<JournalStatus, number>>;
  /** The accounts that have lines in the date range. */
  accounts: { id: string; code: string | null; name: string; entry_count: number }[];
}

type JournalColumns =
  | 'id'
  | 'journal_number'
  | 'journal_type'
  | 'description'
  | 'transaction_date'
  | 'posting_date'
  | 'status'
  | 'total_debit'
  | 'total_credit'
  | 'source'
  | 'source_document_type'
  | 'source_document_number';
type LineColumns =
  | 'id'
  | 'line_number'
  | 'account_id'
  | 'account_code'
  | 'account_name'
  | 'direction'
  | 'amount'
  | 'narration'
  | 'party_name';

export interface JournalDetail extends Pick<ShadowJournalRecord, JournalColumns> {
  lines: Pick<ShadowLedgerEntryRecord, LineColumns>[];
}

/**
 * The lines' journal is embedded under the name "journal", found through journal_id. The result's
 * type is declared by hand, so a column changed here has to be changed in LedgerEntry too.
 */
const ENTRY_COLUMNS = `id, journal_id, line_number, account_id, account_code, account_name, direction, amount,
  transaction_date, party_name, narration, status, source, created_at,
  journal:shadow_journals!journal_id(
    journal_number, journal_type, description, source_document_type, source_document_number)`;

/**
 * Lists the same columns as JournalColumns and LineColumns. The compiler does not compare them, so
 * change the text and the types together.
 */
const JOURNAL_COLUMNS = `id, journal_number, journal_type, description, transaction_date, posting_date, status,
  total_debit, total_credit, source, source_document_type, source_document_number,
  lines:shadow_ledger_entries!journal_id(
    id, line_number, account_id, account_code, account_name, direction, amount, narration, party_name)`;

/** The newest lines first, from page 0. */
export async function fetchLedgerEntryPage(
  companyId: string,
  page: number,
  filters: LedgerEntryFilters,
): Promise<PageResult<LedgerEntry>> {
  let query = supabase.from('shadow_ledger_entries').select(ENTRY_COLUMNS).eq('company_id', companyId);
  if (filters.direction !== 'all') query = query.eq('direction', filters.direction);
  if (filters.status !== 'all') query = query.eq('status', filters.status);
  if (filters.accountId !== 'all') query = query.eq('account_id', filters.accountId);
  if (filters.startDate) query = query.gte('transaction_date', filters.startDate);
  if (filters.endDate) query = query.lte('transaction_date', filters.endDate);
  const search = cleanSearchText(filters.search);
  // Text that is empty after cleaning sets no condition. Otherwise a line matches when any one of
  // the four columns holds the text.
  if (search) {
    const columns = ['account_name', 'account_code', 'narration', 'party_name'];
    query = query.or(holdsText(columns, search));
  }
  // The id comes last to settle ties: lines with the same date and creation time would otherwise
  // have no fixed order and could repeat or go missing between pages. Both ends of the range are
  // included, so page 1 asks for rows 50 to 99.
  const request = query
    .order('transaction_date', { ascending: false })
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .range(page * LEDGER_PAGE_SIZE, (page + 1) * LEDGER_PAGE_SIZE - 1);
  const rows = await dataOf<LedgerEntry[]>(request, `fetchLedgerEntryPage ${page + 1}`, 'ledger entries');
  // A full page is taken as a sign of more. With exactly 100 lines, pages 0 and 1 are full and
  // page 2 comes back empty, which ends the list.
  return { rows, hasMore: rows.length === LEDGER_PAGE_SIZE };
}

export async function fetchLedgerScreenStats(
  companyId: string,
  { startDate, endDate, accountId }: Pick<LedgerEntryFilters, 'startDate' | 'endDate' | 'accountId'>,
): Promise<LedgerScreenStats> {
  // The database function does the adding up, so the sums don't depend on how many pages have been
  // loaded. It gets null, not "all", when no account is chosen.
  const request = supabase.rpc('ledger_screen_stats', {
    p_company_id: companyId,
    p_start_date: startDate,
    p_end_date: endDate,
    p_account_id: accountId === 'all' ? null : accountId,
  });
  const stats = await dataOf<LedgerScreenStats>(request, 'fetchLedgerScreenStats', 'ledger stats');
  // A list over no rows may be null.
  return { ...stats, accounts: stats.accounts ?? [] };
}

export async function fetchJournalDetail(companyId: string, journalId: string): Promise<JournalDetail> {
  // Id and company must both match, so the id of another company's journal finds no row. Finding
  // none is an error here, not an empty result, because single() demands exactly one.
  const request = supabase
    .from('shadow_journals')
    .select(JOURNAL_COLUMNS)
    .match({ id: journalId, company_id: companyId })
    .single();
  const journal = await dataOf<JournalDetail>(request, 'fetchJournalDetail', 'journal');
  return { ...journal, lines: journal.lines.sort((a, b) => (a.line_number ?? 0) - (b.line_number ?? 0)) };
}
