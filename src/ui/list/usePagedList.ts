import { onlineManager, useQuery } from '@tanstack/react-query';
import { useEffect, useId, useMemo, useSyncExternalStore } from 'react';
import { queryClient } from '@/app/backend/queryCache';
import type { Question } from '../read/readAgain';
import type { Read } from '../read/useRead';
import { useReturn } from '../read/useReturn';
import { createPagedReader, type PagedQuestion, type PagedState } from './pagedReader';

interface Options<Row> extends Omit<PagedQuestion<Row>, 'pageSize'> {
  /** Everything that the answer depends on: filters, search text, the user … Another question begins a new list. */
  question: readonly unknown[];
  pageSize?: number;
  /** While false nothing is read, and the status is 'loading'. */
  enabled?: boolean;
  /** The list is read anew, without a spinner, when `readAgain` is called with these words or the first of them. */
  follows?: Question;
  /** The figures over the list: a pull or a retry reads them too. */
  beside?: Pick<Read<unknown>, 'refresh'>;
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
  enabled = true,
  keep,
  follows,
  beside,
}: Options<Row>): PagedListState<Row> {
  const key = JSON.stringify(question);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `load` and `keep` change with the question alone.
  const reader = useMemo(
    () => createPagedReader({ load: enabled ? load : () => new Promise<Row[]>(() => {}), pageSize, keep }),
    [key, pageSize, enabled],
  );
  useEffect(() => {
    reader.start();
    return reader.stop;
  }, [reader]);
  // As the query cache does it for all other reads: what has failed is read again once the network is back.
  useEffect(
    () =>
      onlineManager.subscribe((isOnline) => {
        if (isOnline && reader.state().error) reader.retry();
      }),
    [reader],
  );
  const state = useSyncExternalStore(reader.subscribe, reader.state, reader.state);
  useFollowing(enabled ? follows : undefined, () => reader.refresh({ quiet: true }));

  const refreshBeside = beside?.refresh;
  const actions = useMemo(
    () => ({
      loadMore: reader.loadMore,
      refresh: ({ quiet = false } = {}) => {
        if (!quiet) void refreshBeside?.({ quiet: true });
        return reader.refresh({ quiet });
      },
      retry: () => {
        void refreshBeside?.({ quiet: true });
        reader.retry();
      },
    }),
    [reader, refreshBeside],
  );
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}

/**
 * Connects the list to `readAgain`. The list's rows aren't in the query cache, so an empty entry is put there under the words of `follows`;
 * when it is read again, it refreshes the list.
 */
function useFollowing(follows: Question | undefined, refresh: () => Promise<void>) {
  useQuery(
    {
      queryKey: [...(follows ?? []), useId()],
      queryFn: () => refresh().then(() => null),
      enabled: !!follows,
      initialData: null,
      staleTime: Infinity,
      gcTime: 0,
    },
    queryClient,
  );
}

/**
 * Reads a list anew, without a spinner, whenever its screen comes back from another one, or the app on another day; with `onAppReturn`
 * whenever the app comes back.
 */
export const useRefreshOnReturn = (
  { refresh }: Pick<PagedListState<unknown>, 'refresh'>,
  { onAppReturn = false } = {},
) => useReturn(() => void refresh({ quiet: true }), onAppReturn);
