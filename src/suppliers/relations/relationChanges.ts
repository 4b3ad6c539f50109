import { isNoRow, isPassing, messageOf } from '@/app/backend/failures';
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

const readListsAgain = () => void readAgain(RELATIONS);

/**
 * Runs a change and reads the lists of all tabs again, after a refusal too, since a colleague has probably changed them. Without an answer
 * they stay as they are: once sorted anew, the button to press again could belong to another entry.
 */
export const changeRelation = (change: () => Promise<unknown>, failure?: string) =>
  tryChange(async () => {
    const result = await change().catch((error) => {
      if (!isPassing(error)) readListsAgain();
      throw error;
    });
    readListsAgain();
    return result;
  }, failure);

export async function askToRemove(
  title: string,
  question: string,
  remove: () => Promise<unknown>,
  yes = 'Delete',
) {
  if (await confirm(title, question, yes, 'destructive')) await changeRelation(remove);
}
