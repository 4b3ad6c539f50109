import { supabase } from '../client';
import { isMissingTable } from '../failures';
import { findNotedChange, readNote } from './notedChanges';
import type { LandedChange } from './records';

interface Remembered<Row> {
  id: string;
  old_values: Partial<Row> | null;
  new_row: Row | null;
}

const remembered = () => supabase.from('landed_changes').select('id, old_values, new_row');

const asLanded = <Row>({ id, old_values, new_row }: Remembered<Row>): LandedChange<Row> | null =>
  new_row && { id, before: old_values && { ...new_row, ...old_values }, after: new_row };

async function readRemembered<Row>(id: string): Promise<Remembered<Row> | null> {
  const { data, error } = await remembered().eq('id', id).maybeSingle().retry(true);
  if (error && !isMissingTable(error)) throw error;
  return data;
}

/** The change if it has landed by now. It may still be on its way: before taking anything back, use `withdrawChange`. */
export async function findChange<Row>(id: string): Promise<LandedChange<Row> | null> {
  const note = await readNote<Row>(id);
  if (note) return findNotedChange(id, note);
  const change = await readRemembered<Row>(id);
  return change && asLanded(change);
}

/** For the sender of a change: throws when it was withdrawn, since sending it again is of no use. */
export async function landedOrNull<Row>(id: string): Promise<LandedChange<Row> | null> {
  const note = await readNote<Row>(id);
  if (note) return findNotedChange(id, note);
  const change = await readRemembered<Row>(id);
  if (change && !change.new_row) throw new Error('This change was given up. Please try again.');
  return change && asLanded(change);
}

/**
 * Decides for good what became of a change: answers it when it has landed, and otherwise null, after which it never can. What
 * is taken back on this answer was really made.
 */
export async function withdrawChange<Row>(id: string): Promise<LandedChange<Row> | null> {
  const { error } = await supabase.from('landed_changes').upsert({ id }, { ignoreDuplicates: true });
  if (error && !isMissingTable(error)) throw error;
  return findChange<Row>(id);
}

/** The changes that were made to a row under an id, oldest first. None on a backend that doesn't remember them. */
export async function changesOfRow<Row>(table: string, rowId: string): Promise<LandedChange<Row>[]> {
  const { data, error } = await remembered()
    .match({ table_name: table, row_id: rowId })
    .order('position')
    .retry(true);
  if (error && !isMissingTable(error)) throw error;
  return (data ?? []).flatMap((change) => asLanded<Row>(change) ?? []);
}
