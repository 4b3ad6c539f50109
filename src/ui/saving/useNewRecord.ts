import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { causeOf, isPassing, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { showAlert } from '../asking/alerts';
import { useSingleRun } from '../useSingleRun';
import { tellFailure } from './tellFailure';
import { forgetUnheard, noteUnheard, unheardEntries } from './unheardEntries';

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
    const unheard = await unheardEntries();
    id.current = unheard.find((entry) => entry.what === what)?.id ?? id.current;
    const earlier = unheard.find((entry) => entry.id === id.current);
    let result: unknown;
    try {
      result = await write(id.current);
    } catch (error) {
      console.error(`Could not record ${what}:`, error);
      if (!same()) return;
      const already = causeOf(error, AlreadyRecorded);
      if (already) {
        const answer = await askWhich(earlier?.what ?? 'Your earlier entry', what, !!already.allowCorrection);
        if (!answer) return;
        if (answer === 'correct') already.allowCorrection?.();
        else {
          await forgetUnheard(id.current);
          id.current = newId();
        }
        return record(entry);
      }
      if (isPassing(error)) await noteUnheard(id.current, what);
      const [title, reason] = refusal?.(error) ?? ['Error', messageOf(error)];
      return tellFailure(error, title, reason);
    }
    if (earlier) await forgetUnheard(id.current);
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

/** Over an earlier record that stands: is this a further one, or what the earlier one should have been? */
const askWhich = (earlier: string, what: string, canCorrect: boolean) =>
  new Promise<'record' | 'correct' | null>((resolve) => {
    const question = canCorrect
      ? `Do you want to correct it to ${what}, or record that as well?`
      : `Do you want to record ${what} as well?`;
    showAlert(
      'Already Recorded',
      `${capital(earlier)} was recorded. ${question}`,
      [
        { text: 'Cancel', style: 'cancel', onPress: () => resolve(null) },
        ...(canCorrect ? [{ text: 'Correct', onPress: () => resolve('correct') }] : []),
        { text: 'Record', onPress: () => resolve('record') },
      ],
      { onDismiss: () => resolve(null) },
    );
  });

const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
