import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import { createPagedReader, type PagedQuestion, type PagedState } from './pagedReader';

interface Options<Row> extends Omit<PagedQuestion<Row>, 'pageSize'> {
  /** Everything that the answer depends on: filters, search text, the user … Another question begins a new list. */
  question: readonly unknown[];
  pageSize?: number;
}

export interface PagedListState<Row> extends PagedState<Row> {
  /** Reads the rows anew; `quiet` shows no spinner. */
  refresh: (options?: { quiet?: boolean }) => Promise<void>;
  loadMore: () => void;
  /** Repeats the read that failed. */
  retry: () => void;
}

export function usePagedList<Row extends { id: string }>({
  question,
  load,
  pageSize = 30,
  keep,
}: Options<Row>): PagedListState<Row> {
  const key = JSON.stringify(question);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `load` and `keep` change with the question alone.
  const reader = useMemo(() => createPagedReader({ load, pageSize, keep }), [key, pageSize]);
  useEffect(() => {
    reader.start();
    return reader.stop;
  }, [reader]);
  const state = useSyncExternalStore(reader.subscribe, reader.state, reader.state);
  return useMemo(
    () => ({ ...state, refresh: reader.refresh, loadMore: reader.loadMore, retry: reader.retry }),
    [state, reader],
  );
}

/** Reads a list anew, without a spinner, whenever its screen comes back from another one. */
export function useRefreshOnReturn({ refresh }: Pick<PagedListState<unknown>, 'refresh'>) {
  const latest = useRef(refresh);
  latest.current = refresh;
  const visited = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (visited.current) void latest.current({ quiet: true });
      visited.current = true;
    }, []),
  );
}
