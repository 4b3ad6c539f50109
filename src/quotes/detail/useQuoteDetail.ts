import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { showAlert } from '@/ui/alerts';
import { fetchOrderForQuote, fetchQuoteById, type QuoteOrder } from '../service/quoteReads';

export interface ShownQuote {
  quote: QuoteRecord;
  /** The order made from it. */
  order: QuoteOrder | null;
}

async function readQuote(quoteId: string, companyId: string): Promise<ShownQuote | null> {
  const quote = await fetchQuoteById(quoteId, companyId);
  if (!quote) return null;
  return { quote, order: quote.status === 'converted' ? await fetchOrderForQuote(quoteId, companyId) : null };
}

/**
 * Reads the quote each time the screen comes to the front, and without a sign when a notice arrives, since that may tell of its
 * approval. `shown` is null when there is no such quote.
 */
export function useQuoteDetail(quoteId: string) {
  const { companyId } = useAuth();
  const leave = useLeaveScreen();
  const [loading, setLoading] = useState(true);
  const [shown, setShown] = useState<ShownQuote | null>(null);
  const latest = useRef(0);

  const load = useCallback(async () => {
    if (!companyId) return;
    latest.current += 1;
    const mine = latest.current;
    setLoading(true);
    try {
      const answer = await readQuote(quoteId, companyId);
      if (mine !== latest.current) return;
      setShown(answer);
      setLoading(false);
    } catch (error) {
      if (mine !== latest.current) return;
      console.error('Failed to load quote:', error);
      showAlert('Error', messageOf(error, 'Failed to load quote'));
      leave();
    }
  }, [quoteId, companyId, leave]);

  useFocusEffect(
    useCallback(() => {
      void load();
      return () => {
        latest.current += 1;
      };
    }, [load]),
  );

  useNoticeArrival(async () => {
    if (!companyId) return;
    const mine = latest.current;
    const answer = await readQuote(quoteId, companyId).catch(() => null);
    if (answer && mine === latest.current) setShown(answer);
  });
  return { loading, shown, reload: load };
}
