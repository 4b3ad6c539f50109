import { supabase } from '../client';
import { isOutcomeUnknown, RowBusy } from '../failures';
import { pauseBeforeTry } from '../pause';
import { isChangedAt } from './changeTime';

export const TRIES = 20;

type Change<Row> = Partial<Row> & { updated_at?: string };

export interface ConditionalUpdate<Row> {
  table: string;
  /** Finds the one row, such as `{ id, company_id }`. */
  match: Record<string, string>;
  /** The columns that the change is worked out from. The row is written only while they still hold what was read. */
  guard: (keyof Row & string)[];
  /** The new values, worked out from the row as it is now. Runs again for every try; may throw to refuse. */
  change: (row: Row) => Change<Row>;
}

/**
 * Changes a row that others may be changing at the same moment, and loses nobody's change. Money and stock go through
 * `changeOnce`, which can also be sent again.
 *
 * Answers the row as it was and as it is after the try that landed. Throws when there is no such row (`isNoRow`), when the
 * backend refuses, when others keep changing the row, and when the answer got lost and nobody can tell what became of the
 * change. A change that sets `updated_at` can be told: the row is looked at, and only one that didn't land is sent again.
 */
export async function conditionalUpdate<Row extends object & { updated_at?: string | null }>(
  update: ConditionalUpdate<Row>,
  beforeWrite?: (before: Row, change: Change<Row>) => Promise<void>,
): Promise<{ before: Row; after: Row }> {
  let lost: { before: Row; at: string; error?: unknown } | undefined;
  for (let tries = 0; tries < TRIES; tries++) {
    if (tries) await pauseBeforeTry(tries);
    const before = await readRow<Row>(update.table, update.match);
    if (lost) {
      if (isChangedAt(before, lost.at)) return { before: lost.before, after: before };
      if (lost.error && !isChangedAt(before, lost.before.updated_at)) throw lost.error;
      // It may still be on its way. Then it lands before the next one or not at all, and is known by its time.
      lost.error = undefined;
    }
    const change = update.change(before);
    await beforeWrite?.(before, change);
    try {
      const after = await writeGuarded(update, before, change);
      if (after) return { before, after };
    } catch (error) {
      if (!change.updated_at || !isOutcomeUnknown(error)) throw error;
      lost = { before, at: change.updated_at, error };
    }
  }
  throw lost?.error ?? new RowBusy();
}

export async function readRow<Row>(table: string, match: Record<string, string>): Promise<Row> {
  const { data } = await supabase.from(table).select().match(match).single().retry(true).throwOnError();
  return data as Row;
}

/** The row as written, or null when it no longer was as it had been read. */
export async function writeGuarded<Row extends object>(
  update: Pick<ConditionalUpdate<Row>, 'table' | 'match' | 'guard'>,
  before: Row,
  change: Change<Row>,
) {
  let query = supabase
    .from(update.table)
    .update(change as object)
    .match(update.match);
  for (const column of update.guard as string[]) {
    const value = (before as Record<string, unknown>)[column] ?? null;
    query = value === null ? query.is(column, null) : query.eq(column, value);
  }
  const { data } = await query.select().throwOnError();
  return (data[0] as Row | undefined) ?? null;
}
