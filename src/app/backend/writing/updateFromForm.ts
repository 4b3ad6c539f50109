import { supabase } from '../client';
import { changeTime } from './changeTime';
import { conditionalUpdate } from './conditionalUpdate';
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
 * Writes what a form's user has edited, which can always be asked for again. Throws `ChangedMeanwhile` in place of writing over
 * what somebody else has made of one of these columns since.
 */
export async function updateFromForm<Row extends Stored>(update: FormUpdate<Row>): Promise<Row> {
  const { table, match, edits, stamps, known } = update;
  const change = () =>
    ({ ...edits, ...stamps, updated_at: changeTime() }) as Partial<Row> & { updated_at: string };
  if (!known) {
    const { data } = await supabase
      .from(table)
      .update(change() as object)
      .match(match)
      .select()
      .single()
      .throwOnError();
    return data as Row;
  }

  const sent = [edits, ...(unheard.get(match.id) ?? [])];
  unheard.set(match.id, sent);
  const isOurs = (row: Columns, column: string) =>
    [known as Columns, ...sent].some((ours) => column in ours && isSame(row[column], ours[column]));
  const { after } = await conditionalUpdate<Row>({
    table,
    match,
    known,
    guard: ['updated_at'],
    change(row) {
      if (!Object.keys(edits).every((column) => isOurs(row as Columns, column))) throw new ChangedMeanwhile();
      return change();
    },
  });
  unheard.delete(match.id);
  return after;
}
