import { supabase } from '../client';
import { insertOnce } from './insertOnce';

/**
 * `insertOnce` for a form that stays open after a failure. Where an earlier try has landed unseen and the form was edited
 * since, the row takes what the form holds now. Times are not compared.
 */
export async function insertAsEdited<Row extends object>(
  table: string,
  row: { id: string } & Record<string, unknown>,
): Promise<Row> {
  const written = await insertOnce<Row>(table, row);
  const isEdited = Object.entries(written).some(
    ([column, stored]) =>
      row[column] !== undefined &&
      JSON.stringify(row[column]) !== JSON.stringify(stored) &&
      !column.endsWith('_at'),
  );
  if (!isEdited) return written;
  const { data } = await supabase.from(table).update(row).eq('id', row.id).select().single().throwOnError();
  return data as Row;
}
