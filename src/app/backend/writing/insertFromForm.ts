import { commitRecord } from '../commit/commitRecord';
import { insert } from '../commit/writes';

export interface Typed<Row> {
  /** The columns that make it this record: a form in which one of them was typed over holds another. */
  subject: readonly (keyof Row & string)[];
  /** The columns that every try fills anew, such as the time of the save. */
  stamps?: readonly (keyof Row & string)[];
  isStep?: boolean;
}

/** Inserts the record that a form holds; see `commitRecord`. */
export async function insertFromForm<Row extends object>(
  table: string,
  row: Record<string, unknown> & { id: string },
  { subject, stamps = [] }: Typed<Row>,
): Promise<Row> {
  const entered = Object.entries(row).filter(([column]) => !(stamps as readonly string[]).includes(column));
  return (
    await commitRecord<Row>({ table, entered: Object.fromEntries(entered) as { id: string }, subject }, [
      insert(table, row),
    ])
  ).row;
}
