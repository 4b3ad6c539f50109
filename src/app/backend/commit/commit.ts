import { supabase } from '../client';
import { isMissingProcedure, isPassing } from '../failures';
import { newId } from '../ids';
import { pauseBeforeTry } from '../pause';
import { withTimeout } from '../requests';
import { ChangedMeanwhile, NoAnswer, Refused } from './ends';
import { oneByOne } from './oneByOne';
import { toWire } from './wire';
import type { Write } from './writes';

/**
 * The one way to write. From a press to the rows:
 *
 * 1. A button's handler calls a service, such as `createTransaction`. The service reads what it needs and lists what has to be
 *    written: the receipt, its invoice, the balances, the journal (`writes.ts`).
 * 2. `commit` sends the list with an idempotency key in one request. The procedure `commit_writes` (`backend/additions.sql`) does
 *    it in one transaction, whole or not at all, and keeps the answers under the key.
 * 3. When the answer gets lost, `commit` sends the same again for some seconds. The key makes that safe: a list that has landed is
 *    not done twice, its answers come back.
 *
 * It answers what each write answered, in their order, or throws one of three: `Refused`, `ChangedMeanwhile`, `NoAnswer` (`ends.ts`).
 *
 * The key belongs to one press. What creates a record takes the record's id, which its form keeps until it has heard that it is
 * saved (`useNewRecord`); every other press takes `pressKey`.
 *
 * The writes can be a function that reads and works them out. It runs again when a row has changed meanwhile, so that two people at
 * once both get their turn. It should only read, and throw where a rule says no.
 */
export async function commit<Answers extends unknown[]>(
  key: string,
  writes: Write[] | (() => Promise<Write[]>),
): Promise<Answers> {
  return (await commitOrFind<Answers>(key, writes)).answers;
}

/** New tries begin for this long … */
const TRYING_MS = 4_000;
/** … and neither its reads nor its request are waited for longer than this. A phone in a dead spot would wait for ever. */
const ANSWER_MS = 8_000;
/** How often a list is worked out again because others keep changing the same rows. */
const TURNS = 25;

/**
 * Like `commit`, and answers `isEarlier` too: whether an earlier request with this key was carried out, whose writes may have been
 * different ones.
 */
export async function commitOrFind<Answers extends unknown[]>(
  key: string,
  writes: Write[] | (() => Promise<Write[]>),
): Promise<{ answers: Answers; isEarlier: boolean; writes: Write[] }> {
  const workOut = typeof writes === 'function' ? writes : async () => writes;
  const send = async () => {
    const list = await withTimeout(workOut(), ANSWER_MS).catch(async (error) => {
      // An earlier try may have succeeded without an answer, and then a rule refuses the repetition: the invoice is paid, the stock is
      // gone. So look first whether this key was carried out.
      const landed = isPassing(error) ? null : await request(key, []);
      if (!landed) throw error;
      return [];
    });
    const committed = await request(key, list);
    return {
      answers: (committed?.answers ?? []) as Answers,
      isEarlier: !!committed?.isEarlier,
      writes: list,
    };
  };
  return untilAnswered(key, send, workOut === writes ? TURNS : 1);
}

/**
 * Finds out for good what a press without an answer has done. Answers what it has written, or null when it has written nothing; then its
 * request can't be carried out any more, even if it is still on its way.
 */
export async function settle<Answers extends unknown[]>(key: string): Promise<Answers | null> {
  const landed = await untilAnswered(key, () => request(key, null), 1);
  return (landed?.answers as Answers | undefined) ?? null;
}

const unanswered = new Map<string, { key: string; content: string }>();

/**
 * The idempotency key for a press that creates no record, such as `pressKey('cancel order 7')`. The key stays the same until an answer
 * arrives, so that pressing again after a lost answer does nothing twice. When the `content` has changed by then, such as a typed quantity,
 * the earlier press is settled first, so that it can't arrive after the new one.
 */
export async function pressKey(press: string, content?: unknown): Promise<string> {
  const now = JSON.stringify(content) ?? '';
  const earlier = unanswered.get(press);
  if (earlier?.content === now) return earlier.key;
  if (earlier) await settle(earlier.key);
  const key = newId();
  unanswered.set(press, { key, content: now });
  return key;
}

/** Repeats the request until there is an answer, or until there has been none for some seconds. */
async function untilAnswered<Answer>(
  key: string,
  ask: () => Promise<Answer>,
  turns: number,
): Promise<Answer> {
  let isOver = false;
  const timer = setTimeout(() => {
    isOver = true;
  }, TRYING_MS);
  try {
    for (let tries = 1, turn = 1; ; tries++) {
      try {
        const answer = await ask();
        forget(key);
        return answer;
      } catch (error) {
        const isTurnLost = error instanceof ChangedMeanwhile && turn++ < turns;
        if (!isPassing(error) && !isTurnLost) {
          forget(key);
          throw error;
        }
        if (isOver && !isTurnLost) throw new NoAnswer(error);
      }
      await pauseBeforeTry(tries);
    }
  } finally {
    clearTimeout(timer);
  }
}

function forget(key: string) {
  for (const [press, { key: its }] of unanswered) if (its === key) unanswered.delete(press);
}

/** What `commit_writes` answers. */
interface Outcome {
  /** By the numbers of the writes. */
  answers?: Record<number, unknown>;
  earlier?: boolean;
  settled?: boolean;
  changed?: { write: number; row: object | null };
  refused?: { write: number; code: string; message: string; details: string | null };
}

/** One request. An empty list only asks what has landed, and null settles the key. */
async function request(
  key: string,
  writes: Write[] | null,
): Promise<{ answers: unknown[]; isEarlier: boolean } | null> {
  const { sent, writeOf } = toWire(writes ?? []);
  const { data, error } = await withTimeout(
    supabase.rpc('commit_writes', { p_key: key, p_writes: writes && sent }),
    ANSWER_MS,
  );
  if (isMissingProcedure(error)) {
    return sent.length ? { answers: Object.values(await oneByOne(sent)), isEarlier: false } : null;
  }
  if (error) throw error;
  const { answers, earlier = false, settled, changed, refused }: Outcome = data ?? {};
  if (refused) throw new Refused(refused, writeOf(refused.write));
  if (changed) throw new ChangedMeanwhile(changed.row, writeOf(changed.write));
  if (settled && writes)
    throw new Refused({ code: 'settled', message: 'This was given up. Please try again.' });
  if (!answers) return null;
  const all = Object.values(answers);
  for (const answer of all) {
    const part = (answer as { refused?: object } | null)?.refused;
    if (part) console.error('A part was refused, and the rest was written:', part);
  }
  return { answers: all, isEarlier: earlier };
}
