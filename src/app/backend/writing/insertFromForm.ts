import { commitRecord, type Entered } from '../commit/commitRecord';
import { insert } from '../commit/writes';

export interface Typed<Row> {
  /** The columns that make it this record: a form in which one of them was typed over holds another. */
  subject: readonly (keyof Row & string)[];
  /** The columns that every try fills anew, such as the time of the save. */
  stamps?: readonly (keyof Row & string)[];
  isStep?: boolean;
}

/** Inserts the record that a form holds; see `commitRecord`. */
export const insertFromForm = async <Row extends object>(
  table: string,
  row: Record<string, unknown> & { id: string },
  typed: Typed<Row>,
): Promise<Row> => (await commitRecord<Row>(row.id, [insert(table, row)], typed as Entered)).row;
