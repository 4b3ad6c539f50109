/*
 * Brings the loosely typed answers of the assistant service into the shapes that the thread
 * screens read. Entries that lack what a screen needs are dropped, and optional members get a
 * null, an empty string or an empty list. `useThreadDeck` runs the overview, chapters and stories
 * through here on each render, so malformed data gives a shorter deck and not a crash.
 */
import type { Fields } from '@/app/backend/looseValues';
import { isObject, listOf, numberOf, numberOrZero, objectsOf, textOf } from '@/app/backend/looseValues';
import type { DomainOverview, JourneyStory, StoryChapter, ThreadActivity } from './threadRecords';

export function normalizeOverview(raw: unknown): DomainOverview | null {
  if (!isObject(raw)) return null;
  return {
    domain: textOf(raw.domain) ?? '',
    window_from: textOf(raw.window_from),
    window_to: textOf(raw.window_to),
    figures: objectsOf(raw.figures).flatMap((figure) => {
      // An empty label is kept and only an absent one drops the figure. An amount of "12.50"
      // becomes 12.5, while " " is no number and drops it.
      const [label, amount] = [textOf(figure.label), numberOf(figure.amount)];
      const journeys = listOf(figure.journeys).filter((journey) => typeof journey === 'string');
      return label === null || amount === null
        ? []
        : { label, currency: textOf(figure.currency) ?? '', amount, journeys };
    }),
    counts: objectsOf(raw.counts).flatMap((count) => {
      // Zero is a valid count and stays; only a value that is no number is dropped.
      const [label, value] = [textOf(count.label), numberOf(count.value)];
      return label === null || value === null ? [] : { label, value };
    }),
    chapters: numberOrZero(raw.chapters),
    overdue: numberOrZero(raw.overdue),
    due_soon: numberOrZero(raw.due_soon),
  };
}

export const normalizeChapters = (raw: unknown): StoryChapter[] =>
  objectsOf(raw).flatMap((chapter) => {
    const type = textOf(chapter.subject_type);
    // A missing offset becomes -1 so that the next check drops the chapter. As 0 it would point to
    // the first story of the deck.
    const [n, offset] = [numberOrZero(chapter.n), numberOf(chapter.offset) ?? -1];
    if (!type || n <= 0 || offset < 0) return [];
    return {
      subject_type: type,
      label: textOf(chapter.label) || type,
      docs_label: textOf(chapter.docs_label),
      n,
      offset,
    };
  });

/** Makes sure that each story's lists are lists. The other members stay as the service sent them. */
export const normalizeStories = (raw: unknown): JourneyStory[] =>
  listOf<Fields>(raw)
    .filter((story) => typeof story === 'object' && story !== null)
    .map(
      (story) =>
        ({
          ...story,
          facts: objectsOf(story.facts),
          stages: objectsOf(story.stages),
          items: objectsOf(story.items),
          timeline: objectsOf(story.timeline),
          sections: listOf(story.sections).map((section) =>
            isObject(section) ? { ...section, rows: objectsOf(section.rows) } : { rows: [] },
          ),
          ...(isObject(story.social) && {
            social: { ...story.social, follower_names: listOf(story.social.follower_names) },
          }),
        }) as unknown as JourneyStory,
    );

/**
 * Keeps only activities with a time; their other members stay unchecked.
 */
export const normalizeActivity = (raw: unknown) =>
  objectsOf<ThreadActivity>(raw).filter(({ at }) => textOf(at));
