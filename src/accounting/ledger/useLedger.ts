/*
 * Reads the ledger's lines page by page and its sums beside them. The sums depend on the company,
 * the dates and the account, while the list also follows direction, status and search; changing
 * one of those three leaves the question of the sums as it was. Entries become flat rows while a
 * page loads, so the list holds `LedgerRow`s.
 */
import { useAuth } from '@/app/signin/useAuth';
import { readPages } from '@/ui/list/readPages';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useLastAnswer } from '@/ui/read/useLastAnswer';
import { useRead } from '@/ui/read/useRead';
import { fetchLedgerEntryPage, fetchLedgerScreenStats, LEDGER_PAGE_SIZE } from './ledgerEntries';
import { type LedgerRow, transformLedgerRow } from './ledgerRows';
import type { LedgerFilters } from './useLedgerFilters';

/** The company's ledger lines, with the sums of the dates and the account. */
export function useLedger(
  { direction, status, accountId, startDate, endDate }: LedgerFilters,
  search: string,
) {
  const { companyId = '' } = useAuth();
  const range = { startDate, endDate, accountId };
  const stats = useRead({
    question: ['ledger', 'stats', companyId, range],
    read: () => fetchLedgerScreenStats(companyId, range),
    logAs: 'Error loading ledger stats:',
  });
  // The sums of the dates before stay, dimmed, until the new ones are there or have failed.
  const last = useLastAnswer(stats.data, [companyId]);
  // After a failure the earlier sums no longer stand in, as they would belong to other dates or
  // another account.
  const figures = (stats.failed ? stats.data : last) ?? null;
  const filters = { ...range, direction, status, search };
  const list = usePagedList<LedgerRow>({
    question: [companyId, filters],
    pageSize: LEDGER_PAGE_SIZE,
    follows: ['ledger'],
    beside: stats,
    load: async (page) => {
      const rows = await readPages(page, LEDGER_PAGE_SIZE, (index) =>
        fetchLedgerEntryPage(companyId, index, filters),
      );
      return rows.map(transformLedgerRow);
    },
  });
  useRefreshOnReturn(list);
  return { list, stats, figures };
}
