import { supabase } from '../client';
import { isMissingProcedure, isPassing } from '../failures';
import { pauseBeforeTry } from '../pause';
import { whileAnswered } from '../requests';
import { ChangedMeanwhile, endOfRefusal, NoAnswer, Refused } from './errors';
import { oneByOne } from './oneByOne';
import type { UnansweredPress } from './unansweredPresses';
import { toWire } from './wire';
import type { Write } from './writes';

/** An earlier press that was carried out although no answer came, and what its writes answered. */
export type Landed = UnansweredPress & { answers: unknown[] };

/** Reads, and works out what to write. */
export type WorkOut = (meanwhile: {
  /** What an earlier press on the same thing has done, when it was not the same or has been undone. */
  earlier: Landed | null;
  /** Why this runs again: a row was changed after it was read. */
  changed?: ChangedMeanwhile;
}) => Promise<Write[]>;

export type Writes = Write[] | WorkOut;
export const asWorkOut = (writes: Writes): WorkOut =>
  typeof writes === 'function' ? writes : async () => writes;

/** New tries begin for this long. */
const TRYING_MS = 4_000;
/** A try is given up when the backend has answered nothing at all for this long. A phone in a dead spot would wait for ever. */
const SILENCE_MS = 10_000;
/** How often a list is worked out again because others keep changing the same rows. */
const TURNS = 25;

/**
 * Has the writes done once under the key, however often and from wherever they are sent. `commit` makes a key for each press; call this
 * for what has a lasting key of its own, such as a proof of delivery that waits on the phone, and for what follows by itself, such as a log
 * entry.
 */
export async function send(key: string, writes: Writes, earlier: Landed | null = null) {
  const workOut = asWorkOut(writes);
  let changed: ChangedMeanwhile | undefined;
  let turns = workOut === writes ? TURNS : 1;
  let isUnheard = false;
  return untilAnswered(async () => {
    for (;;) {
      let list: Write[] | undefined;
      try {
        list = await whileAnswered(SILENCE_MS, () => workOut({ earlier, changed }));
        return (await request(key, list)) ?? [];
      } catch (error) {
        isUnheard ||= isPassing(error) && !!list;
        if (isPassing(error)) throw error;
        if (!(error instanceof ChangedMeanwhile && list && --turns > 0)) {
          // An earlier try may be why the rows refuse. And a refusal is told only when no try can arrive after it.
          const landed = isUnheard ? await settle(key) : !list && (await request(key, []));
          if (landed) return landed;
          throw error;
        }
        changed = error;
        await pauseBeforeTry(TURNS - turns);
      }
    }
  });
}

/**
 * Finds out for good what was done under a key. Answers null when nothing was; then its request can't be carried out any more, even if it
 * is still on its way.
 */
export const settle = (key: string) => untilAnswered(() => request(key, null));

/** Repeats the request until there is an answer, or until there has been none for some seconds. */
async function untilAnswered<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  let isOver = false;
  setTimeout(() => {
    isOver = true;
  }, TRYING_MS);
  for (let tries = 1; ; tries++) {
    try {
      return await ask();
    } catch (error) {
      if (!isPassing(error)) throw error;
      if (isOver) throw new NoAnswer(error);
    }
    await pauseBeforeTry(tries);
  }
}

/** What `commit_writes` answers. */
interface Answer {
  /** By the numbers of the writes. */
  answers?: Record<number, unknown>;
  settled?: boolean;
  changed?: { write: number; row: object | null };
  refused?: { write: number; code: string; message: string; details: string | null };
}

/** One request. An empty list only asks what has landed, and null settles the key. */
async function request(key: string, writes: Write[] | null): Promise<unknown[] | null> {
  const { sent, writeOf } = toWire(writes ?? []);
  const { data, error } = await whileAnswered(SILENCE_MS, (signal) =>
    supabase.rpc('commit_writes', { p_key: key, p_writes: writes && sent }).abortSignal(signal),
  );
  if (isMissingProcedure(error)) return writes?.length ? oneByOne(writes) : null;
  if (error) throw error;
  const { answers, settled, changed, refused }: Answer = data ?? {};
  if (refused) throw endOfRefusal(refused, writeOf(refused.write), writes ?? []);
  if (changed) throw new ChangedMeanwhile(changed.row, writeOf(changed.write));
  if (settled && writes)
    throw new Refused({ code: 'settled', message: 'This was given up. Please try again.' });
  if (!answers) return null;
  const all = Object.values(answers);
  const refusals = all.flatMap((answer) => (answer as { refused?: object } | null)?.refused ?? []);
  if (refusals.length) console.error('A part was refused, and the rest was written:', refusals);
  return all;
}
