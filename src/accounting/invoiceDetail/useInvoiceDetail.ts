import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { transformInvoiceRow } from '../invoices/invoiceRows';
import { buildItemInsight, summarizeBillMargin } from './billMargin';
import { fetchInvoiceDetail, type InvoiceDetailResult } from './invoiceDetail';

/** Reads the invoice each time its screen comes to the front. What is shown stays until newer answers arrive. */
export function useInvoiceDetail(invoiceId: string) {
  const { companyId = '' } = useAuth();
  return useRead({
    question: ['invoices', 'detail', companyId, invoiceId],
    read: async () => picture(await fetchInvoiceDetail(companyId, invoiceId)),
    enabled: !!companyId && !!invoiceId,
    logAs: 'Error loading invoice detail:',
  });
}

/** Everything that the screen shows of an invoice. */
function picture(result: InvoiceDetailResult) {
  const items = result.items.map((line) =>
    buildItemInsight(line, result.stockByProduct, result.poCostByPoItem),
  );
  return { ...result, row: transformInvoiceRow(result.invoice), items, margin: summarizeBillMargin(items) };
}

export type ShownInvoice = ReturnType<typeof picture>;
