import { isPassing } from '../failures';
import { commitOrFind } from './commit';
import { AlreadyRecorded } from './commitRecord';
import { isSame } from './edits';
import type { Write } from './writes';

/** What was entered when an answer got lost. */
const unheard = new Map<string, object>();

/**
 * For a form that creates something by the backend's procedures: calls them once under the entry's id. Their answers don't say what
 * was asked for, so the phone remembers it. Where an earlier press has landed with something else, `AlreadyRecorded` is thrown, and
 * its user decides (`useNewRecord`).
 */
export async function commitCalls<Answers extends unknown[]>(
  id: string,
  entered: object,
  writes: Write[] | (() => Promise<Write[]>),
): Promise<Answers> {
  const earlier = unheard.get(id) ?? entered;
  try {
    const { answers, isEarlier } = await commitOrFind<Answers>(id, writes);
    if (isEarlier && !isSame(earlier, entered)) throw new AlreadyRecorded();
    return answers;
  } catch (error) {
    if (isPassing(error)) unheard.set(id, earlier);
    throw error;
  }
}
