/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { hurryRetries, loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { differing } from '@/app/backend/commit/edits';
import { causeOf, isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { FORMS, OASIS } from './forms';

jest.mock('@/platform/files/readFile', () => ({ readFile: async () => new Uint8Array([1]) }));

/** What every form that creates something must stand: its save lands, and nobody hears of it. */

beforeAll(() => {
  for (const method of ['log', 'warn', 'error'] as const) jest.spyOn(console, method).mockImplementation();
  hurryRetries();
  setCompanyContext(OASIS);
  setUserContext(demoId('user:layla'));
});

describe.each(Object.entries(FORMS))(
  '%s',
  (_, { table, typed, correction, next, colleague, write, save }) => {
    const stored = (id: string) => sql(`select * from ${table} where id = $1`, [id]);
    const count = async () =>
      (await sql<{ rows: number }>(`select count(*)::int as rows from ${table}`))[0]?.rows ?? 0;
    let id: string;
    let before: number;

    beforeEach(async () => {
      id = newId();
      before = await count();
      const restore = loseFrom('POST rpc/commit_writes', write ?? `POST ${table}`);
      const error = await save(id, typed).catch((failure) => failure);
      restore();
      expect(isPassing(error)).toBe(true);
      expect(await count()).toBe(before + 1);
    });

    // Some can't be there twice.
    afterEach(() => sql(`delete from ${table} where id = $1`, [id]));

    const expectUntouched = async (run: () => Promise<unknown>) => {
      const row = await stored(id);
      const outcome = await run().catch((failure) => failure);
      expect([await stored(id), await count()]).toEqual([row, before + 1]);
      return causeOf(outcome, AlreadyRecorded) ?? outcome;
    };

    test('the same again writes nothing, also where a colleague has changed it', async () => {
      expect(await expectUntouched(() => save(id, typed))).not.toBeInstanceOf(Error);
      await sql(`update ${table} set ${colleague} where id = $1`, [id]);
      await expectUntouched(() => save(id, typed));
    });

    if (correction) {
      test('a correction is taken over', async () => {
        await save(id, { ...typed, ...correction });
        const [row] = await stored(id);
        expect(Object.values(row as object)).toEqual(expect.arrayContaining(Object.values(correction)));
        expect(await count()).toBe(before + 1);
      });
      test('a correction leaves a colleague’s change alone', async () => {
        const [written = {}] = await stored(id);
        const [changed = {}] = await sql(`update ${table} set ${colleague} where id = $1 returning *`, [id]);
        await save(id, { ...typed, ...correction }).catch((error) => {
          if (!causeOf(error, AlreadyRecorded)) throw error;
        });
        const [now = {}] = await stored(id);
        const theirs = differing(written, changed).filter((column) => column !== 'updated_at');
        expect(theirs).not.toEqual([]);
        for (const column of theirs) expect(now[column]).toEqual(changed[column]);
      });
    }

    test('the next record does not take its place', async () => {
      expect(await expectUntouched(() => save(id, { ...typed, ...next }))).toBeInstanceOf(AlreadyRecorded);
      const another = newId();
      await save(another, { ...typed, ...next });
      expect(await count()).toBe(before + 2);
      await sql(`delete from ${table} where id = $1`, [another]);
    });
  },
);
