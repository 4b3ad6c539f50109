import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { type Changed, remove, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';

/** Without the columns that are undefined or an empty text. */
export const withoutEmpty = (columns: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(columns).filter(([, value]) => value !== undefined && value !== ''));

type Match = Record<string, string>;

export async function readOne<Row>(table: string, match: Match, columns = '*'): Promise<Row> {
  const { data } = await supabase.from(table).select(columns).match(match).single().throwOnError();
  return data as Row;
}

/** Changes the one row; a change that finds none fails. With `columns` it is read back with the rows it refers to. */
export async function updateOne<Row>(table: string, match: Match, set: object, columns?: string) {
  const [{ after }] = await commit<[Changed<Row>]>(newId(), [update(table, match, { set })]);
  return withOthers(after, table, match, columns);
}

export async function addOne<Row extends object>(table: string, given: object, columns?: string) {
  const entered = { id: newId(), ...given };
  const { row } = await commitRecord<Row>({ table, entered, subject: Object.keys(given) });
  return withOthers(row, table, { id: entered.id }, columns);
}

/**
 * Reads the stored row again with the rows it refers to. When that fails, the plain row is answered: a thrown error would make
 * the caller store it again.
 */
const withOthers = <Row>(row: Row, table: string, match: Match, columns?: string): Promise<Row> | Row =>
  columns ? readOne<Row>(table, match, columns).catch(() => row) : row;

export async function deleteOne(table: string, match: Match): Promise<void> {
  await commit(newId(), [remove(table, match)]);
}
