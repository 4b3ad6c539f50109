import { useMemo } from 'react';
import type { Question } from '../read/readAgain';
import type { Page } from './pagedReader';
import { type PagedListState, usePagedList, useRefreshOnReturn } from './usePagedList';

interface Filter<Row> {
  /** Everything that `keep` and `load` depend on, and the list's own question. */
  question: readonly unknown[];
  /** Whether any filter is set. */
  active: boolean;
  keep: (row: Row) => boolean;
  /**
   * Reads a page of rows from the backend, in the list's order, filtered as far as the backend can. `keep` removes the rest, so too many
   * rows are fine and missing ones are not.
   */
  load: (page: Page) => Promise<Row[]>;
  follows?: Question;
}

/**
 * Filters a paged list. Rows that are loaded already and match show at once. The backend is asked for the others, so that a rare match is
 * found without reading every page before it. `seen` has the rows of both reads, for the counts beside the filters.
 */
export function useFilteredList<Row extends { id: string }>(
  whole: PagedListState<Row>,
  { question, active, keep, load, follows }: Filter<Row>,
): { list: PagedListState<Row>; seen: readonly Row[] } {
  const asks = active && !whole.atEnd;
  const filtered = usePagedList({
    question: [question, asks],
    load: async (page) => (asks ? load(page) : []),
    keep,
    follows,
  });
  useRefreshOnReturn(filtered);

  const key = JSON.stringify(question);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `keep` changes with the question alone.
  const loadedMatches = useMemo(() => whole.rows.filter(keep), [whole.rows, key]);
  const seen = useMemo(
    () => [...new Map([...whole.rows, ...filtered.rows].map((row) => [row.id, row])).values()],
    [whole.rows, filtered.rows],
  );
  if (!asks) return { list: { ...whole, rows: loadedMatches }, seen };

  const list: PagedListState<Row> = {
    ...filtered,
    refresh: async (options) => {
      await Promise.all([whole.refresh(options), filtered.refresh(options)]);
    },
    retry: () => {
      if (whole.error) whole.retry();
      filtered.retry();
    },
  };
  if (filtered.status === 'ready' || !loadedMatches.length) return { list, seen };
  return { list: { ...list, rows: loadedMatches, status: 'ready', loadingMore: !filtered.error }, seen };
}
