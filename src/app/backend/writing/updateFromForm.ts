import { RowBusy } from '../failures';
import { changeTime } from './changeTime';
import { readRow, writeGuarded } from './conditionalUpdate';
import { isSame } from './edits';

/** Somebody else has changed what was to be changed. Nothing has been written. */
export class ChangedMeanwhile extends Error {
  constructor(message = 'This was changed by somebody else') {
    super(message);
  }
}

type Stored = { updated_at?: string | null };
type Columns = Record<string, unknown>;

/** What went out for a row and may have landed unheard. */
const unheard = new Map<string, Columns[]>();

interface FormUpdate<Row> {
  table: string;
  /** Finds the one row, such as `{ id, company_id }`. */
  match: { id: string; [column: string]: string };
  /** The columns that the user has edited; see `editsOf`. */
  edits: Columns;
  /** The columns that every try fills anew, such as who has saved it. */
  stamps: Columns;
  /** The row as the form read it. None to write over whatever stands there now. */
  known?: Row;
}

/**
 * Writes what a form's user has edited. After a lost answer, which is told at once, the same can be asked for again. Throws
 * `ChangedMeanwhile` in place of writing over what somebody else has made of one of these columns since.
 */
export async function updateFromForm<Row extends Stored>(update: FormUpdate<Row>): Promise<Row> {
  const { table, match, edits, stamps, known } = update;
  const sent = [edits, ...(unheard.get(match.id) ?? [])];
  unheard.set(match.id, sent);
  /** Writes the row while it still is as it was read, or however it is. */
  const write = (row?: Row) =>
    writeGuarded<Row>({ table, match, guard: row ? ['updated_at'] : [] }, row ?? ({} as Row), {
      ...edits,
      ...stamps,
      updated_at: changeTime(),
    } as Partial<Row> & { updated_at: string });

  let written = await write(known);
  if (!written) {
    const row = await readRow<Row & Columns>(table, match);
    const isOurs = (column: string) =>
      [known as Columns, ...sent].some((ours) => column in ours && isSame(row[column], ours[column]));
    if (known && !Object.keys(edits).every(isOurs)) throw new ChangedMeanwhile();
    written = await write(row);
  }
  if (!written) throw new RowBusy();
  unheard.delete(match.id);
  return written;
}
