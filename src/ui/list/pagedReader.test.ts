/*
 * Drives `createPagedReader` against an in-memory table and checks both its state and the pages it
 * asked for. Each test opens a reader with pages of 20, then changes the table's rows, failure or
 * hold around calls to the reader. State that a read sets as it begins is checked at once, the
 * outcome after the pending promises have run. Entries in `asked` are offset and limit, so '20+40'
 * means 40 rows from the 21st on.
 */
import { createPagedReader, type Page } from './pagedReader';

interface Row {
  id: string;
}

const rows = (from: number, to: number): Row[] =>
  Array.from({ length: to - from }, (_, index) => ({ id: String(from + index) }));
/**
 * `setImmediate` fires after the promise callbacks that are already queued and those they queue in
 * turn, so one wait covers a read of several pages.
 */
const settled = () => new Promise((resolve) => setImmediate(resolve));

/** A backend whose rows the test changes, and whose answers it can hold back or let fail. */
function backend(initial: Row[]) {
  const table = {
    rows: initial,
    asked: [] as string[],
    failure: null as Error | null,
    held: null as Promise<void> | null,
    load: async ({ offset, limit }: Page) => {
      table.asked.push(`${offset}+${limit}`);
      // Rows and failure are both taken before the wait, so what a test changes later can't alter
      // an answer already under way.
      const answer = table.rows.slice(offset, offset + limit);
      const { failure } = table;
      await table.held;
      if (failure) throw failure;
      return answer;
    },
  };
  return table;
}

/** Holds back every answer from now on; the result lets them go. */
function hold(table: ReturnType<typeof backend>) {
  let release = () => {};
  table.held = new Promise<void>((resolve) => {
    release = resolve;
  });
  return async () => {
    // Cleared before the release, so that a page asked for in consequence of the released answer
    // isn't held as well.
    table.held = null;
    release();
    await settled();
  };
}

async function open(table: ReturnType<typeof backend>, keep?: (row: Row) => boolean) {
  const reader = createPagedReader<Row>({ load: table.load, pageSize: 20, keep });
  reader.start();
  await settled();
  return reader;
}

test('reads page after page up to the end', async () => {
  const table = backend(rows(0, 45));
  const list = await open(table);
  expect(list.state()).toMatchObject({ status: 'ready', atEnd: false, rows: rows(0, 20) });
  // The second call of a pair finds a read under way and does nothing. The last two rounds find
  // the end, since '40+20' brought only 5 rows.
  for (let press = 0; press < 4; press += 1) {
    list.loadMore();
    list.loadMore();
    await settled();
  }
  expect(list.state()).toMatchObject({ atEnd: true, loadingMore: false, rows: rows(0, 45) });
  expect(table.asked).toEqual(['0+20', '20+20', '40+20']);
  // Asks for 46 rows, one more than the 45 reached; 45 come back, so the end still stands.
  await list.refresh();
  expect(list.state()).toMatchObject({ atEnd: true, rows: rows(0, 45) });
});

test('a row that moves to the next page is shown once', async () => {
  const table = backend(rows(0, 40));
  const list = await open(table);
  table.rows = [{ id: 'new' }, ...table.rows];
  list.loadMore();
  await settled();
  // Offset 20 now begins at row 19, which keeps its first place because rows are merged by `id`.
  // The page ends at row 38.
  expect(list.state().rows).toEqual(rows(0, 39));
});

test('reads on while the filter leaves the screen short', async () => {
  const table = backend(rows(0, 500));
  const list = await open(table, ({ id }) => Number(id) % 20 === 19);
  expect(list.state().rows.length).toBeGreaterThanOrEqual(10);
  // One row in twenty passes, so 1, 3, 7 and then 15 are found as the limit doubles; reading stops
  // at 10 or more.
  expect(table.asked).toEqual(['0+20', '20+40', '60+80', '140+160']);

  // With no match at all, no empty 'ready' state is published until a short page proves the end.
  const none = await open(table, () => false);
  expect(none.state()).toMatchObject({ status: 'ready', rows: [], atEnd: true });
});

test('a failed first read can be tried again, and is no empty list', async () => {
  const table = backend(rows(0, 3));
  table.failure = new Error('Network request failed');
  const list = await open(table);
  expect(list.state()).toMatchObject({ status: 'failed', error: table.failure });
  table.failure = null;
  list.retry();
  expect(list.state().status).toBe('loading');
  await settled();
  expect(list.state()).toMatchObject({ status: 'ready', error: null, rows: rows(0, 3) });
});

test('a failed later page keeps the rows and waits for a retry', async () => {
  const table = backend(rows(0, 30));
  const list = await open(table);
  table.failure = new Error('timed out');
  list.loadMore();
  await settled();
  expect(list.state()).toMatchObject({
    status: 'ready',
    error: table.failure,
    stale: false,
    rows: rows(0, 20),
  });
  table.failure = null;
  list.loadMore();
  // Still two, because an error blocks `loadMore`; otherwise scrolling would repeat the failing
  // request. Only `retry` goes on, from offset 20.
  expect(table.asked).toHaveLength(2);
  list.retry();
  await settled();
  expect(list.state()).toMatchObject({ error: null, atEnd: true, rows: rows(0, 30) });
});

test('a refresh replaces what is on the screen and drops the page under way', async () => {
  const table = backend(rows(0, 60));
  const list = await open(table);
  list.loadMore();
  await settled();
  const release = hold(table);
  list.loadMore();
  // The held page was cut from the old rows. The refresh starts a newer run, so that answer is
  // dropped when both are released.
  table.rows = rows(1, 60);
  void list.refresh();
  expect(list.state()).toMatchObject({ refreshing: true, loadingMore: false, rows: rows(0, 40) });
  await release();
  expect(list.state()).toMatchObject({ refreshing: false, rows: rows(1, 41) });
  expect(table.asked.at(-1)).toBe('0+40');
});

test('the end reached during a refresh is remembered', async () => {
  const table = backend(rows(0, 30));
  const list = await open(table);
  const release = hold(table);
  void list.refresh({ quiet: true });
  // Only noted while the refresh runs; the reader calls `loadMore` itself once the refresh is
  // done, which brings rows 20 to 29.
  list.loadMore();
  expect(list.state().refreshing).toBe(false);
  await release();
  await settled();
  expect(list.state().rows).toEqual(rows(0, 30));
});

test('a failed refresh says that the rows are old, and those after them come once the next one succeeds', async () => {
  const table = backend(rows(0, 30));
  const list = await open(table);
  table.failure = new Error('Network request failed');
  await list.refresh();
  expect(list.state()).toMatchObject({ status: 'ready', stale: true, refreshing: false, rows: rows(0, 20) });
  // Starts no read, as the error is still set, but the wish outlasts the retry and is met after
  // it.
  list.loadMore();
  table.failure = null;
  list.retry();
  await settled();
  expect(list.state()).toMatchObject({ stale: false, rows: rows(0, 30) });
});

test('what answers after the list was left changes nothing', async () => {
  const table = backend(rows(0, 5));
  const release = hold(table);
  // `open` returns although its first answer is still held, so `stop` comes before the answer.
  const list = await open(table);
  list.stop();
  await release();
  expect(list.state()).toMatchObject({ status: 'loading', rows: [] });
});
