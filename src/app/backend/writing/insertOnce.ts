import { supabase } from '../client';
import { isDuplicate, isOutcomeUnknown, messageOf } from '../failures';

interface WithId {
  /** Made on the phone with `newId()`. */
  id: string;
}

interface Persistence {
  /** Sends rows that turn out not to be there once more. Without it their loss is a failure, for the user to decide. */
  resend?: boolean;
}

/** A field that is undefined takes the column's default, as one that isn't there. */
const LEFT_OUT = { defaultToNull: false };

/** The answer got lost, and so did the look for the rows: nobody knows whether they were written. */
export class PerhapsWritten extends Error {}

/**
 * Inserts a row that must not get lost or exist twice, and answers it as written. It carries its own id: when the answer gets
 * lost, or the row is sent again, a row that is there under this id is the answer. Throws the backend's refusal, and
 * `PerhapsWritten` when the look for the row fails too; after any other failure the row doesn't exist. What a user has typed
 * goes through `insertFromForm`.
 */
export async function insertOnce<Row>(table: string, row: WithId, persistence?: Persistence): Promise<Row> {
  const [written] = await insertAllOnce<Row>(table, [row], persistence);
  return written as Row;
}

/** The same for several rows, which are written all or none. */
export const insertAllOnce = async <Row>(table: string, rows: WithId[], persistence?: Persistence) =>
  (await insertOrFind<Row>(table, rows, persistence)).rows;

/** Tells when the rows were found: after a lost answer, or as duplicates of an earlier try's. */
export async function insertOrFind<Row>(
  table: string,
  rows: WithId[],
  { resend = false }: Persistence = {},
): Promise<{ rows: Row[]; found?: 'lost' | 'duplicate' }> {
  try {
    const { data } = await supabase.from(table).insert(rows, LEFT_OUT).select().throwOnError();
    return { rows: data as Row[] };
  } catch (error) {
    const isLost = isOutcomeUnknown(error);
    if (!isLost && !isDuplicate(error)) throw error;
    const written = await find<Row>(table, rows);
    if (written.length === rows.length) return { rows: written, found: isLost ? 'lost' : 'duplicate' };
    if (isLost && resend) return insertOrFind<Row>(table, rows);
    throw error;
  }
}

async function find<Row>(table: string, rows: WithId[]): Promise<Row[]> {
  const ids = rows.map(({ id }) => id);
  const { data, error } = await supabase.from(table).select().in('id', ids).retry(true);
  if (error) throw new PerhapsWritten(messageOf(error), { cause: error });
  return data as Row[];
}
