/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { endAppAt, hurryRetries, loseFrom, pressBeforeGap } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { differing } from '@/app/backend/commit/edits';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { causeOf, isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { confirm } from '@/ui/asking/alerts';
import { recordOnce } from '@/ui/saving/useNewRecord';
import { FORMS, OASIS } from './forms';

// The question is answered with no unless a test says otherwise, so a form that asks before
// entering something again writes nothing here.
jest.mock('@/ui/asking/alerts', () => ({ confirm: jest.fn(async () => false), showAlert: jest.fn() }));
// Forms that upload a file get one byte, and no file has to exist under the names they send.
jest.mock('@/platform/files/readFile', () => ({ readFile: async () => new Uint8Array([1]) }));

/** What every form that creates something must stand: its save lands, and nobody hears of it. */

beforeAll(() => {
  for (const method of ['log', 'warn', 'error'] as const) jest.spyOn(console, method).mockImplementation();
  hurryRetries();
  setCompanyContext(OASIS);
  setUserContext(demoId('user:layla'));
});

// The name of the form becomes the title, and the rest of its row supplies what the tests below
// send and expect.
describe.each(Object.entries(FORMS))('%s', (_, { table, typed, correction, next, colleague, save }) => {
  const stored = (id: string) => sql(`select * from ${table} where id = $1`, [id]);
  // The whole table is counted, so a second record under another id would show as well. The cast
  // turns Postgres's bigint into a plain integer to calculate with.
  const count = async () =>
    (await sql<{ rows: number }>(`select count(*)::int as rows from ${table}`))[0]?.rows ?? 0;
  let id: string;
  let before: number;

  // Each test starts with the first save written and its answer lost. The error must count as
  // passing, and the table must have grown by exactly one row.
  beforeEach(async () => {
    // A later test counts how often the question was asked, so calls from earlier tests have to
    // go.
    jest.mocked(confirm).mockClear();
    id = newId();
    before = await count();
    const restore = loseFrom('POST rpc/commit_writes');
    const error = await save(id, typed).catch((failure) => failure);
    restore();
    expect(isPassing(error)).toBe(true);
    expect(await count()).toBe(before + 1);
  });

  // Some can't be there twice.
  afterEach(() => sql(`delete from ${table} where id = $1`, [id]));

  // Row and count are compared before and after the run, the count being one above the start
  // because of the first save. A refusal comes back as the AlreadyRecorded found in the error, and
  // other outcomes as they are.
  const expectUntouched = async (run: () => Promise<unknown>) => {
    const row = await stored(id);
    const outcome = await run().catch((failure) => failure);
    expect([await stored(id), await count()]).toEqual([row, before + 1]);
    return causeOf(outcome, AlreadyRecorded) ?? outcome;
  };

  test('the same again writes nothing, and is told as saved', async () => {
    expect(await expectUntouched(() => save(id, typed))).not.toBeInstanceOf(Error);
  });

  // Whether this is told as saved or refused is left open. What counts is that the colleague's
  // value stays.
  test('the same again writes nothing over what a colleague has changed', async () => {
    await sql(`update ${table} set ${colleague} where id = $1`, [id]);
    await expectUntouched(() => save(id, typed));
  });

  // The first record goes and a new id comes, because this save has to be a first one. Assigning
  // it to the shared variable lets afterEach delete it.
  test('a network that fails after the save keeps nobody from going on', async () => {
    await sql(`delete from ${table} where id = $1`, [id]);
    id = newId();
    const rows = await count();
    await pressBeforeGap(() => save(id, typed));
    expect(await count()).toBe(rows + 1);
  });

  if (correction) {
    test('a correction is taken over', async () => {
      await save(id, { ...typed, ...correction });
      const [row] = await stored(id);
      // Values are looked for anywhere in the row, since a form's names can differ from the
      // columns: a review's rating stands in review_rating.
      expect(Object.values(row as object)).toEqual(expect.arrayContaining(Object.values(correction)));
      expect(await count()).toBe(before + 1);
    });
    test('a correction leaves a colleague’s change alone', async () => {
      const [written = {}] = await stored(id);
      const [changed = {}] = await sql(`update ${table} set ${colleague} where id = $1 returning *`, [id]);
      // A form may take the correction or refuse it as already recorded. Other errors fail the
      // test.
      await save(id, { ...typed, ...correction }).catch((error) => {
        if (!causeOf(error, AlreadyRecorded)) throw error;
      });
      const [now = {}] = await stored(id);
      // The colleague's columns are found by comparing the row before and after the change. The
      // time is left out, as an accepted correction may move it too.
      const theirs = differing(written, changed).filter((column) => column !== 'updated_at');
      // Without this check, a colleague's change that altered nothing would let the loop below
      // pass with nothing compared.
      expect(theirs).not.toEqual([]);
      for (const column of theirs) expect(now[column]).toEqual(changed[column]);
    });
  }

  // Here the second entry has an id of its own, so the id can't reveal that the same thing was
  // entered before. The user has to be asked.
  test('when the app is ended meanwhile, the same is entered again only by whoever says so', async () => {
    const enter = (one: string) =>
      recordOnce({ current: one }, { what: 'it', write: () => save(one, typed), saved: () => {} });
    await sql(`delete from ${table} where id = $1`, [id]);
    const [ended, again] = [newId(), newId()];
    const arrived = endAppAt('POST rpc/commit_writes');
    // The entry isn't awaited, because its app ends under way. The test goes on once the request
    // has arrived.
    void enter(ended);
    await arrived;
    const rows = await count();
    // Saying no settles nothing for good: the second try asks again, and after both the count is
    // unchanged.
    for (const asked of [1, 2]) {
      await enter(again);
      expect(jest.mocked(confirm)).toHaveBeenCalledTimes(asked);
    }
    expect(await count()).toBe(rows);
    // Only the shared id is cleared by afterEach, so a record made under another one is deleted
    // here.
    await sql(`delete from ${table} where id = $1`, [ended]);
  });

  // The id already belongs to the first record, so other contents under it are refused. Under an
  // id of its own the same entry is written, which makes two rows more than at the start.
  test('the next record does not take its place', async () => {
    expect(await expectUntouched(() => save(id, { ...typed, ...next }))).toBeInstanceOf(AlreadyRecorded);
    const another = newId();
    await save(another, { ...typed, ...next });
    expect(await count()).toBe(before + 2);
    await sql(`delete from ${table} where id = $1`, [another]);
  });
});
