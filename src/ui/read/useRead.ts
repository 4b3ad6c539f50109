import { hashKey, useQuery } from '@tanstack/react-query';
import { useId, useMemo, useState } from 'react';
import { queryClient } from '@/app/backend/queryCache';
import { useAppSelector } from '@/app/store';
import { type Question, restartReads } from './readAgain';
import { useReturn } from './useReturn';

export interface ReadOptions<Data> {
  /** Everything that the answer depends on, the domain's word first. The account is added here. */
  question: Question;
  /** Throws when it fails, and answers null (never undefined) for "there is none". */
  read: () => Promise<Data>;
  /** While false nothing is read, and without an answer the status is 'loading'. */
  enabled?: boolean;
  /** For so many milliseconds an answer is not read again when its screen opens or returns. None by default. */
  staleTime?: number;
  /** Also reads again whenever the app returns from the background, and not only on another day. */
  onAppReturn?: boolean;
  /** Further tries before a failure is told. None by default. */
  retries?: number;
  /** For forms: never starts from a cached answer, and neither a return nor `readAgain` changes it under the user's hands. */
  fresh?: boolean;
  /** Keeps the answer until the sign-out, however long its screen is closed: for work that goes on without a network. */
  keep?: boolean;
  /** The words before a failure in the log. */
  logAs?: string;
}

type Answer<Data> = { status: 'ready'; data: Data } | { status: 'loading' | 'failed'; data: undefined };

/** With an answer the status is 'ready', also while a reload runs and after one has failed. */
export type Read<Data> = Answer<Data> & {
  /** What the last read failed with, else null. Beside `data` it means: this may be out of date. */
  error: unknown;
  /** The last read that ended has failed. Unlike the status 'failed', this holds while the next try runs. */
  failed: boolean;
  /** A read is under way, whoever asked for it. */
  reading: boolean;
  /** A `refresh()` is under way: the spinner of a pull. */
  refreshing: boolean;
  /** Reads anew, dropping an answer that is on its way, and never fails; `quiet` shows no spinner. */
  refresh: (options?: { quiet?: boolean }) => Promise<void>;
  /** For a button: a quiet refresh. */
  retry: () => void;
  /** Changes the answer in place, after a write whose result is known. */
  change: (update: (data: Data) => Data) => void;
};

/**
 * The way a screen reads a record or figures. Draw it with `ReadView`; after a write call `refresh` or `readAgain`.
 *
 *     const order = useRead({ question: ['order', companyId, orderId], read: () => fetchOrder(companyId, orderId) });
 */
export function useRead<Data>({
  question,
  read,
  enabled = true,
  fresh = false,
  staleTime = fresh ? Infinity : 0,
  onAppReturn = false,
  retries = 0,
  keep = false,
  logAs,
}: ReadOptions<Data>): Read<Data> {
  const account = useAppSelector((state) => state.auth.user?.id);
  const own = useId();
  const queryKey = [...(fresh ? [own] : []), ...question, { account }];
  const hash = hashKey(queryKey);
  const query = useQuery(
    {
      queryKey,
      queryFn: async () => {
        try {
          return await read();
        } catch (error) {
          if (logAs) console.error(logAs, error);
          throw error;
        }
      },
      enabled,
      staleTime,
      retry: retries,
      ...(keep && { gcTime: Infinity }),
      ...(fresh && { gcTime: 0 }),
    },
    queryClient,
  );

  const [pulls, setPulls] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the hash stands for the key.
  const actions = useMemo(() => {
    const reload = () => restartReads({ queryKey, exact: true });
    return {
      refresh: async ({ quiet = false } = {}) => {
        if (quiet) return reload();
        setPulls((count) => count + 1);
        await reload();
        setPulls((count) => count - 1);
      },
      retry: () => void reload(),
      change: (update: (data: Data) => Data) => {
        queryClient.setQueryData<Data>(queryKey, (data) => (data === undefined ? data : update(data)));
        // An answer on its way may be older than the write, and would undo the change.
        if (queryClient.isFetching({ queryKey, exact: true })) void reload();
      },
    };
  }, [hash]);

  useReturn(() => {
    if (enabled && queryClient.getQueryCache().get(hash)?.isStaleByTime(staleTime)) actions.retry();
  }, onAppReturn);

  const { data, error, isError, isFetching, isFetchedAfterMount } = query;
  const answer: Answer<Data> =
    data === undefined
      ? { status: isError ? 'failed' : 'loading', data: undefined }
      : { status: 'ready', data };
  return {
    ...answer,
    ...actions,
    error,
    failed: isError || (data === undefined && isFetchedAfterMount),
    reading: isFetching,
    refreshing: pulls > 0,
  };
}
