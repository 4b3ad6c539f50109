import { isNoRow, messageOf } from '@/app/backend/failures';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';

export const RELATIONS = ['suppliers', 'relations'];

/** Tells the user of a failure, and answers whether the change went through: null is the user's own no. */
export async function attempt(change: () => Promise<unknown>, failure?: string): Promise<boolean> {
  try {
    return (await change()) !== null;
  } catch (error) {
    const refusal = isNoRow(error) ? 'This entry has been deleted meanwhile.' : messageOf(error, failure);
    tellFailure(error, 'Error', refusal);
    return false;
  }
}

/** The list is read again after a failure too: the change may have landed unseen, or met a colleague's. */
export async function changeRelation(change: () => Promise<unknown>, failure?: string): Promise<boolean> {
  const isDone = await attempt(change, failure);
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
