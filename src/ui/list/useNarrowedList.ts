import { useEffect, useMemo, useState } from 'react';
import { SCREENFUL } from './pagedReader';
import type { PagedListState, ReadingList } from './usePagedList';

interface Narrowing<Row> {
  /** Everything that `keep` depends on, and the list's own question. */
  question: readonly unknown[];
  keep: (row: Row) => boolean;
  /** After so many rows without filling the screen the list pauses and offers to go on. */
  pauseAfter?: number;
}

/**
 * What a filter on the phone leaves of a list whose loaded rows are still needed, to be counted. It reads on, in growing steps,
 * while the screen is short, and is empty only once there is nothing left to read.
 */
export function useNarrowedList<Row>(
  list: ReadingList<Row>,
  { question, keep, pauseAfter = Infinity }: Narrowing<Row>,
): PagedListState<Row> {
  const key = JSON.stringify(question);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `keep` changes with the question alone.
  const rows = useMemo(() => list.rows.filter(keep), [list.rows, key]);
  const loaded = list.rows.length;

  /** How many rows are wanted, and how many were loaded when that was asked. */
  const [asked, setAsked] = useState({ key, wanted: SCREENFUL, from: 0 });
  const { wanted, from } = asked.key === key ? asked : { wanted: SCREENFUL, from: 0 };
  const askForMore = () => setAsked({ key, wanted: rows.length + SCREENFUL, from: loaded });

  const { atEnd } = list;
  const short = list.status === 'ready' && !atEnd && rows.length < wanted;
  const left = from + pauseAfter - loaded;
  const paused = short && left <= 0;
  const reading = short && !paused && !list.error;

  useEffect(() => {
    if (reading) list.readOn(Math.min(loaded - from, left));
  }, [list, reading, loaded, from, left]);

  const unknown = !rows.length && short && (list.error ? 'failed' : reading && 'loading');
  return {
    ...list,
    rows,
    status: unknown || list.status,
    loadingMore: reading && rows.length > 0,
    loadMore: () => {
      if (list.status === 'ready' && !short && !atEnd) askForMore();
    },
    resume: paused ? askForMore : undefined,
  };
}
