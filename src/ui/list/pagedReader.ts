import { listenerSet } from '@/app/backend/listeners';

/**
 * Reads one question's rows page by page. The backend answers in a fixed order that ends in `id`; rows that move between
 * two pages while it is read come twice and are shown once.
 */
export interface Page {
  offset: number;
  limit: number;
}

export interface PagedQuestion<Row> {
  load: (page: Page) => Promise<Row[]>;
  pageSize: number;
  /** Leaves out the rows for which it is false. Reading goes on until a screen is filled. */
  keep?: (row: Row) => boolean;
}

export interface PagedState<Row> {
  rows: readonly Row[];
  status: 'loading' | 'ready' | 'failed';
  /** What the last read failed with; the rows read before are kept. */
  error: unknown;
  /** The rows are older than a refresh that failed. */
  stale: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  atEnd: boolean;
}

const LONGEST_ANSWER = 1000;
const SCREENFUL = 10;

type Part = 'first' | 'refresh' | 'more';

export function createPagedReader<Row extends { id: string }>({ load, pageSize, keep }: PagedQuestion<Row>) {
  let state: PagedState<Row> = {
    rows: [],
    status: 'loading',
    error: null,
    stale: false,
    refreshing: false,
    loadingMore: false,
    atEnd: false,
  };
  /** The number of rows read from the backend so far, including those that `keep` has left out. */
  let reached = 0;
  /** Goes up with every read. The answer to an earlier read is ignored. */
  let run = 0;
  let reading: Part | null = null;
  let failed: Part = 'first';
  let endWanted = false;
  const listeners = listenerSet();

  const change = (next: Partial<PagedState<Row>>) => {
    state = { ...state, ...next };
    listeners.tell();
  };

  async function read(part: Part, quiet = false): Promise<void> {
    run += 1;
    const mine = run;
    reading = part;
    const before = part === 'more' ? state.rows : [];
    const found = new Map(before.map((row) => [row.id, row]));
    let offset = part === 'more' ? reached : 0;
    // A refresh covers what is on the screen, so that the list keeps its length. One row more tells whether its end is still the end.
    const shown = part === 'refresh' ? reached + Number(state.atEnd) : 0;
    let limit = Math.min(Math.max(shown, pageSize), LONGEST_ANSWER);
    change({
      status: state.status === 'ready' ? 'ready' : 'loading',
      error: null,
      refreshing: part === 'refresh' && !quiet && state.status === 'ready',
      loadingMore: part === 'more',
    });

    try {
      for (let done = false; !done; limit = Math.min(limit * 2, LONGEST_ANSWER)) {
        const page = await load({ offset, limit });
        if (run !== mine) return;
        offset += page.length;
        for (const row of page) if (keep?.(row) ?? true) found.set(row.id, row);
        const atEnd = page.length < limit;
        done = atEnd || found.size - before.length >= Math.min(pageSize, SCREENFUL);
        if (!done && (part === 'refresh' || !found.size)) continue;
        reached = offset;
        if (done) reading = null;
        change({
          rows: [...found.values()],
          status: 'ready',
          stale: false,
          refreshing: false,
          loadingMore: !done,
          atEnd,
        });
      }
    } catch (error) {
      if (run !== mine) return;
      reading = null;
      failed = part === 'first' && state.rows.length ? 'more' : part;
      change({
        error,
        status: state.rows.length ? 'ready' : 'failed',
        stale: part === 'refresh',
        refreshing: false,
        loadingMore: false,
      });
    }
    if (endWanted) loadMore();
  }

  function loadMore() {
    // The list asks for more rows only once for each length, so a request that comes during a refresh, or after one that failed, is
    // remembered and done after the next one.
    endWanted = reading === 'refresh' || state.stale;
    if (reading || state.error || state.atEnd) return;
    void read('more');
  }

  return {
    state: () => state,
    subscribe: listeners.subscribe,
    start: () => void read('first'),
    stop: () => {
      run += 1;
      reading = null;
    },
    /** Reads the rows anew; `quiet` shows no spinner. */
    refresh: ({ quiet = false } = {}) => read('refresh', quiet),
    loadMore,
    retry: () => void read(failed),
  };
}
