import { causeOf } from '@/app/backend/failures';
import { ChangedMeanwhile } from '@/app/backend/writing/updateFromForm';
import { confirm } from '../asking/alerts';

/**
 * Saves an edit of the row that the form opened with, and asks before it replaces what somebody else has changed since. Null when
 * the user would rather not.
 */
export async function replaceIfAgreed<Row, Result>(
  what: string,
  opened: Row,
  save: (known?: Row) => Promise<Result>,
): Promise<Result | null> {
  try {
    return await save(opened);
  } catch (error) {
    if (!causeOf(error, ChangedMeanwhile)) throw error;
    const isAgreed = await confirm(
      'Changed meanwhile',
      `This ${what} was changed after you opened it. Saving yours replaces what was changed.`,
      'Save anyway',
    );
    return isAgreed ? save() : null;
  }
}
