/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"additions": false}
 */
import { cutNetwork } from '@backend/testing/network';
import { insert as insertRows, sql } from '@backend/testing/rows';
import { newId } from '../ids';
import { commitOnce } from './commitRecord';
import { ChangedMeanwhile, PartlyRecorded, Refused } from './errors';
import { send } from './send';
import { absent, answerOf, call, insert, mayFail, textWith, update, updateAll, type Write } from './writes';

/**
 * Goes to `send` directly, so no press is noted, and every call has a new key: writing the same
 * list twice is two separate tries.
 */
const write = (writes: Write[]) => send(newId(), writes);
const shelf = newId();
const stock = async () =>
  (await sql<{ stock: number }>('select stock from shelves where id = $1', [shelf]))[0]?.stock;
/**
 * Relative to the stored stock, so takes add up over several writes; a negative quantity puts
 * stock back.
 */
const take = (quantity: number) => update('shelves', { id: shelf }, { add: { stock: -quantity } });
const refused = call('refuse', { p_name: 'milk' });

beforeAll(async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  await sql(`create table shelves (id uuid primary key default gen_random_uuid(), code text unique, stock numeric,
    tags text[], details jsonb, updated_at timestamptz)`);
  await sql('create table notes (id uuid primary key default gen_random_uuid(), shelf_id uuid, text text)');
  // It answers normally with `success` false instead of raising an error, so the refusal has to be
  // read from the answer's body.
  await sql(`create function refuse(p_name text) returns jsonb language sql as
    $$ select jsonb_build_object('success', false, 'error', 'No ' || p_name) $$`);
  await sql('grant all on shelves, notes to anon');
});
// Every test starts from this one shelf with a stock of 10, which the expected numbers below count
// from.
beforeEach(async () => {
  await sql('truncate shelves, notes');
  await insertRows('shelves', [
    { id: shelf, code: 'A-1', stock: 10, tags: ['a', 'b,c'], details: { legs: [4] } },
  ]);
});

test('the same writes go out one after another', async () => {
  // Kept in a variable because the note refers to this very write through `answerOf`, for an id
  // that exists only once the insert is answered.
  const made = insert('shelves', { stock: 3 });
  const answers = await write([
    made,
    insert('notes', { shelf_id: answerOf(made, 'id'), text: textWith`has ${answerOf(made, 'stock')}` }),
    take(4),
    mayFail([insert('notes', { text: 'within a group' })]),
    mayFail([refused]),
    mayFail([absent('shelves', { id: shelf })]),
    update('shelves', { id: shelf }, { was: { stock: 6 } }),
    absent('shelves', { code: 'A-9' }),
  ]);
  // Eight answers stand in the order of the writes, and what was written within a group comes
  // after them. A group tells its outcome in `refused`, null when it was done, and its failure
  // doesn't stop the writes behind it. The check for a stock of 6 passes because 4 of the 10 were
  // taken before.
  expect(answers).toMatchObject([
    { stock: 3 },
    { text: 'has 3' },
    { after: { stock: 6 } },
    { refused: null },
    { refused: { message: 'No milk' } },
    { refused: { message: expect.stringContaining('Others') } },
    {},
    null,
    { text: 'within a group' },
  ]);
});

// In floating point 0.1 + 0.2 is 0.30000000000000004, and a numeric column would keep all those
// digits. After adding 100, JavaScript could no longer read the value back exactly, so a
// comparison with the row would fail.
test('a sum of cents can be added to again once the backend has added to it', async () => {
  await sql('update shelves set stock = 0.1');
  await write([take(-0.2)]);
  await sql('update shelves set stock = stock + 100');
  await write([take(-1)]);
  expect(await stock()).toBe(101.3);
});

// The tag with a comma in it tells a list of two from one of three.
test('objects and lists are compared with the row too', async () => {
  const rename = (was: object) => write([update('shelves', { id: shelf }, { set: { code: 'A-2' }, was })]);
  await expect(rename({ tags: ['a'] })).rejects.toThrow(ChangedMeanwhile);
  await expect(rename({ details: { legs: [3] } })).rejects.toThrow(ChangedMeanwhile);
  expect(await rename({ tags: ['a', 'b,c'], details: { legs: [4] } })).toMatchObject([
    { after: { code: 'A-2' } },
  ]);
});

// In the last case the look finds nothing, as the shelf A-1 has a stock of 10 and not 1, but the
// insert breaks the unique code. `endOfRefusal` finds both values of the `absent` in the
// database's details and makes it `ChangedMeanwhile`.
test.each<[string, Write[], object]>([
  ['a row that there is not', [update('shelves', { id: newId() }, { set: { stock: 1 } })], Refused],
  ['fewer rows than there were', [updateAll('shelves', { code: 'A-1' }, { stock: 1 }, 2)], ChangedMeanwhile],
  [
    // As the web application does between the look and the insert.
    'a number that was taken meanwhile',
    [
      update('shelves', { id: shelf }, { set: { updated_at: new Date() } }),
      absent('shelves', { code: 'A-1', stock: 1 }),
      insert('shelves', { code: 'A-1', stock: 1 }),
    ],
    ChangedMeanwhile,
  ],
])('%s is told as such, and nothing is written', async (_, writes, end) => {
  await expect(write(writes)).rejects.toThrow(end as never);
  await expect(write(writes)).rejects.not.toThrow(PartlyRecorded);
  expect(await stock()).toBe(10);
});

// The first list leaves 10, the second takes one before its refusal, and the third takes one
// although its answer is lost: 8 remain.
test('what was refused at once has written nothing; after that, or without an answer, its user has to look', async () => {
  await expect(write([refused, take(1)])).rejects.toMatchObject({ message: 'No milk', write: refused });
  await expect(write([take(1), refused])).rejects.toThrow('No milk\n\nA part of this may be recorded');
  const network = cutNetwork('before its answer arrives', (request) => request === 'PATCH shelves');
  await expect(write([take(1)])).rejects.toThrow('The connection was lost.\n\nA part');
  network.restore();
  expect(await stock()).toBe(8);
});

test('a procedure runs once, although Android sends again what has got no answer', async () => {
  await sql(`create function pay() returns jsonb language sql as
    $$ update shelves set stock = stock - 1; select '{"success": true}'::jsonb $$`);
  const { fetch } = globalThis;
  globalThis.fetch = async (input, init) => {
    // The first request always reaches the backend. One with a `Prefer` header then fails without
    // an answer; one without it is sent twice, which would leave a stock of 8.
    await fetch(input, init);
    if (new Headers(init?.headers).has('Prefer')) throw new TypeError('Network request failed');
    return fetch(input, init);
  };
  // The error is kept as a value, so that the real `fetch` is back before an expectation can fail.
  const end = await write([call('pay', {})]).catch((error) => error);
  globalThis.fetch = fetch;
  expect(await stock()).toBe(9);
  expect(end).toBeInstanceOf(PartlyRecorded);
});

// When only an `updateAll` was done, `commit` forgets the press and the second try runs into the
// same refusal. After `take`, it leaves a note marked as partial, and later presses throw on that
// before sending anything, so the stock stays at 9.
test('what was begun is not begun again, unless it only took a flag from others', async () => {
  const flagged = newId();
  for (const _ of [1, 2])
    await expect(
      commitOnce(flagged, {}, [updateAll('shelves', { code: 'A-1' }, { tags: [] }), refused]),
    ).rejects.toThrow('No milk');
  const id = newId();
  const press = () => commitOnce(id, {}, [take(1), refused]);
  await expect(press()).rejects.toThrow('No milk');
  for (const _ of [1, 2]) await expect(press()).rejects.toThrow('An earlier try was broken off.\n\nA part');
  expect(await stock()).toBe(9);
});
