import { isPassing } from '../failures';
import { commitOrFind } from './commit';
import { AlreadyRecorded } from './commitRecord';
import { isSame } from './edits';
import type { Write } from './writes';

/** What was entered at presses that got no answer, by the entry's id. */
const unanswered = new Map<string, object>();

/**
 * For a form that creates something by procedures of the backend: calls them once for each id. Their answers don't repeat what was entered,
 * so the phone remembers it. When an earlier press without an answer has created something else than the form shows now, it throws
 * `AlreadyRecorded`, and `useNewRecord` asks the user.
 */
export async function commitCalls<Answers extends unknown[]>(
  id: string,
  entered: object,
  writes: Write[] | (() => Promise<Write[]>),
): Promise<Answers> {
  const earlier = unanswered.get(id) ?? entered;
  try {
    const { answers, isEarlier } = await commitOrFind<Answers>(id, writes);
    if (isEarlier && !isSame(earlier, entered)) throw new AlreadyRecorded();
    return answers;
  } catch (error) {
    if (isPassing(error)) unanswered.set(id, earlier);
    throw error;
  }
}
