import { supabase } from '../client';
import { isPassing } from '../failures';
import { ChangedMeanwhile, PartlyRecorded, Refused } from './ends';
import type { Filling, SentWrite } from './wire';
import type { Match } from './writes';

type Row = Record<string, unknown>;
type Answers = Record<string, unknown>;

/**
 * Does the writes one request after another, for a project without `backend/additions.sql`. Such a project can neither undo a write nor
 * recognise a repeated one. So once something may have been written nothing is repeated, and the user is told to check.
 */
export async function oneByOne(writes: SentWrite[]): Promise<Answers> {
  console.warn(
    'The backend lacks commit_writes. Run backend/additions.sql, so that nothing is written by halves.',
  );
  const answers: Answers = {};
  const progress = { isWritten: false };
  try {
    await writeAll(writes, answers, progress);
  } catch (error) {
    if (progress.isWritten) throw new PartlyRecorded(error);
    throw error;
  }
  return answers;
}

async function writeAll(writes: SentWrite[], answers: Answers, progress: { isWritten: boolean }) {
  for (const write of writes) {
    if (write.do === 'group') {
      const refused = await writeAll(write.writes, answers, progress).then(
        () => null,
        (error) => {
          if (isPassing(error) || error instanceof ChangedMeanwhile) throw error;
          return { message: String(error.message) };
        },
      );
      answers[write.number] = { refused };
      continue;
    }
    try {
      answers[write.number] = await writeOne(withAnswers(write, answers));
      if (!changesNothing(write)) progress.isWritten = true;
    } catch (error) {
      // Without an answer the write may have been done.
      if (isPassing(error) && !changesNothing(write)) progress.isWritten = true;
      throw error;
    }
  }
}

/** Whether the write changes nothing and only checks a row. */
const changesNothing = (write: SentWrite) =>
  write.do === 'absent' ||
  (write.do === 'update' && !Object.keys(write.set).length && !Object.keys(write.add).length);

function withAnswers<Write extends SentWrite>(write: Write, answers: Answers): Write {
  const find = (path: string[]) =>
    path.reduce<unknown>((value, key) => (value as Row | null)?.[key], answers);
  const filled = structuredCopy(write);
  for (const reference of write.references ?? []) {
    const value = 'answer' in reference ? find(reference.answer) : textOf(reference, find);
    const at = [...reference.at];
    const last = at.pop() as string;
    (at.reduce<unknown>((inner, key) => (inner as Row)[key], filled) as Row)[last] = value;
  }
  return filled;
}

const structuredCopy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value));

const textOf = ({ text }: Extract<Filling, { text: unknown }>, find: (path: string[]) => unknown) =>
  text.map((part) => (typeof part === 'string' ? part : (find(part) ?? ''))).join('');

async function writeOne(write: Exclude<SentWrite, { do: 'group' }>): Promise<unknown> {
  if (write.do === 'call') return callOne(write.procedure, write.arguments);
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

interface Filtered {
  is(column: string, value: null): this;
  in(column: string, values: unknown[]): this;
  eq(column: string, value: unknown): this;
}

function matching<Query>(query: Query, match: Match): Query {
  let filtered = query as Filtered;
  for (const [column, value] of Object.entries(match)) {
    if (value === null) filtered = filtered.is(column, null);
    else if (Array.isArray(value)) filtered = filtered.in(column, value);
    else filtered = filtered.eq(column, value);
  }
  return filtered as Query;
}

const TRIES = 20;

/** Writes the row only while the columns that matter still hold what they held. */
async function updateOne({ table, match, set, add, was }: Extract<SentWrite, { do: 'update' }>) {
  for (let tries = 1; ; tries++) {
    const { data: before } = await matching(supabase.from(table).select(), match)
      .maybeSingle()
      .throwOnError();
    const row = before as Row | null;
    const sums = Object.entries(add).map(([column, amount]) => [column, Number(row?.[column] ?? 0) + amount]);
    const change = { ...set, ...Object.fromEntries(sums) };
    const guards = {
      ...Object.fromEntries(Object.keys(add).map((column) => [column, row?.[column] ?? null])),
      ...was,
    };
    const rows = supabase.from(table);
    const query = Object.keys(change).length ? rows.update(change) : rows.select();
    const { data } = await matching(query, { ...match, ...guards })
      .select()
      .throwOnError();
    const after = data?.[0];
    if (row && after) return { before: row, after };
    if (!row || !Object.keys(add).length || tries === TRIES) throw new ChangedMeanwhile(row);
  }
}

async function callOne(procedure: string, args: object) {
  const { data } = await supabase.rpc(procedure, args).throwOnError();
  if ((data as { success?: unknown } | null)?.success === false) {
    const { error, message, code } = data as Record<string, string>;
    throw new Refused({
      code: 'VK400',
      message: error ?? message ?? code ?? 'Refused',
      details: JSON.stringify(data),
    });
  }
  return data;
}
