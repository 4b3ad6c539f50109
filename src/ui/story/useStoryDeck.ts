import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useStillness } from '@/platform/useStillness';
import { useStoryTouches } from './useStoryTouches';

const CARD_TIME = 6000;

interface DeckOptions {
  /** How many cards there are; 0 while they load. */
  count: number;
  /** Where the deck opens. It counts once, when the first cards are there. */
  startIndex?: number;
  /** Holds the timer, as for a sheet over the card. */
  paused?: boolean;
  /** Follows the last card in place of the closing card. */
  onEnd?: () => void;
}

export type StoryDeck = ReturnType<typeof useStoryDeck>;

/**
 * Where a full-screen story stands, and what moves it: the timer, taps and swipes. Draw it with `StoryPlayer`.
 *
 *     const deck = useStoryDeck({ count: cards.length, startIndex, paused: sheetOpen });
 *     <StoryPlayer deck={deck} caption="BUSINESS SUMMARY" colors={GROUND}>
 *       {deck.finished ? <Closing /> : <StoryCard key={deck.index} deck={deck}>…</StoryCard>}
 *     </StoryPlayer>
 */
export function useStoryDeck({ count, startIndex = 0, paused = false, onEnd }: DeckOptions) {
  const [position, setPosition] = useState<number | null>(null);
  const [finished, setFinished] = useState(false);
  const index = Math.max(0, Math.min(position ?? startIndex, count - 1));
  if (count > 0 && position !== index) setPosition(index);

  const close = useLeaveScreen();
  const goNext = () => {
    if (finished) return;
    if (index < count - 1) setPosition(index + 1);
    else if (onEnd) onEnd();
    else setFinished(true);
  };
  const goPrev = () => (finished ? setFinished(false) : setPosition(Math.max(0, index - 1)));
  const show = (wanted: number) => {
    setFinished(false);
    setPosition(wanted);
  };

  const moves = useRef({ next: goNext, previous: goPrev, close });
  moves.current = { next: goNext, previous: goPrev, close };
  const { held, lifts, swipeHandlers, card } = useStoryTouches((move) => moves.current[move]());

  const focused = useIsFocused();
  const still = useStillness();
  const running = focused && count > 0 && !(held || paused || still || finished);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another card, or a touch, gets the full time again.
  useEffect(() => {
    if (!running) return;
    const timer = setTimeout(() => moves.current.next(), CARD_TIME);
    return () => clearTimeout(timer);
  }, [running, index, lifts]);

  return { count, index, finished, focused, goNext, goPrev, show, close, swipeHandlers, card };
}
