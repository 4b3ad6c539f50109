import { hurryRetries, loseFrom, pressBeforeGap } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';

type Row = Record<string, unknown>;

/** A press that changes something, made with one of two inputs, and where the rows show it. */
export interface Press<Input> {
  /** The row that shows it. */
  row: [table: string, id: string];
  /** What is pressed, twice over: an input, and some columns as they are after it. Of a deleted row that is `{ deleted: true }`. */
  one: [Input, Row];
  /** Null where there is no other input. A text is the refusal: what was decided stays so. */
  other: [Input, Row | string] | null;
  press: (input: Input) => Promise<unknown>;
  /** Brings the row into the state in which this can be pressed. */
  before?: () => Promise<unknown>;
  /** Undoes it as a colleague would. Left out, the row gets back what it held before. Null where nobody can undo it. */
  undo?: (() => Promise<unknown>) | null;
}

export const press = <Input>(one: Press<Input>) => one as Press<unknown>;

const ROWS_OF_ALL_TABLES = `select sum((xpath('//c/text()', query_to_xml(format('select count(*) c from public.%I', relname), true, true, '')))[1]::text::int)::int as rows
  from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r'`;

/** Gives a row what it held before, also when it was deleted. */
async function restore(table: string, row: Row) {
  const generated = await sql<{ name: string }>(
    "select attname as name from pg_attribute where attrelid = $1::regclass and attgenerated <> ''",
    [table],
  );
  const columns = Object.keys(row).filter((column) => !generated.some(({ name }) => name === column));
  const values = `(select ${columns} from jsonb_populate_record(null::${table}, $1))`;
  await sql(
    `insert into ${table} (${columns}) ${values} on conflict (id) do update set (${columns}) = ${values}`,
    [JSON.stringify(row)],
  );
}

/**
 * What every press that changes something must stand: it lands, nobody hears of it, and then it is pressed again. A service that writes
 * joins with a row in the table of its subsystem.
 */
export function testPresses(
  company: string,
  [user, nextUser]: [string, string],
  presses: Record<string, Press<unknown>>,
) {
  beforeAll(() => {
    for (const method of ['log', 'warn', 'error'] as const) jest.spyOn(console, method).mockImplementation();
    hurryRetries();
    setCompanyContext(company);
  });

  describe.each(Object.entries(presses))('%s', (_, { row: [table, id], one, other, press, before, undo }) => {
    const read = async () =>
      (await sql<Row>(`select * from ${table} where id = $1`, [id]))[0] ?? { deleted: true };
    const count = async () => (await sql(ROWS_OF_ALL_TABLES))[0]?.rows;
    let former: Row;

    beforeEach(async () => {
      await AsyncStorage.clear();
      setUserContext(user);
      await before?.();
      former = await read();
      const reconnect = loseFrom('POST rpc/commit_writes');
      const error = await press(one[0]).catch((failure) => failure);
      reconnect();
      expect(isPassing(error)).toBe(true);
      expect(await read()).toMatchObject(one[1]);
    });
    afterEach(() => restore(table, former));

    test('the same again is done once, and told as done', async () => {
      const rows = await count();
      await press(one[0]);
      expect(await read()).toMatchObject(one[1]);
      expect(await count()).toBe(rows);
    });

    if (other) {
      test('another input is what the rows hold', async () => {
        const [input, outcome] = other;
        const told = await press(input).catch(String);
        if (typeof outcome === 'string') expect(told).toContain(outcome);
        expect(await read()).toMatchObject(typeof outcome === 'string' ? one[1] : outcome);
      });
    }

    if (undo === null) return;
    test('a network that fails after it has landed keeps nobody from going on', async () => {
      await restore(table, former);
      await AsyncStorage.clear();
      await before?.();
      await pressBeforeGap(() => press(one[0]));
      expect(await read()).toMatchObject(one[1]);
    });
    test.each([
      ['again', user],
      ['by the next user of the phone', nextUser],
    ])('what somebody has undone is done when it is pressed %s', async (_, presser) => {
      await (undo?.() ?? restore(table, former));
      setUserContext(presser);
      await press(one[0]);
      expect(await read()).toMatchObject(one[1]);
    });
  });
}
