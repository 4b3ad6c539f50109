import { isPassing } from '../failures';
import { newId } from '../ids';
import { commit, settle } from './commit';
import { AlreadyRecorded } from './commitRecord';
import { isSame } from './edits';
import type { Write } from './writes';

/** What was entered at presses that got no answer, by the entry's id, and the key that it was sent under. */
const unanswered = new Map<string, { entered: object; key: string }>();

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
  let press = unanswered.get(id) ?? { entered, key: id };
  if (!isSame(press.entered, entered)) {
    if (await settle(press.key)) throw new AlreadyRecorded();
    press = { entered, key: newId() };
  }
  try {
    return await commit<Answers>(press.key, writes);
  } catch (error) {
    if (isPassing(error)) unanswered.set(id, press);
    throw error;
  }
}
