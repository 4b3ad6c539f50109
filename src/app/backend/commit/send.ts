import { supabase } from '../client';
import { isMissingProcedure, isPassing } from '../failures';
import { pauseBeforeTry } from '../pause';
import { whileAnswered } from '../requests';
import { ChangedMeanwhile, NoAnswer, Refused } from './ends';
import { oneByOne } from './oneByOne';
import { toWire } from './wire';
import type { Write } from './writes';

/** What an earlier press has written, although no answer came. */
export interface Landed {
  typed: unknown;
  answers: unknown[];
  /** What a form has called the new record. */
  what?: string;
  /** Only a part of it may be written, in a project without `backend/additions.sql`. */
  isPartial?: boolean;
}

/** Reads, and works out what to write. */
export type WorkOut = (meanwhile: {
  /** What an earlier press on the same thing has done, when it was not the same or has been undone. */
  earlier: Landed | null;
  /** Why this runs again: a row was changed after it was read. */
  changed?: ChangedMeanwhile;
}) => Promise<Write[]>;

/** New tries begin for this long … */
const TRYING_MS = 4_000;
/** … and no longer is waited while nothing at all comes back. A phone in a dead spot would wait for ever. */
const SILENCE_MS = 10_000;
/** How often a list is worked out again because others keep changing the same rows. */
const TURNS = 25;

/**
 * Has the writes done once under the key, however often and from wherever they are sent. `commit` makes a key for each press; call this
 * only for what has a lasting key of its own, such as a proof of delivery that waits on the phone.
 */
export async function send(key: string, writes: Write[] | WorkOut, earlier: Landed | null = null) {
  const workOut = typeof writes === 'function' ? writes : async () => writes;
  let changed: ChangedMeanwhile | undefined;
  let turns = workOut === writes ? TURNS : 1;
  let isUnheard = false;
  const attempt = async (): Promise<unknown[]> => {
    let list: Write[] | undefined;
    try {
      list = await whileAnswered(SILENCE_MS, () => workOut({ earlier, changed }));
      return (await request(key, list)) ?? [];
    } catch (error) {
      if (isPassing(error)) {
        isUnheard ||= !!list;
        throw error;
      }
      if (error instanceof ChangedMeanwhile && list && --turns > 0) {
        changed = error;
        await pauseBeforeTry(TURNS - turns);
        return attempt();
      }
      // An earlier try may be why the rows refuse. And a refusal is told only when no try can arrive after it.
      const landed = isUnheard ? await request(key, null) : !list && (await request(key, []));
      if (landed) return landed;
      throw error;
    }
  };
  return untilAnswered(attempt);
}

/**
 * Finds out for good what was done under a key. Answers null when nothing was; then its request can't be carried out any more, even if it
 * is still on its way.
 */
export const settle = (key: string) => untilAnswered(() => request(key, null));

/** Repeats the request until there is an answer, or until there has been none for some seconds. */
async function untilAnswered<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  let isOver = false;
  const timer = setTimeout(() => {
    isOver = true;
  }, TRYING_MS);
  try {
    for (let tries = 1; ; tries++) {
      try {
        return await ask();
      } catch (error) {
        if (!isPassing(error)) throw error;
        if (isOver) throw new NoAnswer(error);
      }
      await pauseBeforeTry(tries);
    }
  } finally {
    clearTimeout(timer);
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
  if (isMissingProcedure(error)) return sent.length ? Object.values(await oneByOne(sent)) : null;
  if (error) throw error;
  const { answers, settled, changed, refused }: Answer = data ?? {};
  if (refused) {
    const write = writeOf(refused.write);
    // The web application took the number between the look whether it is free and the insert.
    if (writes?.some((one) => one.do === 'absent' && isTaken(one, refused)))
      throw new ChangedMeanwhile(null, write);
    throw new Refused(refused, write);
  }
  if (changed) throw new ChangedMeanwhile(changed.row, writeOf(changed.write));
  if (settled && writes)
    throw new Refused({ code: 'settled', message: 'This was given up. Please try again.' });
  if (!answers) return null;
  const all = Object.values(answers);
  for (const answer of all) {
    const part = (answer as { refused?: object } | null)?.refused;
    if (part) console.error('A part was refused, and the rest was written:', part);
  }
  return all;
}

/** Whether a row is refused because another one has the values that were to be free. */
const isTaken = (
  { match }: Extract<Write, { match: object }>,
  { code, details }: { code: string; details: string | null },
) => code === '23505' && Object.values(match).every((value) => details?.includes(String(value)));
