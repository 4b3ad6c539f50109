import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { settleEarlier } from '@/app/backend/commit/commit';
import { AlreadyRecorded, Refused } from '@/app/backend/commit/errors';
import {
  forgetPresses,
  nameEntry,
  noteTold,
  type UnansweredPress,
  unansweredPresses,
} from '@/app/backend/commit/unansweredPresses';
import { causeOf, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { confirm } from '../asking/alerts';
import { formatDateTime } from '../time/dates';
import { useSingleRun } from '../useSingleRun';
import { tellFailure } from './tellFailure';

interface Entry<Result> {
  /** Names the record with what makes it this one and no other: "the lead “Noor”", "the receipt of AED 500.00". */
  what: string;
  /** Writes it under the id, by `commitRecord`. */
  write: (id: string) => Promise<Result>;
  /** Asks the user where somebody else may have recorded the same. After a no, nothing is written. */
  isWanted?: (id: string) => Promise<boolean>;
  /** It is recorded, and the next entry has an id of its own already. */
  saved: (result: Result) => void;
  /** A refusal in the form's own words. Without them it is an "Error" with its reason. */
  refusal?: (error: unknown) => [title: string, message: string] | undefined;
}

/**
 * Creates something from a form, once. The id belongs to one record: it outlives failures and edits, and a confirmed save renews it.
 * Use it where the form's values are kept, so that a sheet that is closed and opened again still knows its last try.
 */
export function useNewRecord() {
  const [id] = useState(() => ({ current: newId() }));
  const [run, saving] = useSingleRun((entry: Entry<unknown>) => recordOnce(id, entry));
  return {
    record: <Result>(entry: Entry<Result>) => run(entry as Entry<unknown>),
    saving,
    /** The id of the record being entered, for a draft that is kept on the phone. */
    id,
  };
}

export type NewRecord = ReturnType<typeof useNewRecord>;

/** What `useNewRecord` does at a press, for a form that holds this id. */
export async function recordOnce(id: { current: string }, entry: Entry<unknown>): Promise<void> {
  const { what, write, isWanted, saved, refusal } = entry;
  const same = sameAccount();
  const begun = (await unansweredPresses()).find(
    (press) => press.isPartial && press.on === `new ${id.current}`,
  );
  // What was broken off isn't begun again, but keeps nobody from entering the next one.
  if (begun && begun.what !== what) id.current = newId();
  const thing = `new ${id.current}`;
  nameEntry(id.current, what);
  let result: unknown;
  try {
    const before = await recordedElsewhere(what, thing);
    // What this form has recorded itself, without an answer, isn't asked about: the user would take it for not recorded.
    const mayWrite = async () => !isWanted || !!(await settleEarlier(thing)) || isWanted(id.current);
    if (!(await (before ? isFurther(before, 'another one', thing) : mayWrite()))) return;
    result = await write(id.current);
  } catch (error) {
    console.error(`Could not record ${what}:`, error);
    // The same was entered in another form meanwhile, which has settled this one.
    if (!same() || causeOf(error, Refused)?.code === 'settled') return;
    if (causeOf(error, AlreadyRecorded)) {
      const earlier = (await unansweredPresses()).find((press) => press.on === thing);
      if (!(await isFurther(earlier, `${what} as well`, thing))) return;
      const recorded = id.current;
      id.current = newId();
      // The user has just said that it is another one than this. A colleague's is still asked about.
      return recordOnce(id, { ...entry, isWanted: isWanted && (() => isWanted(recorded)) });
    }
    const [title, reason] = refusal?.(error) ?? ['Error', messageOf(error)];
    return tellFailure(error, title, reason);
  }
  id.current = newId();
  if (same()) saved(result);
}

/** The press of another form, left without an answer, that has recorded the same. */
async function recordedElsewhere(what: string, thing: string): Promise<UnansweredPress | null> {
  for (const press of await unansweredPresses()) {
    const isAsked = press.what === what && press.on !== thing && (press.toldIn ?? thing) === thing;
    if (isAsked && !press.isPartial && (await settleEarlier(press.on))) return press;
  }
  return null;
}

/**
 * Over an earlier record that stands, the user decides whether this is a further one. Whoever says no is asked again in this form, and in
 * no other.
 */
async function isFurther(earlier: UnansweredPress | undefined, next: string, thing: string) {
  const { what = 'your earlier entry', at } = earlier ?? {};
  const recorded = `${what.charAt(0).toUpperCase()}${what.slice(1)} was recorded${at ? ` on ${formatDateTime(at)}` : ''}`;
  const isOne = await confirm(
    'Already Recorded',
    `${recorded}, though no answer came. Do you want to record ${next}?`,
    'Record',
  );
  if (earlier) await (isOne ? forgetPresses(earlier.on, earlier.user) : noteTold(earlier.on, thing));
  return isOne;
}
