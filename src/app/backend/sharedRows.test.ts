/** @jest-environment ./backend/testing/environment.ts */
import { afterFirst, cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { supabase } from './client';
import { isNoRow } from './failures';
import { newId } from './ids';
import { readAll } from './readAll';
import { changeTime } from './writing/changeTime';
import { conditionalUpdate } from './writing/conditionalUpdate';

interface Shelf {
  id: string;
  stock: number | null;
}

const shelf = newId();
const stock = async () => (await sql<Shelf>('select stock from shelves where id = $1', [shelf]))[0]?.stock;

/**
 * Null counts as 0, and the new stock is worked out from the row that the update hands in.
 */
const take = (quantity: number, id = shelf) =>
  conditionalUpdate<Shelf>({
    table: 'shelves',
    match: { id },
    guard: ['stock'],
    change: ({ stock }) => ({ stock: (stock ?? 0) - quantity, updated_at: changeTime() }),
  });

beforeAll(() =>
  sql(
    "create table shelves (id uuid primary key, stock numeric, updated_at timestamptz, kind text not null default 'open')",
  ),
);
beforeEach(async () => {
  await sql('truncate shelves');
  await insert('shelves', [{ id: shelf, stock: null }]);
});

test('no change of many at once is lost, and each tells what it found and left', async () => {
  const changes = await Promise.all(Array.from({ length: 30 }, () => take(0.1)));
  expect(await stock()).toBeCloseTo(-3);
  // Two changes that had started from the same stock would make this set smaller than 30. The null
  // of the untouched row counts as one of the values.
  expect(new Set(changes.map(({ before }) => before.stock)).size).toBe(30);
  for (const { before, after } of changes) expect(after.stock).toBeCloseTo((before.stock ?? 0) - 0.1);
});

test('a row that is not there is no success', async () => {
  // The catch turns the failure into a value that `isNoRow` can judge.
  expect(isNoRow(await take(1, newId()).catch((error) => error))).toBe(true);
});

// The number is how many PATCH requests are expected: 2 when the first never reached the backend,
// 1 when it landed and only its answer was lost.
test.each([
  ['before it is sent', 2],
  ['before its answer arrives', 1],
] as const)(
  'a change cut %s counts once, and is sent again only when it did not land',
  async (when, sent) => {
    let isCut = false;
    const network = cutNetwork(when, (request) => {
      // Cuts the first PATCH only; `isCut` then stays true, so a second one gets through.
      const cuts = !isCut && request === 'PATCH shelves';
      isCut ||= cuts;
      return cuts;
    });
    expect(await take(5)).toMatchObject({ before: { stock: null }, after: { stock: -5 } });
    network.restore();
    expect(await stock()).toBe(-5);
    expect(network.requests.filter((request) => request === 'PATCH shelves')).toHaveLength(sent);
  },
);

test('a change that lands long after its request was given up counts once', async () => {
  const { fetch } = globalThis;
  let late: (() => Promise<unknown>) | undefined;
  globalThis.fetch = async (input, init) => {
    if (init?.method !== 'PATCH') return fetch(input, init);
    // The second PATCH first lets the held one land and then goes out itself, so it meets a stock
    // that is already -5. Counted twice, the result would be -10.
    if (late) {
      await late();
      return fetch(input, init);
    }
    late = () => fetch(input, init);
    throw new TypeError('Network request failed');
  };
  await take(5);
  globalThis.fetch = fetch;
  expect(await stock()).toBe(-5);
});

test('every row is read, however many share a place in the order', async () => {
  // The row with null stock from `beforeEach` is the 3000th.
  await sql(
    'insert into shelves (id, stock) select gen_random_uuid(), n / 1500 from generate_series(1, 2999) n',
  );
  const rows = await readAll<Shelf>(() => supabase.from('shelves').select('id, stock').order('stock'));
  expect(rows).toHaveLength(3000);
  await expect(readAll(() => supabase.from('shelves').select('id, nothing'))).rejects.toThrow('nothing');
});

test('rows that are removed between two batches take no others along, and the order holds over all batches', async () => {
  // Takes away the row without a stock, whose null would not fit the expected run from 1 to 7000.
  await sql('truncate shelves');
  await sql('insert into shelves (id, stock) select gen_random_uuid(), n from generate_series(1, 7000) n');
  afterFirst('GET shelves', () => sql('delete from shelves where stock <= 3'));
  const rows = await readAll<Shelf>(() => supabase.from('shelves').select('id, stock').order('stock'));
  // Stocks 1 to 3 are still expected, since the first batch had read them before they were
  // deleted. Rows read twice keep their first place in the `Map`.
  expect(rows.map(({ stock }) => stock)).toEqual(Array.from({ length: 7000 }, (_, place) => place + 1));
});
