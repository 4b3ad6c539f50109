import { nowIso } from '../nowIso';
import { commit, commitOrFind, pressKey } from './commit';
import { differing, isSame } from './edits';
import { ChangedMeanwhile } from './ends';
import { insert, update, type Write } from './writes';

/** An earlier press has recorded something else than the form holds now. Nothing of the new one was written. */
export class AlreadyRecorded extends Error {
  constructor(message = 'Your earlier entry was recorded. It is not what you have entered now.') {
    super(message);
  }
}

type Columns = Record<string, unknown>;

interface Entry {
  table: string;
  /** What the user has entered, as columns of the record. Without values that every press works out anew, such as a document number. */
  entered: { id: string };
  /** The columns that tell this record from the next one. When one of them was typed over, the form holds another record. */
  subject: readonly string[];
}

/**
 * Writes what a form creates, once under the record's id: its row alone, or a list of writes of which one inserts it. Answers the row,
 * and the `answers` of all writes.
 *
 * Where an earlier press has landed without an answer, that counts: the same again is a success, and what its user has corrected since
 * goes into the one record. For another record `AlreadyRecorded` is thrown, so that the user decides (`useNewRecord`).
 */
export async function commitRecord<Row extends object>(
  { table, entered, subject }: Entry,
  writes: Write[] | (() => Promise<Write[]>) = [insert(table, entered)],
): Promise<{ row: Row; answers: unknown[] }> {
  const { id, ...asked }: Columns & { id: string } = entered;
  const { answers, isEarlier } = await commitOrFind<({ id?: string } | null)[]>(id, writes);
  const row = answers.find((answer) => answer?.id === id) as Row;
  const corrected = isEarlier ? differing(row, asked) : [];
  if (!corrected.length) return { row, answers };
  if (corrected.some((column) => subject.includes(column))) throw new AlreadyRecorded();

  const pick = (from: object) =>
    Object.fromEntries(corrected.map((column) => [column, (from as Columns)[column]]));
  const set = { ...pick(asked), ...('updated_at' in row && { updated_at: nowIso() }) };
  try {
    const key = await pressKey(`correct ${table} ${id}`, pick(asked));
    const [{ after }] = await commit<[{ after: Row }]>(key, [update(table, { id }, { set, was: pick(row) })]);
    return { row: after, answers };
  } catch (error) {
    const now = error instanceof ChangedMeanwhile && (error.row as Columns | null);
    if (now && corrected.every((column) => isSame(now[column], asked[column])))
      return { row: now as Row, answers };
    throw now ? new AlreadyRecorded() : error;
  }
}
