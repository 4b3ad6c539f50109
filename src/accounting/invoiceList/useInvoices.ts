import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { readPages } from '@/ui/list/readPages';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import { fetchInvoicePage, fetchInvoiceStats, INVOICE_PAGE_SIZE } from '../invoices/invoiceQueries';
import { type InvoiceListItem, transformInvoiceRow } from '../invoices/invoiceRows';
import type { InvoiceFilters } from './useInvoiceFilters';

/** The invoices that the user may see, with the sums over all of them. */
export function useInvoices({ status, aging, period }: InvoiceFilters, search: string) {
  const { companyId = '', user } = useAuth();
  const { loaded, dataScope } = useAccess();
  const scopeUserId = dataScope('invoices') === 'own' ? user?.id : undefined;
  const stats = useRead({
    question: ['invoices', 'stats', companyId, scopeUserId],
    read: () => fetchInvoiceStats(companyId, scopeUserId),
    enabled: loaded,
    onAppReturn: true,
    logAs: 'Error loading invoice stats:',
  });
  const filters = { status, aging, search, dateFrom: period.from, dateTo: period.to, scopeUserId };
  const list = usePagedList<InvoiceListItem>({
    question: [companyId, filters],
    enabled: loaded,
    pageSize: INVOICE_PAGE_SIZE,
    follows: ['invoices'],
    beside: stats,
    load: async (page) => {
      const rows = await readPages(page, INVOICE_PAGE_SIZE, (index) =>
        fetchInvoicePage(companyId, index, filters),
      );
      return rows.map((row) => transformInvoiceRow(row));
    },
  });
  useRefreshOnReturn(list, { onAppReturn: true });
  return { list, stats };
}
