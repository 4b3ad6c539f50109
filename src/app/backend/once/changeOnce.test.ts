/** @jest-environment ./backend/testing/environment.ts */
import { type Cut, hurryRetries, interfere } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { derivedId, newId } from '../ids';
import { changeOnce } from './changeOnce';
import { findChange, withdrawChange } from './landedChanges';
import { ChangeInDoubt } from './notedChanges';

/**
 * Both tables hold a row with this id, put back to a stock of 10 before each test.
 */
const shelf = newId();
/**
 * After the first cut nothing has landed; after the second the change has, but its sender can't
 * know.
 */
const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];

const stock = async (table: string) => (await sql(`select stock from ${table}`))[0]?.stock;
const take = (table: string, id: string, quantity: number) =>
  changeOnce<{ stock: number }>(id, {
    table,
    match: { id: shelf },
    guard: ['stock'],
    // Runs on the row as just read, so each new try checks the quantity against the present stock.
    change: ({ stock }) => {
      if (stock < quantity) throw new Error('Not enough');
      return { stock: stock - quantity };
    },
  });

beforeAll(async () => {
  hurryRetries();
  for (const table of ['shelves', 'old_shelves']) {
    await sql(
      `create table ${table} (id uuid primary key, stock numeric, updated_at timestamptz default now())`,
    );
  }
  // Only `shelves` remembers its changes. `old_shelves` has no `change_id`, which sends
  // `changeOnce` down the way of notes kept on the phone.
  await sql("select remember_changes('shelves')");
});
beforeEach(async () => {
  await sql('truncate shelves, old_shelves');
  for (const table of ['shelves', 'old_shelves']) await insert(table, [{ id: shelf, stock: 10 }]);
});

test.each(CUTS)('cut %s, with a colleague in between, both changes count once', async (when) => {
  const network = interfere(
    when,
    (request) => request === 'PATCH shelves',
    () => take('shelves', newId(), 1),
  );
  const { before, after } = await take('shelves', newId(), 3);
  network.restore();
  // 10 - 1 - 3 = 6. The difference of 3 shows that `before` and `after` surround this change
  // alone, without the colleague's 1.
  expect([await stock('shelves'), before.stock - after.stock]).toEqual([6, 3]);
});

test('the same change from many phones at once lands once', async () => {
  const id = newId();
  const changes = await Promise.all(Array.from({ length: 8 }, () => take('shelves', id, 2)));
  // All eight get the row around the one change that landed, also the seven that didn't make it.
  expect(changes.map(({ before, after }) => `${before.stock} ${after.stock}`)).toEqual(Array(8).fill('10 8'));
  expect(await stock('shelves')).toBe(8);
});

test.each(['shelves', 'old_shelves'])(
  '%s: asked again, a change is not refused for what it did itself',
  async (table) => {
    const id = newId();
    expect(await findChange(id)).toBeNull();
    await take(table, id, 9);
    await take(table, newId(), 1);
    // The stock goes from 10 to 1, then to 0. Asked again, taking 9 from 0 would be "Not enough",
    // yet the answer is the row as it was when the change landed.
    const landed = { before: { stock: 10 }, after: { stock: 1 } };
    expect(await take(table, id, 9)).toMatchObject(landed);
    expect(await withdrawChange(id)).toMatchObject(landed);
    await expect(take(table, newId(), 9)).rejects.toThrow('Not enough');
    expect(await stock(table)).toBe(0);
  },
);

test('a withdrawn change that arrives late does nothing', async () => {
  const id = newId();
  // Withdrawing first leaves an entry without `new_row` under this id, by which `landedOrNull`
  // knows the change was given up.
  expect(await withdrawChange(id)).toBeNull();
  await expect(take('shelves', id, 1)).rejects.toThrow('given up');
  expect(await stock('shelves')).toBe(10);
});

test('where the backend remembers nothing, a change in doubt is said to be, and never sent again', async () => {
  const id = newId();
  const network = interfere(
    'before its answer arrives',
    (request) => request === 'PATCH old_shelves',
    () => take('old_shelves', newId(), 1),
  );
  await expect(take('old_shelves', id, 3)).rejects.toThrow(ChangeInDoubt);
  network.restore();
  // The note has no `after`, and the colleague's write has replaced the `updated_at` that would
  // tell whether the change landed.
  await expect(take('old_shelves', id, 3)).rejects.toThrow(ChangeInDoubt);
  // 10 - 3 - 1 = 6: the change had landed after all, and sending it again would have left 3.
  expect(await stock('old_shelves')).toBe(6);
});

test('derived ids differ by id and by step, and stay what stored rows know them as', () => {
  const ids = [newId(), newId()].flatMap((id) =>
    Array.from({ length: 500 }, (_, line) => derivedId(id, `line ${line}`)),
  );
  // Two ids with 500 steps each, and no two results alike.
  expect(new Set(ids).size).toBe(1000);
  // The capital A is lowered before hashing. Should this value ever differ, a repeated step would
  // no longer match its stored id and could count twice.
  expect(derivedId('00000000-0000-4000-8000-00000000000A', 'journal')).toBe(
    '3993e2fc-e641-82ce-ba31-a521666576a5',
  );
});
