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
  /** The columns that every press fills anew, such as who has saved it. */
  stamps?: Columns;
  /** What else belongs to the press, such as a request for the approval of what was edited. */
  alongside?: Write[];
  /** The row as the form read it, or the columns that must still hold. None to write over whatever stands there now. */
  known?: Partial<Row>;
  /** What has to go first, such as taking a flag from another row. */
  first?: Write[];
}

/**
 * Writes what a form's user has edited in a row, and answers the row. Where somebody else has changed one of these columns since,
 * nothing is written, and `ChangedMeanwhile` brings the row as it is now: `replaceIfAgreed` asks.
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
    // An earlier press has landed without an answer. What was edited since comes on top.
    const again = await commit<Changed<Row>[]>(await pressKey(`edit ${table} ${match.id}`), writes(after));
    return (again[first.length] as Changed<Row>).after;
  } catch (error) {
    if (!(error instanceof ChangedMeanwhile)) throw error;
    if (!error.row) throw new Refused({ code: 'PGRST116', message: 'The record was not found' });
    const now = error.row as Row & Columns;
    if (now.id !== match.id) throw error;
    if (isThere(now)) return now;
    // What somebody else has changed to the same, or not at all, is no conflict.
    const isFree = (column: string) =>
      isSame(now[column], edits[column]) ||
      (!!known && column in known && isSame(now[column], (known as Columns)[column]));
    if (!Object.keys(edits).every(isFree)) throw error;
    return commitEdits<Row>({ ...edit, known: now });
  }
}
