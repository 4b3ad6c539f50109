import { nowIso } from '../nowIso';
import { commit } from './commit';
import { type Columns, changeOf, isSame, pick } from './edits';
import { Refused } from './errors';
import { type Match, update, type Write } from './writes';

interface Edit<Row> {
  table: string;
  /** Finds the one row, such as `{ id, company_id }`. */
  match: Match & { id: string };
  /** The columns that the user has edited; see `editsOf`. */
  edits: Columns;
  /**
   * Columns that the user doesn't edit and that are set with every save, such as who has saved it. `updated_at` is set without being named
   * here; a table that hasn't got it names it as undefined.
   */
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
  let known = edit.known as Columns | undefined;
  const typed = { edits, known: known && pick(known, columns) };
  const answers = await commit({ on: [table, match.id], typed }, async ({ earlier, changed }) => {
    // What the user's own earlier press has changed, although no answer came.
    const own = changeOf(match.id, earlier?.answers);
    if (changed) {
      const now = changed.row as Columns | null;
      if (!now) throw new Refused({ code: 'PGRST116', message: 'The record was not found' });
      // It is no conflict when somebody else has set a column to the same value, hasn't changed it, or has set it back.
      const isFree = (column: string) =>
        [edits, edit.known as Columns, own?.before, own?.after].some(
          (row) => row && column in row && isSame(now[column], row[column]),
        );
      if (now.id !== match.id || !columns.every(isFree)) throw changed;
      known = now;
      if (columns.every((column) => isSame(now[column], edits[column]))) return [];
    } else if (known) known = { ...known, ...own?.after };
    const set = { ...edits, updated_at: nowIso(), ...stamps };
    return [...first, update(table, match, { set, was: known ? pick(known, columns) : {} }), ...alongside];
  });
  return (changeOf(match.id, answers)?.after ?? known) as Row;
}
