import { useLeaveOnFailure } from '@/app/navigation/useLeaveOnFailure';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { readQuoteRequest } from '@/approvals/discounts/quoteRequest';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { useRead } from '@/ui/read/useRead';
import { waitsForApproval } from '../rules/discountVerdicts';
import { fetchOrderForQuote, fetchQuoteById, type QuoteOrder } from '../service/quoteReads';

export interface ShownQuote {
  quote: QuoteRecord;
  /** The order made from it. */
  order: QuoteOrder | null;
  /** Its discount waits for an approval that nobody has been asked for. */
  unasked: boolean;
}

async function readQuote(quoteId: string, companyId: string): Promise<ShownQuote | null> {
  const quote = await fetchQuoteById(quoteId, companyId);
  if (!quote) return null;
  return {
    quote,
    order: quote.status === 'converted' ? await fetchOrderForQuote(quoteId, companyId) : null,
    // Only an answer can say so: a request that could not be read may well lie with the approvers.
    unasked: waitsForApproval(quote) && (await readQuoteRequest(quote).catch(() => null))?.live === false,
  };
}

/**
 * Reads the quote each time the screen comes to the front, and without a sign when a notice arrives, since that may tell of its
 * approval. The answer is null when there is no such quote.
 */
export function useQuoteDetail(quoteId: string) {
  const { companyId = '' } = useAuth();
  const read = useRead({
    question: ['quote', companyId, quoteId],
    read: () => readQuote(quoteId, companyId),
    enabled: !!companyId,
    logAs: 'Failed to load quote:',
  });
  useLeaveOnFailure(read, 'Failed to load quote');
  useNoticeArrival(read.refresh);
  return {
    read,
    // The actions are off while the quote is read again, but not during the silent refresh after a notice, which would close an open sheet.
    loading: read.status !== 'ready' || (read.reading && !read.refreshing),
  };
}
