import { withoutTraces } from '@/ui/amounts/sums';
import { supabase } from '../client';
import { isPassing } from '../failures';
import { isSame } from './edits';
import { ChangedMeanwhile, endOfRefusal, PartlyRecorded, Refused } from './errors';
import { type Match, Reference, type Write } from './writes';

type Row = Record<string, unknown>;

/**
 * Does the writes one request after another, for a project without `backend/additions.sql`. Such a project can neither undo a write nor
 * recognise a repeated one. So once something may have been written nothing is repeated, and the user is told to check.
 */
export async function oneByOne(writes: Write[]): Promise<unknown[]> {
  console.warn(
    'The backend lacks commit_writes. Run backend/additions.sql, so that nothing is written by halves.',
  );
  // Those of writes within groups come last, as `commit_writes` has it.
  const answers = new Map<Write, unknown>(writes.map((write) => [write, null]));
  const done: Write[] = [];

  async function writeAll(list: Write[]) {
    for (const write of list) {
      if (write.do === 'group') {
        const refused = await writeAll(write.writes).then(
          () => null,
          (error) => {
            // What others have changed is worked out again only while nothing is written.
            if (isPassing(error) || (error instanceof ChangedMeanwhile && !done.length)) throw error;
            return { message: String(error.message) };
          },
        );
        answers.set(write, { refused });
        continue;
      }
      if (!changesNothing(write)) done.push(write);
      try {
        answers.set(write, (await writeOne(withAnswers(write, answers))) ?? null);
      } catch (error) {
        // Without an answer the write may have been done.
        if (isPassing(error)) throw error;
        if (done.at(-1) === write) done.pop();
        throw error instanceof ChangedMeanwhile ? error : endOfRefusal(error as Refused, write, writes);
      }
    }
  }
  try {
    await writeAll(writes);
  } catch (error) {
    throw done.length ? new PartlyRecorded(error, done) : error;
  }
  return [...answers.values()];
}

/** Puts the answers of earlier writes in the places that refer to them: as they are, or within a text. */
function withAnswers<One extends Write>(write: One, answers: ReadonlyMap<Write, unknown>): One {
  const find = ({ write: earlier, path }: { write: Write; path: string[] }) =>
    path.reduce<unknown>((value, key) => (value as Row | null)?.[key], answers.get(earlier));
  const referredTo = ({ parts: [first, ...rest] }: Reference) =>
    first && typeof first !== 'string' && !rest.length
      ? find(first)
      : [first ?? '', ...rest].map((part) => (typeof part === 'string' ? part : (find(part) ?? ''))).join('');
  return JSON.parse(
    JSON.stringify(write, (_, inner) => (inner instanceof Reference ? referredTo(inner) : inner)),
  );
}

/** Whether the write only checks a row, or marks it as changed. */
const changesNothing = (write: Write) =>
  write.do === 'absent' ||
  (write.do === 'update' &&
    Object.keys({ ...write.set, ...write.add }).every((column) => column === 'updated_at'));

async function writeOne(write: Exclude<Write, { do: 'group' }>): Promise<unknown> {
  if (write.do === 'call') return callOne(write);
  const table = supabase.from(write.table);
  switch (write.do) {
    case 'insert': {
      const { data } = await (write.on
        ? table.upsert(write.row, { onConflict: write.on.join(), ignoreDuplicates: write.keep })
        : table.insert(write.row)
      )
        .select()
        .throwOnError();
      return data[0] ?? null;
    }
    case 'update':
      return updateOne(write);
    case 'update all':
      if (write.count !== undefined) {
        const counting = table.select('*', { count: 'exact', head: true });
        if ((await matching(counting, write.match).throwOnError()).count !== write.count)
          throw new ChangedMeanwhile(null);
      }
      return (await matching(table.update(write.set), write.match).select().throwOnError()).data?.length;
    case 'delete':
      return (await matching(table.delete(), write.match).select().throwOnError()).data?.length;
    case 'absent': {
      const { data } = await matching(table.select(), write.match).limit(1).throwOnError();
      if (data?.length) throw new ChangedMeanwhile(data[0] ?? null);
    }
  }
}

const matching = <Query>(query: Query, match: Match) =>
  Object.entries(match).reduce((found, [column, value]) => {
    if (Array.isArray(value)) return found.in(column, value);
    return value === null ? found.is(column, null) : found.eq(column, value);
  }, query as Filtered) as Query;

type Filtered = Record<'is' | 'in' | 'eq', (column: string, value: unknown) => Filtered>;

const TRIES = 20;

/** Writes the row only while the columns that matter still hold what they held. */
async function updateOne({ table, match, set, add, was }: Extract<Write, { do: 'update' }>) {
  // A request's address can't hold objects and lists, so these are compared here.
  const isLong = ([, value]: [string, unknown]) => typeof value === 'object' && value !== null;
  const long = Object.entries(was).filter(isLong);
  const short = Object.fromEntries(Object.entries(was).filter((entry) => !isLong(entry)));
  for (let tries = 1; ; tries++) {
    const { data: before } = await matching(supabase.from(table).select(), match)
      .maybeSingle()
      .throwOnError();
    const row = before as Row | null;
    if (!row && !Object.keys(was).length)
      throw new Refused({ code: 'P0002', message: 'The record was not found' });
    if (long.some(([column, value]) => !isSame(row?.[column], value))) throw new ChangedMeanwhile(row);
    // 0.1 and 0.2 make 0.30000000000000004. Once the backend has added to that, it has more digits than a number here can hold, and the row
    // would never be found by it again.
    const sums = Object.entries(add).map(([column, amount]) => [
      column,
      withoutTraces(Number(row?.[column] ?? 0) + amount),
    ]);
    const change = { ...set, ...Object.fromEntries(sums) };
    const held = Object.keys(add).map((column) => [column, row?.[column] ?? null]);
    const rows = supabase.from(table);
    const query = Object.keys(change).length ? rows.update(change) : rows.select();
    const { data } = await matching(query, { ...match, ...Object.fromEntries(held), ...short })
      .select()
      .throwOnError();
    const after = data?.[0];
    if (row && after) return { before: row, after };
    if (!row || !held.length || tries === TRIES) throw new ChangedMeanwhile(row);
  }
}

async function callOne({ procedure, arguments: args, doneIfUnsaid }: Extract<Write, { do: 'call' }>) {
  // When a connection breaks, Android sends its requests again, but none with this header (`app.config.js`). The other writes here have it
  // from `select()`.
  const request = supabase.rpc(procedure, args).setHeader('Prefer', 'return=representation');
  const { data } = await request.throwOnError();
  if ((data?.success ?? doneIfUnsaid) === true) return data;
  throw new Refused({ code: data ? 'VK400' : 'VK404', message: data?.error ?? data?.message ?? '' });
}
