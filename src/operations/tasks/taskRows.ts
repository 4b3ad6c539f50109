import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { type Changed, insert, remove, update } from '@/app/backend/commit/writes';

/** Without the columns that are undefined or an empty text. */
export const withoutEmpty = (columns: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(columns).filter(([, value]) => value !== undefined && value !== ''));

type Match = Record<string, string> & { id: string };

export async function readOne<Row>(table: string, match: Match, columns = '*'): Promise<Row> {
  const { data } = await supabase.from(table).select(columns).match(match).single().throwOnError();
  return data as Row;
}

interface Options {
  /** Reads the row back with the rows that it refers to. */
  columns?: string;
  /** Columns that are worked out at each try. */
  derived?: () => object | Promise<object>;
}

/** Changes the one row; a change that finds none fails. */
export async function updateOne<Row>(
  table: string,
  match: Match,
  typed: object,
  { columns, derived }: Options = {},
) {
  const [{ after }] = await commit<[Changed<Row>]>({ on: [table, match.id], typed }, async () => [
    update(table, match, { set: { ...typed, ...(await derived?.()) } }),
  ]);
  return withOthers(after, table, match, columns);
}

export async function addOne<Row extends { id: string }>(
  table: string,
  typed: Record<string, unknown> & { id?: string },
  { columns, derived }: Options = {},
) {
  const press = { on: ['new', typed.id ?? table], typed, counts: always } as const;
  const [row] = await commit<[Row]>(press, async () => [insert(table, { ...typed, ...(await derived?.()) })]);
  return withOthers(row, table, { id: row.id }, columns);
}

/**
 * Reads the stored row again with the rows it refers to. When that fails, the plain row is answered: a thrown error would make
 * the caller store it again.
 */
const withOthers = <Row>(row: Row, table: string, match: Match, columns?: string): Promise<Row> | Row =>
  columns ? readOne<Row>(table, match, columns).catch(() => row) : row;

export async function deleteOne(table: string, match: Match): Promise<void> {
  await commit({ on: [table, match.id], typed: 'delete' }, [remove(table, match)]);
}
