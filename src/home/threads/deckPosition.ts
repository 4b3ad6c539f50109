import { numberOrZero } from '@/app/backend/looseValues';

export const THREAD_STORY_PAGE_SIZE = 12;

/** From a story's place in the whole deck: its page, and its place on that page. */
export function seekChapter(offset: unknown, pageSize: number) {
  const size = pageSize >= 1 ? Math.floor(pageSize) : 1;
  const at = Math.max(0, Math.floor(numberOrZero(offset)));
  return { page: Math.floor(at / size), idx: at % size };
}

interface Place {
  hasOverview: boolean;
  onOverview: boolean;
  absoluteIdx: unknown;
  total: unknown;
}

/** The numbers of the counter "3 / 12". An overview counts as the first slide. */
export function deckPosition({ hasOverview, onOverview, absoluteIdx, total }: Place) {
  const extra = hasOverview ? 1 : 0;
  const count = Math.max(0, numberOrZero(total)) + extra;
  if (hasOverview && onOverview) return { position: 1, count };
  return { position: Math.min(Math.max(0, numberOrZero(absoluteIdx)) + 1 + extra, count), count };
}
