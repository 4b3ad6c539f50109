import { isDuplicate } from '../failures';
import { pauseBeforeTry } from '../pause';
import { insertOnce } from './insertOnce';

const TRIES = 25;

/**
 * Inserts a document once, under the number that it brings in `column`. When somebody took that meanwhile, `drawAnother` is
 * asked; it may throw to refuse.
 */
export async function insertRenumbering<Row>(
  table: string,
  column: string,
  row: { id: string; [column: string]: unknown },
  drawAnother?: () => Promise<string>,
): Promise<Row> {
  for (let tries = 1, sent = row; ; tries++) {
    try {
      return await insertOnce<Row>(table, sent, { resend: true });
    } catch (error) {
      if (!drawAnother || !isDuplicate(error) || tries === TRIES) throw error;
      await pauseBeforeTry(tries);
      sent = { ...row, [column]: await drawAnother() };
    }
  }
}
