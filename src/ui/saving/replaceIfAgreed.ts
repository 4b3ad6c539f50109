import { isSame } from '@/app/backend/commit/edits';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { causeOf } from '@/app/backend/failures';
import { confirm } from '../asking/alerts';

/**
 * Saves an edit. When somebody else has changed the same columns since the form was opened, it shows their values and asks whether to
 * replace them. Null when the user says no; nothing is saved then.
 */
export async function replaceIfAgreed<Row, Result>(
  opened: Row,
  save: (known?: Row) => Promise<Result>,
): Promise<Result | null> {
  try {
    return await save(opened);
  } catch (error) {
    const changed = causeOf(error, ChangedMeanwhile);
    if (!changed) throw error;
    const message = `${theirValues(changed)}\n\nSaving yours replaces that.`;
    return (await confirm('Changed meanwhile', message, 'Save anyway')) ? save() : null;
  }
}

/** Describes what the other person has saved: "Phone is now +971 50 123 4567." */
function theirValues({ row, write }: ChangedMeanwhile): string {
  const { was, set } = write?.do === 'update' ? write : { was: {}, set: {} };
  const now = (row ?? {}) as Record<string, unknown>;
  const ours = set as Record<string, unknown>;
  const changed = Object.entries(was)
    .filter(([column, value]) => !isSame(now[column], value) && !isSame(now[column], ours[column]))
    .map(([column]) => column);
  const sentences = changed.map((column) => `${nameOf(column)} ${saidOf(column, now[column])}.`);
  return sentences.join('\n') || 'This was changed after you opened it.';
}

function nameOf(column: string): string {
  const words = column.replace(/_id$/, '').replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}

function saidOf(column: string, value: unknown): string {
  if (value === null || value === '') return 'is now empty';
  const isReadable = !column.endsWith('_id') && typeof value !== 'object';
  return isReadable ? `is now ${value === true ? 'on' : value === false ? 'off' : value}` : 'was changed';
}
