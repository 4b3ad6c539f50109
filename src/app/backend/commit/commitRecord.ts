import { newId } from '../ids';
import { nowIso } from '../nowIso';
import { commit, commitOrFind } from './commit';
import { differing, isSame } from './edits';
import { ChangedMeanwhile } from './ends';
import { update, type Write } from './writes';

/** An earlier press has recorded something else than the form holds now. Nothing of the new one was written. */
export class AlreadyRecorded extends Error {
  constructor(message = 'Your earlier entry was recorded. It is not what you have entered now.') {
    super(message);
  }
}

type Columns = Record<string, unknown>;

export interface Entered {
  /** The columns that make it this record: where one of them is another by now, the form holds another record. */
  subject: readonly string[] | ((row: Columns) => readonly string[]);
  /** The columns that every press fills anew, such as a drawn number. */
  stamps?: readonly string[];
}

/**
 * Writes what a form creates, once under the record's id. One of the writes inserts the record; `answers` are those of all.
 *
 * Where an earlier press has landed without an answer, it counts: the same again is a success, and what its user has corrected since
 * goes into the one record. For another record `AlreadyRecorded` is thrown, so that the user decides.
 */
export async function commitRecord<Row extends object>(
  id: string,
  writes: Write[] | (() => Promise<Write[]>),
  { subject, stamps = [] }: Entered,
): Promise<{ row: Row; answers: unknown[] }> {
  const committed = await commitOrFind<({ id?: string } | null)[]>(id, writes);
  const { answers } = committed;
  const landed = answers.find((answer) => answer?.id === id) as Row;
  const head = committed.writes.find((write) => write.do === 'insert' && (write.row as Columns).id === id);
  if (!committed.isEarlier || head?.do !== 'insert') return { row: landed, answers };

  const asked = head.row as Columns;
  const isStamp = (column: string) => ['created_at', 'updated_at', ...stamps].includes(column);
  const corrected = differing(landed, asked).filter((column) => !isStamp(column));
  if (!corrected.length) return { row: landed, answers };
  const identity = typeof subject === 'function' ? subject(asked) : subject;
  if (corrected.some((column) => identity.includes(column))) throw new AlreadyRecorded();

  const pick = (row: object) =>
    Object.fromEntries(corrected.map((column) => [column, (row as Columns)[column]]));
  const stamp = 'updated_at' in landed && { updated_at: nowIso() };
  const correction = update(head.table, { id }, { set: { ...pick(asked), ...stamp }, was: pick(landed) });
  try {
    const [{ after }] = await commit<[{ after: Row }]>(newId(), [correction]);
    return { row: after, answers };
  } catch (error) {
    const now = error instanceof ChangedMeanwhile && (error.row as Columns | null);
    if (now && corrected.every((column) => isSame(now[column], asked[column])))
      return { row: now as Row, answers };
    throw now ? new AlreadyRecorded() : error;
  }
}
