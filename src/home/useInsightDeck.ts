import { useMemo } from 'react';
import { fetchMyInsightDeck } from '@/app/assistant/assistant';
import type { InsightDeck, InsightDeckItem } from '@/app/assistant/assistantRecords';
import { objectsOf } from '@/app/backend/looseValues';
import { queryClient } from '@/app/backend/queryCache';
import { useAppSelector } from '@/app/store';
import { useRead } from '@/ui/read/useRead';

export const INSIGHT_DECK = ['me', 'insight-deck'];

export const readInsightDeck = () => fetchMyInsightDeck(20);

/** The insights that the rings, the feed, the index and the player all show. Empty after a failed read. */
export function useInsightDeck() {
  const signedIn = useAppSelector((state) => !!state.auth.user?.id);
  const deck = useRead({
    question: INSIGHT_DECK,
    read: readInsightDeck,
    enabled: signedIn,
    staleTime: 120_000,
    onAppReturn: true,
    retries: 2,
  });
  const answer = deck.failed ? undefined : deck.data;
  const items = useMemo(() => objectsOf<InsightDeckItem>(answer?.items), [answer]);
  const { failed, reading, retry } = deck;
  return { items, count: answer?.count, loading: !answer && !failed, failed, reading, retry };
}

/** Changes the cached insights in place. They are still read again when they would have been. */
export function changeInsightDeck(account: string, change: (deck: InsightDeck) => InsightDeck) {
  const key = [...INSIGHT_DECK, { account }];
  const held = queryClient.getQueryState<InsightDeck>(key);
  if (held?.data) queryClient.setQueryData(key, change(held.data), { updatedAt: held.dataUpdatedAt });
}
