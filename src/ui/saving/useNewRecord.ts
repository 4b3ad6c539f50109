import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { commitOrFind } from '@/app/backend/commit/commit';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { causeOf, isPassing, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { showAlert } from '../asking/alerts';
import { useSingleRun } from '../useSingleRun';
import { tellFailure } from './tellFailure';
import { forgetUnheard, noteUnheard, type Unheard, unheardEntries } from './unheardEntries';

type Write<Result = unknown> = (id: string) => Promise<Result>;

interface Entry<Result> {
  /** Names the record with what makes it this one and no other: "the lead “Noor”", "the receipt of AED 500.00". */
  what: string;
  /** Writes it under the id, by `commitRecord`. */
  write: Write<Result>;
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
  /** How the entries without an answer were written, by what they were about. */
  const [sent] = useState(() => new Map<string, Write>());

  async function record(entry: Entry<unknown>): Promise<void> {
    const { what, write, saved, refusal } = entry;
    const same = sameAccount();
    const unheard = await unheardEntries();
    const before = unheard.find((entry) => entry.what === what);
    let result: unknown;
    try {
      if (before && before.id !== id.current) {
        const isSame = await isEnteredAgain(before);
        if (isSame === null) return;
        if (isSame) id.current = before.id;
        else await forgetUnheard(before.id);
      }
      result = await write(id.current);
    } catch (error) {
      console.error(`Could not record ${what}:`, error);
      if (!same()) return;
      const already = causeOf(error, AlreadyRecorded);
      if (already) {
        const earlier = await recordedAs(id.current, unheard, sent);
        const answer = await askWhich(earlier, what, !!already.allowCorrection);
        if (!answer) return;
        if (answer === 'Correct') already.allowCorrection?.();
        else {
          await forgetUnheard(id.current);
          id.current = newId();
        }
        return record(entry);
      }
      if (isPassing(error)) {
        sent.set(what, write);
        await noteUnheard(id.current, what);
      }
      const [title, reason] = refusal?.(error) ?? ['Error', messageOf(error)];
      return tellFailure(error, title, reason);
    }
    if (unheard.some((entry) => entry.id === id.current)) await forgetUnheard(id.current);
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

/** Where an entry was recorded without an answer, its user says whether the same one is entered again. Null for neither. */
async function isEnteredAgain({ id, what }: Unheard) {
  const { isEarlier } = await commitOrFind(id, []);
  if (!isEarlier) return true;
  const question = `${capital(what)} was recorded, though no answer came. Is this the same one?`;
  const answer = await ask('Already Recorded', question, ['Another', 'The Same']);
  return answer && answer === 'The Same';
}

/** What was recorded under the id. Of several entries only that one can be sent again; any other is refused as another record. */
async function recordedAs(id: string, unheard: Unheard[], sent: Map<string, Write>) {
  const entered = new Set(unheard.filter((entry) => entry.id === id).map(({ what }) => what));
  for (const what of [...entered].reverse()) {
    if (entered.size === 1 || (await isAccepted(id, sent.get(what)))) return what;
  }
  return 'Your earlier entry';
}

const isAccepted = async (id: string, write?: Write) =>
  !!write &&
  write(id).then(
    () => true,
    () => false,
  );

/** Over an earlier record that stands: is this a further one, or what the earlier one should have been? */
const askWhich = (earlier: string, what: string, canCorrect: boolean) => {
  const question = canCorrect
    ? `Do you want to correct it to ${what}, or record that as well?`
    : `Do you want to record ${what} as well?`;
  const choices = canCorrect ? ['Correct', 'Record'] : ['Record'];
  return ask('Already Recorded', `${capital(earlier)} was recorded. ${question}`, choices);
};

/** Answers the chosen one, or null for "Cancel". */
const ask = (title: string, message: string, choices: string[]) =>
  new Promise<string | null>((resolve) => {
    const cancel = () => resolve(null);
    showAlert(
      title,
      message,
      [
        { text: 'Cancel', style: 'cancel', onPress: cancel },
        ...choices.map((text) => ({ text, onPress: () => resolve(text) })),
      ],
      { onDismiss: cancel },
    );
  });

const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
