import { useAuth } from '@/app/signin/useAuth';
import { readPages } from '@/ui/list/readPages';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useFigures } from '../useFigures';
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
  const { reload, ...stats } = useFigures('ledger stats', [companyId, range], () =>
    fetchLedgerScreenStats(companyId, range),
  );
  const filters = { ...range, direction, status, search };
  const list = usePagedList<LedgerRow>({
    question: [companyId, filters],
    pageSize: LEDGER_PAGE_SIZE,
    load: async (page) => {
      if (!page.offset) void reload();
      const rows = await readPages(page, LEDGER_PAGE_SIZE, (index) =>
        fetchLedgerEntryPage(companyId, index, filters),
      );
      return rows.map(transformLedgerRow);
    },
  });
  useRefreshOnReturn(list);
  return { list, stats };
}
