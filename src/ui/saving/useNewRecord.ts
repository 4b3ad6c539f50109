import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { causeOf, inDoubtWhether, isInDoubt, messageOf, NothingWritten } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { AlreadyRecorded } from '@/app/backend/writing/insertFromForm';
import { showAlert } from '../asking/alerts';
import { useSingleRun } from '../useSingleRun';

interface Form {
  /** Where the user can look whether a record is there: "Payments", "the list of leads". */
  listedIn: string;
  /** Closes the form, or the sheet. */
  leave: () => void;
}

interface Entry<Result> {
  /** Names the record with what makes it this one and no other: "the lead “Noor”", "the receipt of AED 500.00". */
  what: string;
  /**
   * Writes it under the id, which is always safe to be asked for again. A service for a single row uses `insertFromForm`; every
   * other throws `AlreadyRecorded` where an earlier try under the id was recorded and is not what the form holds now.
   */
  write: (id: string) => Promise<Result>;
  /** It is recorded, and the next entry has an id of its own already. Method syntax, so that each entry has its own result. */
  saved(result: Result): void;
  /** A refusal in the form's own words. Without them it is an "Error" with its reason. */
  refusal?: (error: unknown) => [title: string, message: string] | undefined;
}

/**
 * Creates something from a form, once, and tells what became of it: recorded, refused, or not known. The id belongs to one record:
 * it outlives failures and edits, and a confirmed save renews it. Use it where the form's values are kept, so that a sheet that is
 * closed and opened again still knows its last try.
 */
export function useNewRecord({ listedIn, leave }: Form) {
  const [id] = useState(() => ({ current: newId() }));
  /** Those that may have been recorded, until a save has found out. */
  const [inDoubt, setInDoubt] = useState<string[]>([]);
  const doubt = inDoubt.length ? unknown(inDoubt) : null;
  const settle = () => {
    id.current = newId();
    setInDoubt([]);
  };
  const whatToDo = `Send it again when you are back online: it will not be recorded twice. If you leave this form instead, look in ${listedIn} before you enter it anew.`;

  const [run, saving] = useSingleRun(async ({ what, write, saved, refusal }: Entry<unknown>) => {
    const same = sameAccount();
    try {
      const result = await write(id.current);
      settle();
      if (!same()) return;
      saved(result);
      // Nothing else can be recorded under that id any more.
      const lost = inDoubt.filter((earlier) => earlier !== what);
      if (lost.length) showAlert('Not Recorded', `Your earlier try did not arrive: ${lost.join(', ')}.`);
    } catch (error) {
      console.error(`Could not record ${what}:`, error);
      if (!same()) return;
      const recorded = causeOf(error, AlreadyRecorded);
      if (recorded) {
        settle();
        showAlert(
          'Already Recorded',
          `${recorded.message}\n\nIf the form now holds a further entry, keep it and save it again. Otherwise look in ${listedIn}.`,
          [{ text: 'Keep as New Entry' }, { text: 'Done', onPress: leave }],
        );
      } else if (isInDoubt(error)) {
        const lost = [...new Set([...inDoubt, what])];
        setInDoubt(lost);
        showAlert('Not Confirmed', `${unknown(lost)}\n\n${whatToDo}`);
      } else {
        const [title, reason] = refusal?.(error) ?? ['Error', messageOf(error)];
        const outcome = doubt
          ? `${doubt} ${whatToDo}`
          : causeOf(error, NothingWritten) && 'Nothing was recorded.';
        showAlert(title, outcome ? `${reason}\n\n${outcome}` : reason);
      }
    }
  });

  return {
    record: <Result>(entry: Entry<Result>) => run(entry),
    saving,
    /** Says which record may be there. For a reminder beside the button. */
    doubt,
    /** The id of the record being entered, for a draft that is kept on the phone. */
    id,
  };
}

export type NewRecord = ReturnType<typeof useNewRecord>;

/** Any of them may be the one that is there. */
const unknown = (what: string[]) => inDoubtWhether(`${what.join(' or ')} was recorded`);
