import { supabase } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';

/** The columns that are given: an empty text is not, while false and null are. */
export const given = (columns: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(columns).filter(([, value]) => value !== undefined && value !== ''));

type Match = Record<string, string>;

export async function readOne<Row>(table: string, match: Match, columns = '*'): Promise<Row> {
  const { data } = await supabase.from(table).select(columns).match(match).single().throwOnError();
  return data as Row;
}

/** A change that finds no row fails. */
export async function updateOne<Row>(table: string, match: Match, changes: object, columns = '*') {
  const { data } = await supabase
    .from(table)
    .update(changes)
    .match(match)
    .select(columns)
    .single()
    .throwOnError();
  return data as Row;
}

/** Adds a row once, also when the answer gets lost. With `columns` it is read back with the rows it refers to. */
export async function addOne<Row extends object>(table: string, row: object, columns?: string): Promise<Row> {
  const once = { id: newId(), ...row };
  const written = await insertFromForm<Row>(table, once, {
    subject: Object.keys(row) as (keyof Row & string)[],
  });
  // The row stands: a failure here would only have the caller add it again.
  return columns ? readOne<Row>(table, { id: once.id }, columns).catch(() => written) : written;
}

export async function deleteOne(table: string, match: Match): Promise<void> {
  await supabase.from(table).delete().match(match).throwOnError();
}
