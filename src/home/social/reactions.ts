import { type FeedReaction, toggleFeedSocial } from '@/app/assistant/assistant';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { CopilotHttpError } from '@/app/assistant/assistantRequest';
import { listOf, numberOrZero } from '@/app/backend/looseValues';
import { changeInsightDeck, readInsightDeck } from '../useInsightDeck';

export type FeedSocial = NonNullable<InsightDeckItem['social']>;

/** Turns a like or a save on or off. A like belongs to the record and changes in every post about it; a save belongs to one post. */
export async function toggleReaction(account: string, item: InsightDeckItem, kind: FeedReaction['kind']) {
  const { social, subject_type: subjectType, subject_id: subjectId } = item;
  if (!social) return;
  const isSave = kind === 'save';
  const concerns = (other: InsightDeckItem) =>
    isSave ? other.id === item.id : other.subject_type === subjectType && other.subject_id === subjectId;
  const show = (state: Partial<FeedSocial>) =>
    changeInsightDeck(account, (deck) => ({
      ...deck,
      items: listOf<InsightDeckItem>(deck.items).map((other) =>
        other?.social && concerns(other) ? { ...other, social: { ...other.social, ...state } } : other,
      ),
    }));

  const { i_saved, i_appreciated, appreciate_count } = social;
  const count = Math.max(0, numberOrZero(appreciate_count) + (i_appreciated ? -1 : 1));
  show(isSave ? { i_saved: !i_saved } : { i_appreciated: !i_appreciated, appreciate_count: count });
  try {
    await toggleFeedSocial({
      kind,
      subjectType,
      subjectId,
      ...(isSave && { occurrenceId: item.id, title: item.title }),
    });
  } catch (error) {
    show(isSave ? { i_saved } : { i_appreciated, appreciate_count });
    if (error instanceof CopilotHttpError && error.status < 500) return;
    // The change may have been stored without an answer, so the feed is read again. This read bypasses the cache, where a
    // failure would empty the feed.
    readInsightDeck().then(
      (deck) => changeInsightDeck(account, () => deck),
      () => {},
    );
  }
}
