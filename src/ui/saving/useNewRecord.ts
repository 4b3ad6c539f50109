import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { Refused } from '@/app/backend/commit/ends';
import { causeOf, isPassing, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { confirm } from '../asking/alerts';
import { useSingleRun } from '../useSingleRun';
import { tellFailure } from './tellFailure';
import { earlierUnder, forgetUnanswered, noteUnanswered, wasRecordedBefore } from './unansweredEntries';

interface Entry<Result> {
  /** Names the record with what makes it this one and no other: "the lead “Noor”", "the receipt of AED 500.00". */
  what: string;
  /** Writes it under the id, by `commitRecord`. */
  write: (id: string) => Promise<Result>;
  /** It is recorded, and the next entry has an id of its own already. Method syntax, so that each entry has its own result. */
  saved(result: Result): void;
  /** A refusal in the form's own words. Without them it is an "Error" with its reason. */
  refusal?: (error: unknown) => [title: string, message: string] | undefined;
}

/**
 * Creates something from a form, once. The id belongs to one record: it outlives failures and edits, and a confirmed save renews it.
 * Use it where the form's values are kept, so that a sheet that is closed and opened again still knows its last try.
 */
export function useNewRecord() {
  const [id] = useState(() => ({ current: newId() }));

  async function record(entry: Entry<unknown>): Promise<void> {
    const { what, write, saved, refusal } = entry;
    const same = sameAccount();
    let result: unknown;
    try {
      if ((await wasRecordedBefore(what, id.current)) && !(await isFurther(what, `another one`))) return;
      result = await write(id.current);
    } catch (error) {
      console.error(`Could not record ${what}:`, error);
      if (!same()) return;
      if (causeOf(error, AlreadyRecorded)) {
        const earlier = (await earlierUnder(id.current, what)) ?? 'your earlier entry';
        if (!(await isFurther(earlier, `${what} as well`))) return;
        await forgetUnanswered(id.current);
        id.current = newId();
        return record(entry);
      }
      if (isPassing(error)) await noteUnanswered(id.current, what);
      // The same was entered in another form meanwhile, which has settled this one's id.
      if (causeOf(error, Refused)?.code === 'settled') id.current = newId();
      const [title, reason] = refusal?.(error) ?? ['Error', messageOf(error)];
      return tellFailure(error, title, reason);
    }
    await forgetUnanswered(id.current);
    id.current = newId();
    if (same()) saved(result);
  }
  const [run, saving] = useSingleRun(record);
  return {
    record: <Result>(entry: Entry<Result>) => run(entry as Entry<unknown>),
    saving,
    /** The id of the record being entered, for a draft that is kept on the phone. */
    id,
  };
}

export type NewRecord = ReturnType<typeof useNewRecord>;

/** Over an earlier record that stands, the user decides whether this is a further one. */
const isFurther = (earlier: string, next: string) =>
  confirm(
    'Already Recorded',
    `${earlier.charAt(0).toUpperCase()}${earlier.slice(1)} was recorded, though no answer came. Do you want to record ${next}?`,
    'Record',
  );
