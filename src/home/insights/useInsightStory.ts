/*
 * Joins the loaded insights to the story player: it builds the cards, moves the deck and carries
 * out a card's action. The deck index is the shared state, which selects the card, the images to
 * fetch ahead and the card to follow after a reload.
 */
import { StackActions } from '@react-navigation/native';
import { useEffect, useMemo, useState } from 'react';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { requestCopilotAsk } from '@/copilot/askBus';
import { type StoryDeck, useStoryDeck } from '@/ui/story/useStoryDeck';
import { prefetchFeedImage } from '../feedImages';
import { useInsightDeck } from '../useInsightDeck';
import type { CardAction } from './cardActions';
import { withForYou } from './forYou';

export function useInsightStory() {
  const { startIndex, includeForYou, continueTo } = useRouteParams('InsightStory') ?? {};
  const navigation = useAppNavigation();
  const insights = useInsightDeck();
  const { items } = insights;
  const cards = useMemo(() => (includeForYou ? withForYou(items) : items), [items, includeForYou]);
  // Holds the id of the claim being checked; while it is set, the deck is paused.
  const [verifying, verify] = useState<string | null>(null);
  const deck = useStoryDeck({
    count: cards.length,
    startIndex,
    paused: verifying !== null,
    onEnd:
      continueTo && (() => navigation.dispatch(StackActions.replace(continueTo.route, continueTo.params))),
  });
  useFollowedCard(deck, cards);

  useEffect(() => {
    // Fetches for the previous, current and next card. At index 0 the lower bound stops the slice
    // from counting back from the end.
    for (const { category, id, severity } of cards.slice(Math.max(0, deck.index - 1), deck.index + 2))
      prefetchFeedImage(category, id, severity);
  }, [cards, deck.index]);

  const handleAction = (action: CardAction) => {
    // A further tap after the screen has lost focus does nothing.
    if (!navigation.isFocused()) return;
    try {
      if (action.action_type === 'run_query') requestCopilotAsk(action.query ?? '');
      deck.close();
      if (action.target) navigation.navigate(action.target.route as 'Orders', action.target.params);
    } catch (error) {
      console.warn('⚠️ Insight action failed:', action.action_type, error);
    }
  };

  return { insights, deck, card: cards[deck.index], verifying, verify, handleAction };
}

/** Keeps the reader on the same card when a reload brings the cards in another order. */
function useFollowedCard(deck: StoryDeck, cards: { id: string }[]) {
  const [seen, setSeen] = useState({ cards, index: deck.index });
  // An empty list leaves the remembered card alone, so it can still be found when cards return.
  // The equality test also ends the renders that setSeen starts.
  if (!cards.length || (seen.cards === cards && seen.index === deck.index)) return;
  // Only a new list needs a search: if card c was at 2 and is now at 0, the deck moves to 0. A
  // finished deck stays finished.
  const shown = seen.cards === cards || deck.finished ? undefined : seen.cards[seen.index];
  const moved = shown ? cards.findIndex(({ id }) => id === shown.id) : -1;
  if (moved >= 0) deck.show(moved);
  setSeen({ cards, index: moved >= 0 ? moved : deck.index });
}
