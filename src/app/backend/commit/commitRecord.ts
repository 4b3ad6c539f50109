import { nowIso } from '../nowIso';
import { always, commit } from './commit';
import { type Columns, differing, isSame, pick } from './edits';
import { AlreadyRecorded } from './errors';
import { asWorkOut, type Writes } from './send';
import { insert, update, type Write } from './writes';

interface Entry {
  table: string;
  /** What the user has entered, as columns of the record. Without values that every press works out anew, such as a document number. */
  entered: { id: string };
  /** The columns that tell this record from the next one. When one of them was typed over, the form holds another record. */
  subject: readonly string[];
  /**
   * Writes around the record that follow from what was entered, such as taking a flag from another row, or a visit's reminder. Where a
   * correction changes them, they are done anew, so they must bear repeating.
   */
  first?: Write[];
  alongside?: Write[];
}

/**
 * Creates what a form has entered, once: its row alone, or by a list of writes of which one inserts it. Answers the row, and the `answers`
 * of all writes.
 *
 * Where an earlier press has landed without an answer, what its user has corrected since goes into the one record. For another record
 * `AlreadyRecorded` is thrown, so that the user decides (`useNewRecord`).
 */
export async function commitRecord<Row extends object>(
  { table, entered, subject, first = [], alongside = [] }: Entry,
  writes: Writes = [insert(table, entered)],
): Promise<{ row: Row; answers: unknown[] }> {
  const { id, ...asked }: Columns & { id: string } = entered;
  const typed = { asked, first, alongside };
  let landed: unknown[] = [];
  const answers = await commit({ on: ['new', id], typed, counts: always }, async (meanwhile) => {
    const { earlier, changed } = meanwhile;
    if (!earlier) return [...first, ...(await asWorkOut(writes)(meanwhile)), ...alongside];
    landed = earlier.answers;
    const done = earlier.typed as typeof typed;
    const corrected = differing(done.asked, asked);
    const changedIn = (part: 'first' | 'alongside') => (isSame(done[part], typed[part]) ? [] : typed[part]);
    const row = (changed?.row ?? rowOf(id, landed)) as Columns;
    const isOthers = changed && corrected.some((column) => !isSame(row[column], asked[column]));
    if (isOthers || corrected.some((column) => subject.includes(column))) throw new AlreadyRecorded();
    const set = { ...pick(asked, corrected), ...('updated_at' in row && { updated_at: nowIso() }) };
    return [
      ...changedIn('first'),
      update(table, { id }, { set, was: pick(row, corrected) }),
      ...changedIn('alongside'),
    ];
  });
  return { row: rowOf(id, answers) as Row, answers: [...answers, ...landed] };
}

/** The record among the answers: as it was inserted, or as a correction has left it. */
const rowOf = (id: string, answers: unknown[]) =>
  (answers as (Columns | null)[])
    .map((answer) => (answer?.after ?? answer) as Columns)
    .find((row) => row?.id === id);

/** Creates something that can't be corrected once it is recorded, such as what a procedure of the backend makes, under a form's id. */
export const commitOnce = <Answers extends unknown[]>(id: string, typed: unknown, writes: Writes) =>
  commit<Answers>({ on: ['new', id], typed, counts: always }, async (meanwhile) => {
    if (meanwhile.earlier) throw new AlreadyRecorded();
    return asWorkOut(writes)(meanwhile);
  });
