/** @jest-environment ./backend/testing/environment.ts */
import { readFileSync } from 'node:fs';
import {
  beforeFirst,
  type Cut,
  cutNetwork,
  holdBack,
  hurryRetries,
  pressUnheard,
  refuse,
} from '@backend/testing/network';
import { insert as insertRows, sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { raiseAccountNumber } from '../accountNumber';
import { setUserContext } from '../client';
import { derivedId, newId } from '../ids';
import { type always, commit } from './commit';
import { commitOnce, commitRecord } from './commitRecord';
import { AlreadyRecorded, ChangedMeanwhile, NoAnswer, Refused } from './errors';
import { send, settle, type WorkOut } from './send';
import {
  absent,
  answerOf,
  call,
  callForSuccess,
  insert,
  lowerFlag,
  mayFail,
  remove,
  textWith,
  update,
  updateAll,
  upsert,
  type Write,
} from './writes';

/** The writes of a press that has no history on this phone. */
const writeOnce = async <Answers extends unknown[]>(writes: Write[] | WorkOut, key = newId()) =>
  (await send(key, writes)) as Answers;

/**
 * The request that carries the writes, as the network helpers name it. Tests that match on it
 * leave all other requests alone.
 */
const COMMIT = 'POST rpc/commit_writes';
/**
 * The phone cannot tell these two apart: in the first case nothing was written, in the second the
 * change has landed.
 */
const CUTS: Cut[] = ['before it is sent', 'before its answer arrives'];
const shelf = newId();

const rows = (table = 'shelves') => sql<{ stock: number }>(`select * from ${table}`);
/**
 * Takes the first row of an unsorted query, so it means the test's shelf only while the table
 * holds no other.
 */
const stock = async () => (await rows())[0]?.stock;
/**
 * A relative change, for which the database does the sum: from a stock of 10, `take(4)` leaves 6
 * without the phone having read the 10.
 */
const take = (quantity: number) => update('shelves', { id: shelf }, { add: { stock: -quantity } });
/** Throws where a rule says no, as a service does. */
const takeIfThere = (quantity: number) => async () => {
  // Reading and writing are separate steps here. `was` repeats the stock that the rule was judged
  // by, so if another press takes some in between, the write fails as changed and the rule is
  // worked out again from the new stock.
  const before = await stock();
  if (Number(before) < quantity) throw new Error('Not enough');
  return [
    update('shelves', { id: shelf }, { set: { stock: Number(before) - quantity }, was: { stock: before } }),
  ];
};

beforeAll(async () => {
  hurryRetries();
  await sql(`create table shelves (id uuid primary key default gen_random_uuid(), name text not null default 'shelf',
    is_default boolean, stock numeric, tags text[], details jsonb, seen_at timestamptz)`);
  await sql(
    `create table notes (id uuid primary key default gen_random_uuid(), shelf_id uuid references shelves, text text)`,
  );
  // This procedure says no in its answer, with `success` false, and not by a database error.
  // `echo` below returns what it is given, so its answer can also lack `success` altogether.
  await sql(`create function refuse_or_not(p_name text, p_ok boolean default true) returns jsonb language sql as
    $$ select jsonb_build_object('success', p_ok, 'error', 'No ' || p_name, 'name', p_name) $$`);
  await sql(`create function echo(p_answer jsonb) returns jsonb language sql as 'select p_answer'`);
  await sql(`create function shelves_named(p_names text[]) returns setof shelves language sql as
    $$ select * from shelves where name = any (p_names) $$`);
  await sql('grant all on shelves, notes to anon');
});
beforeEach(async () => {
  // Both tables go in one statement, because PostgreSQL does not truncate a table that another one
  // refers to by itself.
  await sql('truncate shelves, notes');
  await insertRows('shelves', [{ id: shelf, stock: 10, seen_at: '2026-01-02T03:04:05.678Z' }]);
});

test('every kind of write does what it says and answers it, also to later ones', async () => {
  // The time is the same instant as the stored one in another notation, `+00:00` for `Z`. It must
  // not count as a change.
  const seen = { name: 'shelf', seen_at: '2026-01-02T03:04:05.678+00:00', stock: 10.0 };
  // No id is given, so the database makes it, and the note below can learn it only through
  // `answerOf`.
  const made = insert('shelves', {
    stock: 3,
    name: 'new',
    tags: ['a', 'b'],
    details: { a: [1] },
    seen_at: undefined,
  });
  const taken = update('shelves', { id: shelf }, { add: { stock: -4 }, set: { name: 'old' }, was: seen });
  // The writes take effect in this order, and each answer stands in the place of its write. The
  // literal `{0}` in the text must survive next to the answers that are filled in.
  const answers = await writeOnce([
    made,
    taken,
    insert('notes', {
      shelf_id: answerOf(made, 'id'),
      text: textWith`${'{0}'} left: ${answerOf(taken, 'after', 'stock')} of ${answerOf(taken, 'before', 'stock')}`,
    }),
    upsert('shelves', { id: shelf, name: 'kept' }, ['id'], { keep: true }),
    upsert('shelves', { id: shelf, name: 'written over' }, ['id']),
    absent('shelves', { name: 'nowhere', tags: null }),
    call('refuse_or_not', { p_name: 'milk' }),
    call('shelves_named', { p_names: ['new'] }),
    updateAll('shelves', { name: ['new', 'written over'] }, { details: null }),
    remove('notes', { shelf_id: [] }),
  ]);
  // Taking 4 from 10 leaves 6, which the note quotes. The upsert with `keep` finds the row and
  // answers null; the next one renames it and leaves the stock at 6. The last two answer how many
  // rows they met: both shelves, and no note, as an empty list matches nothing.
  expect(answers).toMatchObject([
    { name: 'new', stock: 3, tags: ['a', 'b'], details: { a: [1] }, seen_at: null },
    { before: { stock: 10 }, after: { stock: 6, name: 'old' } },
    { text: '{0} left: 6 of 10' },
    null,
    { name: 'written over', stock: 6 },
    null,
    { success: true, name: 'milk' },
    [{ name: 'new' }],
    2,
    0,
  ]);
});

describe('what undoes the whole', () => {
  // A missing row counts as changed where `was` shows that the caller had seen it, and as refused
  // where there is only `set`. The last argument of `updateAll` is the expected number of rows, 2,
  // while there is one shelf. In the last case `mayFail` does not swallow a change: it only puts
  // up with refusals.
  test.each<[string, Write, object]>([
    [
      'a row that was changed',
      update('shelves', { id: shelf }, { set: { name: 'x' }, was: { stock: 10 } }),
      ChangedMeanwhile,
    ],
    ['a row that is gone', update('shelves', { id: newId() }, { was: { name: 'x' } }), ChangedMeanwhile],
    ['a row that there is not', update('shelves', { id: newId() }, { set: { name: 'x' } }), Refused],
    [
      'fewer rows than there were',
      updateAll('shelves', { name: 'shelf' }, { stock: 0 }, 2),
      ChangedMeanwhile,
    ],
    ['a row that is there', absent('shelves', { id: shelf }), ChangedMeanwhile],
    ['a procedure that says no', call('refuse_or_not', { p_name: 'milk', p_ok: false }), Refused],
    ['a procedure without the yes that it promises', callForSuccess('echo', { p_answer: {} }), Refused],
    ['a procedure that there is not', call('refuse_or_not', { p_other: 1 }), Refused],
    ['an amount that is no number', take(Number.NaN), Refused],
    ['a broken rule of the database', insert('notes', { shelf_id: newId() }), Refused],
    ['a change in a group', mayFail([absent('shelves', { id: shelf })]), ChangedMeanwhile],
  ])('%s', async (_, write, end) => {
    const key = newId();
    await expect(writeOnce([take(1), write], key)).rejects.toThrow(end as never);
    // The error carries the write that failed, which tells the caller which of several was in the
    // way.
    await expect(writeOnce([take(1), write], key)).rejects.toMatchObject({ write });
    // `take(1)` alone would have succeeded; a stock of 10 shows that it was undone along with the
    // write after it.
    expect(await stock()).toBe(10);
    // The key is free for what is sent in its place.
    await writeOnce([take(2)], key);
    expect(await stock()).toBe(8);
  });
});

test('a missing value widens no write to other rows', async () => {
  // If the undefined `id` were merely dropped, the filter would be the name alone and the shelf
  // would be removed.
  await expect(writeOnce([remove('shelves', { name: 'shelf', id: undefined })])).rejects.toThrow('missing');
  expect(await stock()).toBe(10);
});

test('a group may be refused by itself, and knows the answers of others as they know its own', async () => {
  const [first, grouped] = [take(1), take(3)];
  const left = (write: Write) => textWith`${answerOf(write, 'after', 'stock')} left`;
  const [, group, , note] = await writeOnce<[unknown, { refused: { message: string } }, unknown, object]>([
    first,
    mayFail([take(1), call('refuse_or_not', { p_name: 'milk', p_ok: false })]),
    mayFail([grouped, update('shelves', { id: shelf }, { set: { name: left(first) } })]),
    insert('notes', { text: left(grouped) }),
  ]);
  // The first write leaves 9. The refused group takes 1 more and gives it back, and the next group
  // takes 3, which leaves 6. The last note reads the answer of `grouped` from outside its group,
  // and the shelf's name reads that of `first` from inside one.
  expect([await stock(), group.refused.message, note]).toMatchObject([6, 'No milk', { text: '6 left' }]);
  expect(await sql('select name from shelves where id = $1', [shelf])).toEqual([{ name: '9 left' }]);
});

test('under one key a change is made once: from many phones, after lost answers, and when a rule would refuse it by now', async () => {
  const key = newId();
  // Eight sends at once under one key take 6 only once: 10 becomes 4, not less.
  await Promise.all(Array.from({ length: 8 }, () => writeOnce([take(6)], key)));
  expect(await stock()).toBe(4);
  // With 4 left the rule would refuse another 6, but this key has already succeeded and that
  // success has to win. Under a new key, the same request is refused.
  await writeOnce(takeIfThere(6), key);
  expect(await stock()).toBe(4);
  await expect(writeOnce(takeIfThere(6))).rejects.toThrow('Not enough');
  for (const when of CUTS) {
    const cuts = [COMMIT];
    // `pop` empties the list at the first request it is asked about, so at most that one is cut
    // and the next try gets through. Each round takes 1, whether or not the lost request had
    // landed: 4, 3, 2.
    const network = cutNetwork(when, (request) => request === cuts.pop());
    await writeOnce(takeIfThere(1));
    network.restore();
  }
  expect(await stock()).toBe(2);
});

test('many at once all get their turn', async () => {
  // Presses that overlap read the same stock, so all but one of them are outdated and have to be
  // worked out again. Ten times 1 out of 10 ends at 0, with none lost or refused.
  await Promise.all(Array.from({ length: 10 }, () => writeOnce(takeIfThere(1))));
  expect(await stock()).toBe(0);
});

test('who finds that a change is in the way tells it at once', async () => {
  const outdated = update('shelves', { id: shelf }, { set: { name: 'x' }, was: { stock: 9 } });
  // The first call gets no `changed` and returns a write that expects 9 where 10 is stored. The
  // second gets the resulting error and throws it, which ends the sending: hence two calls and no
  // third.
  const workOut = jest.fn<ReturnType<WorkOut>, Parameters<WorkOut>>(async ({ changed }) => {
    if (changed) throw changed;
    return [outdated];
  });
  await expect(writeOnce(workOut)).rejects.toMatchObject({ row: { stock: 10 } });
  expect(workOut).toHaveBeenCalledTimes(2);
});

test('of many who give a flag to their row at once, one leaves it there', async () => {
  const ids = Array.from({ length: 5 }, newId);
  await insertRows(
    'shelves',
    ids.map((id) => ({ id, name: 'row' })),
  );
  // Lowering and raising travel together, so in whatever order the ten presses land, the last one
  // leaves the flag on its own row only.
  const raise = (id: string) =>
    writeOnce(async () => [
      ...lowerFlag('shelves', { name: 'row' }, 'is_default'),
      update('shelves', { id }, { set: { is_default: true } }),
    ]);
  await Promise.all([...ids, ...ids].map(raise));
  expect(await sql('select id from shelves where is_default')).toHaveLength(1);
});

describe('after a press without an answer', () => {
  // `on` and `typed` are what a repeated press is recognised by. The update sets a fixed stock, so
  // making it twice would not show; the inserted note does show it.
  const press = (quantity: number, counts?: typeof always) =>
    commit({ on: ['shelves', shelf], typed: { quantity }, counts }, [
      update('shelves', { id: shelf }, { set: { stock: quantity } }),
      insert('notes', { text: String(quantity) }),
    ]);
  // The stock and the number of notes: `[3, 1]` means that 3 was written, and written once.
  const stored = async () => [await stock(), (await rows('notes')).length];

  beforeEach(async () => {
    // Unanswered presses are remembered on the phone and per user, so each test starts with an
    // empty storage and the same user.
    await AsyncStorage.clear();
    setUserContext('sara');
  });

  test('the same again has its success, and a later one is a press of its own', async () => {
    await pressUnheard(() => press(3));
    // The unheard press had landed, so this one gets its answer and adds no note. Now that the
    // answer has been heard, the next `press(3)` is a new one and adds the second note.
    expect(await press(3)).toMatchObject([{ after: { stock: 3 } }, { text: '3' }]);
    expect(await stored()).toEqual([3, 1]);
    await press(3);
    expect(await stored()).toEqual([3, 2]);
    await pressUnheard(() => press(4));
    await pressUnheard(() => press(5), 1);
    expect(await press(5)).toHaveLength(2);
  });

  test('what somebody has undone is done again, and so is what another user presses', async () => {
    await pressUnheard(() => press(3));
    // With the stock back at 10 the landed press no longer holds, so answering with its old
    // success would be wrong: 3 is written again, with a second note.
    await sql('update shelves set stock = 10');
    await press(3);
    expect(await stored()).toEqual([3, 2]);
    await pressUnheard(() => press(4));
    // The unheard `press(4)` belongs to the user before. The same values from this user are a new
    // press, which brings the notes from three to four.
    setUserContext('omar');
    await press(4);
    expect(await stored()).toEqual([4, 4]);
  });

  test('whoever signs out before the answer comes has not heard it', async () => {
    // The account number goes up while the press is under way, as at a sign-out, so the answer
    // meets another account and does not count as heard. The next press then gets that answer
    // instead of writing again.
    beforeFirst(COMMIT, async () => raiseAccountNumber());
    await press(3);
    expect(await press(3)).toMatchObject([{ after: { stock: 3 } }, { text: '3' }]);
    expect(await stored()).toEqual([3, 1]);
  });

  test('another one comes after it, even when it was still on its way', async () => {
    // The first request is held on its way until `arrive`. By then `press(2)` has landed, and the
    // late request must change nothing: the stock stays 2, with a single note.
    const late = holdBack(COMMIT);
    await expect(press(1)).rejects.toThrow(NoAnswer);
    late.restore();
    await press(2);
    await late.arrive();
    expect(await stored()).toEqual([2, 1]);
  });

  test('a double tap is one press, and another press takes its turn', async () => {
    // The delay before the first commit makes the three presses overlap. The two with 3 become
    // one, and the one with 4 follows it: stock 4 and two notes.
    beforeFirst(COMMIT, () => new Promise((sent) => setTimeout(sent, 500)));
    await Promise.all([press(3), press(3), press(4)]);
    expect(await stored()).toEqual([4, 2]);
  });

  test('a refusal is told only when nothing can arrive after it', async () => {
    const late = holdBack(COMMIT);
    let tries = 0;
    const refusing = commit({ on: ['shelves', shelf], typed: 'take' }, async () => {
      // The first round returns a write that is held back; the second lets the network go and
      // refuses. If the refusal were told while the first write could still arrive, the user would
      // read "Not enough" and lose 6 from the stock all the same.
      if (tries++) {
        late.restore();
        throw new Error('Not enough');
      }
      return [take(6)];
    });
    await expect(refusing).rejects.toThrow('Not enough');
    await late.arrive();
    expect(await stock()).toBe(10);
  });

  test('a refusal is told also when the answer before it and the one after it are lost', async () => {
    let answers = 0;
    // The count runs over all requests, so the first and the third lose their answers, and the
    // refusal has to be found out between and after them.
    const network = cutNetwork('before its answer arrives', () => [1, 3].includes(++answers));
    const refused = writeOnce([insert('notes', { shelf_id: newId() })]).finally(network.restore);
    await expect(refused).rejects.toThrow('foreign key');
  });

  test('what a form has created is corrected with all that belongs to it, once', async () => {
    // Both ids are made once, outside `save`, so that each correction meets the same shelf and the
    // same note.
    const [id, note] = [newId(), newId()];
    // Without a text the note is removed instead of being left out of the writes, so that a
    // correction can also take it away.
    const save = (name: string, text?: string) =>
      commitRecord<{ name: string }>({
        table: 'shelves',
        entered: { id, name } as { id: string },
        subject: [],
        alongside: [text ? upsert('notes', { id: note, text }, ['id']) : remove('notes', { id: note })],
      });
    const made = async () => [
      (await sql('select name from shelves where id = $1', [id])).map((row) => row.name),
      (await sql('select text from notes')).map((row) => row.text),
    ];
    await pressUnheard(() => save('low'));
    await pressUnheard(() => save('high', 'Dust it'), 1);
    expect(await made()).toEqual([['high'], ['Dust it']]);
    await pressUnheard(() => save('high', 'Wash it'), 2);
    // A colleague's change to what belongs to it stays, unless that was corrected too.
    await sql(`update notes set text = 'Wash it well'`);
    // The form still holds "Wash it", as in its last save, so the note counts as not corrected and
    // only the name is written.
    expect((await save('higher', 'Wash it')).row.name).toBe('higher');
    expect(await made()).toEqual([['higher'], ['Wash it well']]);
    await sql('truncate notes');
  });

  test('a correction that is refused leaves it known; one that lands answers for the first press too', async () => {
    const id = newId();
    const save = (stock?: number | string) =>
      commitRecord({ table: 'shelves', entered: { id, stock } as { id: string }, subject: [] }, [
        insert('shelves', { id, stock }),
        insert('notes', { text: 'approver asked' }),
      ]);
    await pressUnheard(() => save());
    // "many" is no number for the numeric column, so the database refuses it. The first press must
    // stay known after that, or the save of 3 would try to create the same shelf a second time.
    await expect(save('many')).rejects.toThrow(Refused);
    await pressUnheard(() => save(3), 1);
    const outcome = { row: { id, stock: 3 }, answers: [{}, {}, { text: 'approver asked' }] };
    expect(await save(3)).toMatchObject(outcome);
  });
});

test('a connection that hangs ends as no answer', async () => {
  const { fetch, setTimeout: wait } = globalThis;
  // Waits run fifty times faster, so 30 seconds take 0.6, while the replaced `fetch` below never
  // answers.
  globalThis.setTimeout = ((run: () => void, ms = 0) => wait(run, ms / 50)) as typeof setTimeout;
  globalThis.fetch = () => new Promise(() => {});
  const failure = await writeOnce([take(1)]).catch((error) => error);
  // The real functions return before anything is expected, so that a failing test does not leave
  // the next ones on a dead network.
  Object.assign(globalThis, { fetch, setTimeout: wait });
  expect(failure).toBeInstanceOf(NoAnswer);
});

test('a settled key answers what has landed, and otherwise lets nothing land any more', async () => {
  const [landed, never] = [newId(), newId()];
  await writeOnce([take(1)], landed);
  // Settling the unused key gives it up for good: asking again still answers null, and a send
  // under it is refused afterwards. That leaves only the landed press, 10 less 1.
  expect([await settle(landed), await settle(never), await settle(never)]).toMatchObject([
    [{ after: { stock: 9 } }],
    null,
    null,
  ]);
  await expect(writeOnce([take(1)], never)).rejects.toThrow('given up');
  expect(await stock()).toBe(9);
});

// With these codes the same request may succeed later, so the caller is told `NoAnswer` and not
// `Refused`.
test.each(['25006', '40P01', '57014'])('a refusal that will pass (%s) is none', async (code) => {
  const restore = refuse(code, (request) => request === COMMIT);
  await expect(writeOnce([take(1)])).rejects.toThrow(NoAnswer);
  restore();
});

test('the additions can be run again on a running project, also on one that lets nobody call a procedure by default', async () => {
  const key = newId();
  await writeOnce([take(1)], key);
  // The rights are taken away first, so the second send works only if the additions grant them
  // again themselves.
  await sql('revoke execute on function commit_writes from public, anon');
  await sql('revoke execute on all functions in schema vorka_mobile from public, anon');
  await sql(readFileSync('backend/additions.sql', 'utf8'));
  // The key was used before the additions ran again. A stock of 9 and not 8 shows that the record
  // of used keys has survived them.
  await writeOnce([take(1)], key);
  expect(await stock()).toBe(9);
});

test('derived ids differ by id and by step, and stay what stored rows know them as', () => {
  const ids = [newId(), newId()].flatMap((id) =>
    Array.from({ length: 500 }, (_, line) => derivedId(id, `line ${line}`)),
  );
  expect(new Set(ids).size).toBe(1000);
  // A fixed pair, because a changed derivation would give other ids for the same entry, and rows
  // stored under the old ones would no longer be recognised.
  expect(derivedId('00000000-0000-4000-8000-00000000000A', 'journal')).toBe(
    '3993e2fc-e641-82ce-ba31-a521666576a5',
  );
});

test('a form that calls procedures is told of an earlier entry only where that was another', async () => {
  const id = newId();
  const sell = (quantity: number) => commitOnce(id, { quantity }, [take(quantity)]);
  await pressUnheard(() => sell(1));
  // The sale of 1 has landed under this id, so a sale of 2 cannot take its place and the user is
  // told. The same 1 again is simply answered, and the stock stays at 9.
  await expect(sell(2)).rejects.toBeInstanceOf(AlreadyRecorded);
  await sell(1);
  expect(await stock()).toBe(9);
});
