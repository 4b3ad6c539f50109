/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { supabase } from './backend';
import { conditionalUpdate } from './conditionalUpdate';
import { isNoRow } from './failures';
import { newId } from './ids';
import { insertOnce } from './insertOnce';
import { readAll } from './readAll';

interface Shelf {
  id: string;
  stock: number | null;
}

/**
 * One id for the whole run: every test works on this shelf, which is put back before each of them.
 */
const shelf = newId();
const stock = async () => (await sql<Shelf>('select stock from shelves where id = $1', [shelf]))[0]?.stock;

/**
 * Lowers the stock of one shelf. A null stock counts as 0, so the first take(5) after the reset
 * leaves -5.
 */
const take = (quantity: number, id = shelf) =>
  conditionalUpdate<Shelf>({
    table: 'shelves',
    match: { id },
    guard: ['stock'],
    change: ({ stock }) => ({ stock: (stock ?? 0) - quantity, updated_at: new Date().toISOString() }),
  });

beforeAll(() => sql('create table shelves (id uuid primary key, stock numeric, updated_at timestamptz)'));
beforeEach(async () => {
  await sql('truncate shelves');
  await insert('shelves', [{ id: shelf, stock: null }]);
});

test('no change of many at once is lost, and each tells what it found and left', async () => {
  const changes = await Promise.all(Array.from({ length: 30 }, () => take(0.1)));
  expect(await stock()).toBeCloseTo(-3);
  // Thirty different stocks found mean that no two changes started from the same one, where one
  // would have overwritten the other.
  expect(new Set(changes.map(({ before }) => before.stock)).size).toBe(30);
  for (const { before, after } of changes) expect(after.stock).toBeCloseTo((before.stock ?? 0) - 0.1);
});

test('a row that is not there is no success', async () => {
  // The catch turns the rejection into a value to look at.
  expect(isNoRow(await take(1, newId()).catch((error) => error))).toBe(true);
});

// null is the stock as inserted, since the request never got there; -5 is 0 - 5, written although
// its answer was lost.
test.each([
  ['before it is sent', null],
  ['before its answer arrives', -5],
] as const)('a change cut %s is not sent again, and counts when it landed', async (when, left) => {
  const network = cutNetwork(when, (request) => request === 'PATCH shelves');
  // A failed change gives null, which is also the untouched stock, so one expected value serves
  // both checks.
  const outcome = await take(5).then(
    ({ after }) => after.stock,
    () => null,
  );
  network.restore();
  expect(outcome).toBe(left);
  expect(await stock()).toBe(left);
  expect(network.requests.filter((request) => request === 'PATCH shelves')).toHaveLength(1);
});

test('a row inserted once is there when the answer gets lost, and sent again it stays one', async () => {
  const row = { id: newId(), stock: 3 };
  const network = cutNetwork('before its answer arrives', (request) => request === 'POST shelves');
  expect(await insertOnce<Shelf>('shelves', row)).toMatchObject(row);
  network.restore();
  // The same id goes out again on a working network and has to bring back the row instead of a
  // duplicate key error.
  expect(await insertOnce<Shelf>('shelves', row)).toMatchObject(row);
});

test('every row is read, however many share a place in the order', async () => {
  // Whole numbers divide without a fraction here: 1,499 rows get 0 and 1,500 get 1. With the shelf
  // inserted before the test that makes 3,000.
  await sql('insert into shelves select gen_random_uuid(), n / 1500 from generate_series(1, 2999) n');
  const rows = await readAll<Shelf>(() => supabase.from('shelves').select('id, stock').order('stock'));
  expect(rows).toHaveLength(3000);
  // A column that does not exist must make the read fail, not return fewer rows.
  await expect(readAll(() => supabase.from('shelves').select('id, nothing'))).rejects.toThrow('nothing');
});
