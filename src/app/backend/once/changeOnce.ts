import { supabase } from '../client';
import { isDuplicate, isMissingColumn, isOutcomeUnknown, isPassing, RowBusy } from '../failures';
import { pauseBeforeTry } from '../pause';
import { type ConditionalUpdate, readRow, TRIES, writeGuarded } from '../writing/conditionalUpdate';
import { landedOrNull } from './landedChanges';
import { changeWithNote, insertWithNote } from './notedChanges';
import type { Changed } from './records';

/** How often a request without an answer goes out before the caller hears of it. */
const SENDS = 3;

/**
 * Changes money or stock exactly once, however often it is asked for under the same id, by whichever phone, and whoever else
 * changes the row meanwhile:
 *
 *     const { before, after } = await changeOnce<Stock>(derivedId(receiptId, `stock ${lineId}`), {
 *       table: 'warehouse_stock',
 *       match: { id },
 *       guard: ['quantity_on_hand'],
 *       change: (stock) => ({ quantity_on_hand: stock.quantity_on_hand + 2 }),
 *     });
 *
 * The table needs `select remember_changes('warehouse_stock');`. Answers the row around the change, also when that landed long
 * ago (generated columns are then null). After a failure that `isPassing` it may have landed: ask again, or `withdrawChange`.
 */
export async function changeOnce<Row extends object>(
  id: string,
  update: ConditionalUpdate<Row>,
): Promise<Changed<Row>> {
  for (let tries = 0, lost = 0; tries < TRIES; tries++) {
    if (tries) await pauseBeforeTry(tries);
    let isSent = false;
    try {
      const before = await readRow<Row>(update.table, update.match);
      if (!('change_id' in before)) return await changeWithNote(id, update);
      const change = { ...update.change(before), change_id: id };
      isSent = true;
      const after = await writeGuarded(update, before as Row, change);
      if (after) return { before, after };
    } catch (error) {
      if (!isSent && isPassing(error)) throw error;
      // A refusal too may come of the change having landed: the stock is gone, the status is another.
      const landed = await landedOrNull<Row>(id);
      if (landed) return landed as Changed<Row>;
      if (!isSent || !isOutcomeUnknown(error) || ++lost === SENDS) throw error;
    }
  }
  throw new RowBusy();
}

/**
 * Inserts a row as a change with an id, for a row that others follow from: unlike with `insertOnce`, the insert can be withdrawn,
 * and a row that somebody else wrote under the same row id is a duplicate. The rows `alongside` are written with it or not at all.
 */
export async function insertAsChange<Row>(
  id: string,
  table: string,
  row: { id: string },
  alongside: object[] = [],
): Promise<Row> {
  for (let sends = 1; ; sends++) {
    const { data, error } = await supabase
      .from(table)
      .insert([{ ...row, change_id: id }, ...alongside], { defaultToNull: false })
      .select();
    if (!error) return data[0];
    if (isMissingColumn(error)) return insertWithNote<Row>(id, table, row, alongside);
    if (!isOutcomeUnknown(error) && !isDuplicate(error)) throw error;
    const landed = await landedOrNull<Row>(id);
    if (landed) return landed.after;
    if (isDuplicate(error) || sends === SENDS) throw error;
  }
}
