import { sameAccount } from '../accountNumber';
import { getCurrentUserId, supabase } from '../client';
import { isDuplicate, isPassing } from '../failures';
import { newId } from '../ids';
import { changeOf, differing, isSame } from './edits';
import { AlreadyRecorded, ChangedMeanwhile, PartlyRecorded, type Refused } from './errors';
import { type Landed, send, settle, type Writes } from './send';
import { forgetPresses, notePress, unansweredPresses } from './unansweredPresses';

/**
 * The one way to write. From a press to the rows:
 *
 * 1. A button's handler calls a service, such as `recordEntry`. The service reads what it needs and lists what has to be written: the
 *    receipt, its invoice, the balances, the journal (`writes.ts`).
 * 2. `commit` notes on the phone who presses, on what, and everything that was typed (`unansweredPresses.ts`). An answer ends the note.
 * 3. It sends the list with an idempotency key in one request (`send.ts`). The procedure `commit_writes` (`backend/additions.sql`) does it in
 *    one transaction, whole or not at all. When the answer gets lost, the same is sent again for some seconds; it is not done twice.
 * 4. If no answer comes, the next press on the same thing first settles the noted one: it has landed, or never will. If it was the same
 *    and still stands, it is the new one's success. Otherwise the new one is worked out on the rows as they are now.
 *
 * It answers what each write answered, in their order. It throws one of the errors in `errors.ts`, or what working out the writes has thrown.
 *
 * The writes can be a function that reads and works them out. It runs again when a row has changed meanwhile, so that two people at
 * once both get their turn. It should only read, and throw where a rule says no.
 */
export function commit<Answers extends unknown[]>(press: Press<Answers>, writes: Writes): Promise<Answers> {
  const thing = [getCurrentUserId(), ...press.on].join(' ');
  const running = underWay.get(thing);
  // A double tap is one press. Another press on the same thing takes its turn.
  if (running && isSame(running.typed, press.typed)) return running.end as Promise<Answers>;
  const end = (running?.end ?? Promise.resolve()).catch(() => {}).then(() => carryOut(press, writes));
  underWay.set(thing, { typed: press.typed, end });
  void end.catch(() => {}).then(() => underWay.get(thing)?.end === end && underWay.delete(thing));
  return end as Promise<Answers>;
}

const underWay = new Map<string, { typed: unknown; end: Promise<unknown> }>();

export interface Press<Answers> {
  /** The row that it acts on, by which all presses on it follow each other; or "new" and the id of what it creates. */
  on: readonly [table: string, id: string];
  /** Everything that the user has chosen and typed, such as `{ cancel: reason }`. */
  typed: unknown;
  /**
   * Whether the answers of an earlier press, which was the same, are this one's too. Left out, they are as long as the row still holds
   * what that press has changed: what a colleague has undone is done again. What creates something takes `always`.
   */
  counts?: (answers: Answers) => boolean | Promise<boolean>;
}

/**
 * For `counts`, where something is created. `commit` knows it by this very function: without `backend/additions.sql`, what was broken off
 * isn't begun again.
 */
export const always = () => true;

async function carryOut<Answers extends unknown[]>({ on, typed, counts }: Press<Answers>, writes: Writes) {
  const [user, thing, isHeard] = [getCurrentUserId(), on.join(' '), sameAccount()];
  const earlier = await settleEarlier(thing);
  if (earlier?.isPartial) throw new PartlyRecorded(new Error('An earlier try was broken off.'));
  /** What an earlier press was answered that was the same as this one. */
  const repeated = earlier && isSame(earlier.typed, typed) ? earlier.answers : null;
  const key = newId();
  let answers = repeated;
  if (!repeated || !(await (counts ? counts(repeated as Answers) : stands(on, repeated)))) {
    await notePress({ user, on: thing, typed, key });
    try {
      answers = await send(key, writes, earlier);
    } catch (error) {
      if (isPassing(error)) throw error;
      // What an earlier press has recorded stands all the same.
      await forgetPresses(thing, user, key);
      // A flag that was taken from other rows can be taken again.
      const isBegun =
        error instanceof PartlyRecorded && error.done.some((write) => write.do !== 'update all');
      if (isBegun && counts === always) await notePress({ user, on: thing, typed, key, isPartial: true });
      // Otherwise the rows refuse what the same press has done already.
      if (!repeated || counts || error instanceof ChangedMeanwhile)
        throw isDuplicate(error) && (error as Refused).details?.includes(on[1])
          ? new AlreadyRecorded()
          : error;
    }
  }
  // Whoever has signed out meanwhile isn't told, and may press again when back.
  if (isHeard()) await forgetPresses(thing, user);
  return answers ?? [];
}

/** Finds out for good what the user's earlier presses on something have done. What has not landed by now never will. */
export async function settleEarlier(thing: string): Promise<Landed | null> {
  let landed = null as Landed | null;
  for (const press of await unansweredPresses()) {
    if (press.on !== thing) continue;
    const answers = press.isPartial ? [] : await settle(press.key);
    // One that has corrected a new record answers for both, its own answers first.
    const corrected = (thing.startsWith('new ') && landed?.answers) || [];
    if (answers) landed = { ...press, answers: [...answers, ...corrected] };
    else await forgetPresses(thing, press.user, press.key);
  }
  return landed;
}

/** Whether the row still holds what these answers tell of its change. */
async function stands([table, id]: Press<never>['on'], answers: unknown[]): Promise<boolean> {
  const { before = {}, after = {} } = changeOf(id, answers) ?? {};
  const changed = differing(before, after).filter((column) => column !== 'updated_at');
  if (!changed.length) return false;
  const { data: now } = await supabase.from(table).select().eq('id', id).maybeSingle().throwOnError();
  return !!now && changed.every((column) => isSame(now[column], after[column]));
}
