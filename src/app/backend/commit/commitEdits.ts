import { nowIso } from '../nowIso';
import { commit } from './commit';
import { rowOf } from './commitRecord';
import { isSame, pick } from './edits';
import { Refused } from './ends';
import { type Changed, type Match, update, type Write } from './writes';

type Columns = Record<string, unknown>;

interface Edit<Row> {
  table: string;
  /** Finds the one row, such as `{ id, company_id }`. */
  match: Match & { id: string };
  /** The columns that the user has edited; see `editsOf`. */
  edits: Columns;
  /** Columns that the user doesn't edit and that are set with every save, such as who has saved it. */
  stamps?: Columns;
  /** Writes to be done together with the edit, such as a request for approval. */
  alongside?: Write[];
  /** The row as the form has read it, or those of its columns that must be unchanged. Without it, whatever is stored now is overwritten. */
  known?: Partial<Row>;
  /** Writes that must come before the edit, such as clearing a flag on another row. */
  first?: Write[];
}

/**
 * Saves the columns that the user has edited in a form, and answers the row. When somebody else has changed one of them since, nothing is
 * written and `ChangedMeanwhile` is thrown with the row as it is now; `replaceIfAgreed` then asks the user.
 */
export async function commitEdits<Row extends object>(edit: Edit<Row>): Promise<Row> {
  const { table, match, edits, stamps, alongside = [], first = [] } = edit;
  const columns = Object.keys(edits);
  // As the form has read the row, or as an earlier press of its user has left it.
  let known = edit.known as Columns | undefined;
  const typed = { edits, known: known && pick(known, columns) };
  const answers = await commit({ on: [table, match.id], typed }, async ({ earlier, changed }) => {
    if (changed) {
      const now = changed.row as Columns | null;
      if (!now) throw new Refused({ code: 'PGRST116', message: 'The record was not found' });
      // It is no conflict when somebody else has set a column to the same value, hasn't changed it, or has set it back.
      const unheard = (earlier?.answers as Changed<Columns>[] | undefined)?.find(
        (change) => change?.after?.id === match.id,
      );
      const isFree = (column: string) =>
        [edits, known, edit.known as Columns, unheard?.before].some(
          (row) => row && column in row && isSame(now[column], row[column]),
        );
      if (now.id !== match.id || !columns.every(isFree)) throw changed;
      known = now;
      if (columns.every((column) => isSame(now[column], edits[column]))) return [];
    } else if (known && earlier) known = { ...known, ...rowOf(match.id, earlier.answers) };
    const set = { ...edits, ...stamps, updated_at: nowIso() };
    return [...first, update(table, match, { set, was: known ? pick(known, columns) : {} }), ...alongside];
  });
  const change = answers[first.length] as Changed<Row> | undefined;
  return change?.after ?? (known as Row);
}
