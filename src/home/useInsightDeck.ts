import { useMemo } from 'react';
import { fetchMyInsightDeck } from '@/app/assistant/assistant';
import type { InsightDeck, InsightDeckItem } from '@/app/assistant/assistantRecords';
import { objectsOf } from '@/app/backend/looseValues';
import { queryClient } from '@/app/backend/queryCache';
import { useAppSelector } from '@/app/store';
import { useRead } from '@/ui/read/useRead';

export const INSIGHT_DECK = ['me', 'insight-deck'];

export const readInsightDeck = () => fetchMyInsightDeck(20);

/** The one deck behind rings, feed, index and player. After a failed read it has no items, whatever came before. */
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

/** Changes an account's deck where one is held, without counting as a read. */
export function changeInsightDeck(account: string, change: (deck: InsightDeck) => InsightDeck) {
  const key = [...INSIGHT_DECK, { account }];
  const held = queryClient.getQueryState<InsightDeck>(key);
  if (held?.data) queryClient.setQueryData(key, change(held.data), { updatedAt: held.dataUpdatedAt });
}
