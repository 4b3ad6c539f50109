import { supabase } from '../client';
import { isPassing } from '../failures';
import { ChangedMeanwhile, PartlyRecorded, Refused } from './ends';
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
  let isWritten = false;

  async function writeAll(list: Write[]) {
    for (const write of list) {
      if (write.do === 'group') {
        const refused = await writeAll(write.writes).then(
          () => null,
          (error) => {
            if (isPassing(error) || error instanceof ChangedMeanwhile) throw error;
            return { message: String(error.message) };
          },
        );
        answers.set(write, { refused });
        continue;
      }
      try {
        answers.set(write, await writeOne(withAnswers(write, answers)));
        isWritten ||= !changesNothing(write);
      } catch (error) {
        // Without an answer the write may have been done.
        isWritten ||= isPassing(error) && !changesNothing(write);
        throw error;
      }
    }
  }
  try {
    await writeAll(writes);
  } catch (error) {
    throw isWritten ? new PartlyRecorded(error) : error;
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

/** Whether the write changes nothing and only checks a row. */
const changesNothing = (write: Write) =>
  write.do === 'absent' ||
  (write.do === 'update' && !Object.keys(write.set).length && !Object.keys(write.add).length);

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
  for (let tries = 1; ; tries++) {
    const { data: before } = await matching(supabase.from(table).select(), match)
      .maybeSingle()
      .throwOnError();
    const row = before as Row | null;
    const sums = Object.entries(add).map(([column, amount]) => [column, Number(row?.[column] ?? 0) + amount]);
    const change = { ...set, ...Object.fromEntries(sums) };
    const held = Object.keys(add).map((column) => [column, row?.[column] ?? null]);
    const rows = supabase.from(table);
    const query = Object.keys(change).length ? rows.update(change) : rows.select();
    const { data } = await matching(query, { ...match, ...Object.fromEntries(held), ...was })
      .select()
      .throwOnError();
    const after = data?.[0];
    if (row && after) return { before: row, after };
    if (!row || !held.length || tries === TRIES) throw new ChangedMeanwhile(row);
  }
}

async function callOne({ procedure, arguments: args, doneIfUnsaid }: Extract<Write, { do: 'call' }>) {
  const { data } = await supabase.rpc(procedure, args).throwOnError();
  if ((data?.success ?? doneIfUnsaid) === true) return data;
  throw new Refused({ code: data ? 'VK400' : 'VK404', message: data?.error ?? data?.message ?? '' });
}
