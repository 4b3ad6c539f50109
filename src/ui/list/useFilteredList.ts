import { useMemo } from 'react';
import type { Question } from '../read/readAgain';
import type { Page } from './pagedReader';
import { type PagedListState, usePagedList, useRefreshOnReturn } from './usePagedList';

interface Filter<Row> {
  /** Everything that `keep` and `load` depend on, and the list's own question. */
  question: readonly unknown[];
  /** False while every row passes. */
  active: boolean;
  keep: (row: Row) => boolean;
  /** A page of the rows that may pass, in the list's order. It may bring too many, never too few. */
  load: (page: Page) => Promise<Row[]>;
  follows?: Question;
}

/**
 * Filters a list without starting it anew. The loaded rows that pass show at once, and the backend is asked for the others, so that
 * a rare one is found without reading all that lie before it. `seen` holds the rows of both reads, for the counts beside the filters.
 */
export function useFilteredList<Row extends { id: string }>(
  whole: PagedListState<Row>,
  { question, active, keep, load, follows }: Filter<Row>,
): { list: PagedListState<Row>; seen: readonly Row[] } {
  const asks = active && !whole.atEnd;
  const narrowed = usePagedList({
    question: [question, asks],
    load: async (page) => (asks ? load(page) : []),
    keep,
    follows,
  });
  useRefreshOnReturn(narrowed);

  const key = JSON.stringify(question);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `keep` changes with the question alone.
  const atHand = useMemo(() => whole.rows.filter(keep), [whole.rows, key]);
  const seen = useMemo(
    () => [...new Map([...whole.rows, ...narrowed.rows].map((row) => [row.id, row])).values()],
    [whole.rows, narrowed.rows],
  );
  if (!asks) return { list: { ...whole, rows: atHand }, seen };

  const list: PagedListState<Row> = {
    ...narrowed,
    refresh: async (options) => {
      await Promise.all([whole.refresh(options), narrowed.refresh(options)]);
    },
    retry: () => {
      if (whole.error) whole.retry();
      narrowed.retry();
    },
  };
  if (narrowed.status === 'ready' || !atHand.length) return { list, seen };
  return { list: { ...list, rows: atHand, status: 'ready', loadingMore: !narrowed.error }, seen };
}
