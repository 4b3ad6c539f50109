import { commit } from '../commit/commit';
import { insert } from '../commit/writes';

interface WithId {
  id: string;
}

/** The answer got lost, and so did the look for the rows: nobody knows whether they were written. */
export class PerhapsWritten extends Error {}

export async function insertOnce<Row>(table: string, row: WithId, _?: { resend?: boolean }): Promise<Row> {
  const [written] = await commit<[Row]>(row.id, [insert(table, row)]);
  return written;
}

/** The same for several rows, which are written all or none. */
export const insertAllOnce = <Row>(table: string, rows: WithId[], _?: { resend?: boolean }) =>
  rows.length
    ? commit<Row[]>(
        (rows[0] as WithId).id,
        rows.map((row) => insert(table, row)),
      )
    : Promise.resolve([]);
