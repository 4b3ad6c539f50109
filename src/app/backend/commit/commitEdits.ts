import { nowIso } from '../nowIso';
import { commit, commitOrFind, pressKey } from './commit';
import { isSame } from './edits';
import { ChangedMeanwhile, Refused } from './ends';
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
  const { table, match, edits, stamps, alongside = [], known, first = [] } = edit;
  const pick = (row: object) =>
    Object.fromEntries(Object.keys(edits).map((column) => [column, (row as Columns)[column]]));
  const writes = (read?: object) => [
    ...first,
    update(table, match, {
      set: { ...edits, ...stamps, updated_at: nowIso() },
      was: read ? pick(read) : {},
    }),
    ...alongside,
  ];
  const isThere = (row: object) =>
    Object.keys(edits).every((column) => isSame((row as Columns)[column], edits[column]));
  try {
    const { answers, isEarlier } = await commitOrFind<Changed<Row>[]>(
      await pressKey(`edit ${table} ${match.id}`),
      writes(known),
    );
    const { after } = answers[first.length] as Changed<Row>;
    if (!isEarlier || isThere(after)) return after;
    // An earlier press got no answer but was saved. What the user has edited since is saved on top of it.
    const again = await commit<Changed<Row>[]>(await pressKey(`edit ${table} ${match.id}`), writes(after));
    return (again[first.length] as Changed<Row>).after;
  } catch (error) {
    if (!(error instanceof ChangedMeanwhile)) throw error;
    if (!error.row) throw new Refused({ code: 'PGRST116', message: 'The record was not found' });
    const now = error.row as Row & Columns;
    if (now.id !== match.id) throw error;
    if (isThere(now)) return now;
    // It is no conflict when somebody else has set a column to the same value or hasn't changed it.
    const isFree = (column: string) =>
      isSame(now[column], edits[column]) ||
      (!!known && column in known && isSame(now[column], (known as Columns)[column]));
    if (!Object.keys(edits).every(isFree)) throw error;
    return commitEdits<Row>({ ...edit, known: now });
  }
}
