import { useCallback, useRef, useState } from 'react';
import { fetchQuoteStatusCounts, type QuoteStatusCounts } from '../service/quoteLists';

/** The figures of the summary. They stay when a later read fails. */
export function useQuoteCounts(companyId?: string, userId?: string) {
  const [counts, setCounts] = useState<QuoteStatusCounts | null>(null);
  const [failed, setFailed] = useState(false);
  const latest = useRef(0);

  const reload = useCallback(async () => {
    if (!companyId) return;
    latest.current += 1;
    const mine = latest.current;
    try {
      const answer = await fetchQuoteStatusCounts(companyId, userId);
      if (mine !== latest.current) return;
      setCounts(answer);
      setFailed(false);
    } catch (error) {
      if (mine !== latest.current) return;
      console.warn('Failed to load quote counts:', error);
      setFailed(true);
    }
  }, [companyId, userId]);
  return { counts, failed, reload };
}
