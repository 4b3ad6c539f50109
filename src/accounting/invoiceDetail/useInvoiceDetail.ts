import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { transformInvoiceRow } from '../invoices/invoiceRows';
import { buildItemInsight, summarizeBillMargin } from './billMargin';
import { fetchInvoiceDetail, type InvoiceDetailResult } from './invoiceDetail';

/** The invoice with all that its screen shows, read again each time the screen comes to the front. */
export function useInvoiceDetail(invoiceId: string) {
  const { companyId = '' } = useAuth();
  return useRead({
    question: ['invoices', 'detail', companyId, invoiceId],
    read: async () => withFigures(await fetchInvoiceDetail(companyId, invoiceId)),
    enabled: !!companyId && !!invoiceId,
    logAs: 'Error loading invoice detail:',
  });
}

function withFigures(result: InvoiceDetailResult) {
  const items = result.items.map((line) =>
    buildItemInsight(line, result.stockByProduct, result.poCostByPoItem),
  );
  return { ...result, row: transformInvoiceRow(result.invoice), items, margin: summarizeBillMargin(items) };
}

export type ShownInvoice = ReturnType<typeof withFigures>;
