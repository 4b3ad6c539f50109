import { fallBackOn, isDuplicate, isMissingColumn } from '../failures';
import { pauseBeforeTry } from '../pause';
import { insertFromForm, type Typed } from './insertFromForm';
import { insertOnce } from './insertOnce';

const TRIES = 25;

type Numbered = { id: string; [column: string]: unknown };

export interface Entered<Row> extends Typed<Row> {
  /** The head of a record of several writes: until it has landed, `withdrawChange` keeps it from doing so. */
  changeId?: string;
}

/**
 * Inserts a document once, under the number that it brings in `column`. When somebody took that meanwhile, `drawAnother` is
 * asked; it may throw to refuse. What a form's user has `entered` follows the rules of `insertFromForm`.
 */
export async function insertRenumbering<Row extends object>(
  table: string,
  column: string,
  row: Numbered,
  drawAnother?: () => Promise<string>,
  entered?: Entered<Row>,
): Promise<Row> {
  const insert = entered
    ? enter<Row>(table, column, entered)
    : (sent: Numbered) => insertOnce<Row>(table, sent, { resend: true });
  for (let tries = 1, sent = row; ; tries++) {
    try {
      return await insert(sent);
    } catch (error) {
      if (!drawAnother || !isDuplicate(error) || tries === TRIES) throw error;
      await pauseBeforeTry(tries);
      sent = { ...row, [column]: await drawAnother() };
    }
  }
}

function enter<Row extends object>(
  table: string,
  column: string,
  { subject, stamps = [], changeId }: Entered<Row>,
) {
  const typed: Typed<Row> = {
    subject,
    stamps: [...stamps, column, 'change_id'] as (keyof Row & string)[],
    isStep: !!changeId,
  };
  const plainly = (sent: Numbered) => insertFromForm<Row>(table, sent, typed);
  if (!changeId) return plainly;
  return (sent: Numbered) =>
    // A backend may remember no changes.
    plainly({ ...sent, change_id: changeId }).catch(fallBackOn(isMissingColumn, () => plainly(sent)));
}
