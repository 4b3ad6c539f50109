/*
 * Runs the deck of stories behind a thread: it picks the request that fits the route, reads one
 * page at a time and tracks the story in view. The state is a page, a wanted index on it and
 * whether the overview has been left; all else is derived from these and the last answers on each
 * render. Moving changes that state, and the new page number in the question brings the next read.
 */
import { useState } from 'react';
import { fetchDomainStory, fetchThreadSectionStory, fetchThreadStory } from '@/app/assistant/assistant';
import { CopilotHttpError } from '@/app/assistant/assistantRequest';
import { numberOf } from '@/app/backend/looseValues';
import { useLastAnswer } from '@/ui/read/useLastAnswer';
import { useRead } from '@/ui/read/useRead';
import type { ThreadStoryParams } from '../routes';
import { deckPosition, THREAD_STORY_PAGE_SIZE as SIZE, seekChapter } from './deckPosition';
import { normalizeChapters, normalizeOverview, normalizeStories } from './normalisers';
import type { StoryChapter, ThreadStoryPage } from './threadRecords';

/**
 * Without an anchor type it reads one subject's story, with an anchor id one section of a thread,
 * and otherwise a whole domain. `complete` is false while the route lacks an id or type that the
 * request needs, which keeps the read disabled.
 */
function sourceOf({ anchorType, anchorId, subjectType = '', subjectId = '' }: ThreadStoryParams) {
  if (!anchorType)
    return {
      key: subjectId,
      complete: !!subjectType && !!subjectId,
      read: (offset: number) => fetchThreadStory(subjectType, subjectId, offset, SIZE),
    };
  if (anchorId)
    return {
      key: `${anchorType}:${anchorId}`,
      complete: !!subjectType,
      read: (offset: number) => fetchThreadSectionStory(anchorType, anchorId, subjectType, offset, SIZE),
    };
  return {
    key: `domain:${anchorType}`,
    complete: true,
    isDomain: true,
    read: (offset: number) => fetchDomainStory(anchorType, offset, SIZE),
  };
}

/** Answers "not allowed" for a 401 or 403, so that `useRead` doesn't try again. */
function asRefusal(error: unknown): ThreadStoryPage {
  const isRefused = error instanceof CopilotHttpError && (error.status === 401 || error.status === 403);
  // Other errors are thrown on, so `useRead` still sees them as failures.
  if (!isRefused) throw error;
  return { ok: false, error: 'not_authorized' };
}

/** The stories of a deck, loaded a page at a time, and which of them is shown. */
export function useThreadDeck(params: ThreadStoryParams) {
  const source = sourceOf(params);
  const [{ page, idx: wanted }, goTo] = useState({ page: 0, idx: 0 });
  const [pastOverview, setPastOverview] = useState(false);
  // Names the deck without its page, so that the frame carries over from page to page but not to
  // another deck.
  const deck = ['thread-story', params.subjectType ?? '', source.key];
  const read = useRead<ThreadStoryPage>({
    question: [...deck, page],
    read: () => source.read(page * SIZE).catch(asRefusal),
    enabled: source.complete,
    retries: 2,
  });

  // A refusal arrives as an answer with `ok: false`, not as an error, so both are checked.
  const failed = read.status === 'failed' || read.data?.ok === false;
  const waiting = source.complete && read.status === 'loading';
  // Title, count and chapters belong to the whole deck and stay while the next page loads. The stories belong to one page.
  const last = useLastAnswer(read.data, deck);
  const frame = failed ? undefined : last;
  const stories = failed ? [] : normalizeStories(read.data?.stories);
  const overview = source.isDomain ? normalizeOverview(frame?.overview) : null;
  const chapters = source.isDomain ? normalizeChapters(frame?.chapters) : [];
  const total = numberOf(frame?.total) ?? stories.length;
  // A page may hold fewer stories than expected: a wanted index of 11 on a page of 5 shows index
  // 4. With no stories yet, the wish is kept.
  const idx = stories.length ? Math.min(wanted, stories.length - 1) : wanted;
  const absoluteIdx = page * SIZE + idx;
  const onOverview = !!overview && !pastOverview;

  const step = (by: 1 | -1) => {
    // From the overview only a step forward does anything, and only if there are stories.
    if (onOverview) return setPastOverview(by > 0 && total > 0);
    // Going back from the first story returns to the overview; a deck without one stays where it
    // is.
    if (by < 0 && absoluteIdx === 0) return setPastOverview(false);
    // A page still loading counts as full, so steps within it work before its stories arrive.
    const leavesPage = by > 0 && idx + 1 >= (waiting ? SIZE : stories.length);
    // Going back over a page edge lands on the right place: from 12, index 11 is page 0, place 11.
    // Going forward, a new page opens only if the total reaches beyond this one.
    if (!leavesPage) goTo(seekChapter(absoluteIdx + by, SIZE));
    else if ((page + 1) * SIZE < total) goTo({ page: page + 1, idx: 0 });
  };
  const seek = ({ offset }: StoryChapter) => {
    goTo(seekChapter(offset, SIZE));
    setPastOverview(true);
  };

  return {
    ...deckPosition({ hasOverview: !!overview, onOverview, absoluteIdx, total }),
    ...{ waiting, failed, stories, overview, chapters, total, page, idx, onOverview, step, seek },
    refused: read.data?.error === 'not_authorized',
    reading: read.reading,
    title: frame?.title ?? params.title,
    subtitle: frame?.subtitle,
    story: stories[idx],
    chapter: onOverview ? undefined : chapters.filter(({ offset }) => offset <= absoluteIdx).at(-1),
    // Page and index stay, so a step forward returns to the same story.
    showOverview: () => setPastOverview(false),
  };
}

export type ThreadDeck = ReturnType<typeof useThreadDeck>;
