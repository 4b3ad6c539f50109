import { isNoRow, messageOf } from '@/app/backend/failures';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';

export const RELATIONS = ['suppliers', 'relations'];

/**
 * Runs a change and tells the user when it fails. Answers whether it was made; a change answers null when the user has declined
 * a question.
 */
export async function tryChange(change: () => Promise<unknown>, failure?: string): Promise<boolean> {
  try {
    return (await change()) !== null;
  } catch (error) {
    const refusal = isNoRow(error) ? 'This entry has been deleted meanwhile.' : messageOf(error, failure);
    tellFailure(error, 'Error', refusal);
    return false;
  }
}

/**
 * Runs a change and reads the lists of all tabs again. After a failure too, since the change may have been stored without an
 * answer, or a colleague's came first.
 */
export async function changeRelation(change: () => Promise<unknown>, failure?: string): Promise<boolean> {
  const isDone = await tryChange(change, failure);
  void readAgain(RELATIONS);
  return isDone;
}

export async function askToRemove(
  title: string,
  question: string,
  remove: () => Promise<unknown>,
  yes = 'Delete',
) {
  if (await confirm(title, question, yes, 'destructive')) await changeRelation(remove);
}
