import { isPassing, messageOf } from '../failures';
import type { Write } from './writes';

/** The backend has refused the writes, and nothing was written. */
export class Refused extends Error {
  /** The database's code, such as 23505 for what exists already. */
  readonly code: string;
  /** What the database adds to its words. */
  readonly details: string | null;

  constructor(
    { code, message, details }: { code: string; message: string; details?: string | null },
    /** The write that was refused; the group, where it lies in one. */
    readonly write?: Write,
  ) {
    super(message);
    this.code = code;
    this.details = details ?? null;
  }
}

/** Somebody else has changed a row since it was read, and nothing was written. */
export class ChangedMeanwhile extends Error {
  constructor(
    /** As it is now; null when it is gone. */
    readonly row: object | null,
    readonly write?: Write,
  ) {
    super('Others are changing this at the same time. Please try again.');
  }
}

/** What the refusal of one of the writes means. The web application may have taken a number after `absent` found it free: it is drawn again. */
export function endOfRefusal(
  refusal: ConstructorParameters<typeof Refused>[0],
  write: Write | undefined,
  writes: Write[],
) {
  const isTaken = (value: unknown) => refusal.code === '23505' && refusal.details?.includes(String(value));
  const hasTaken = writes.some((one) => one.do === 'absent' && Object.values(one.match).every(isTaken));
  return hasTaken ? new ChangedMeanwhile(null, write) : new Refused(refusal, write);
}

/** No answer arrived, so the writes may have been done or not. Pressing again is always safe. */
export class NoAnswer extends Error {
  constructor(cause: unknown) {
    super('No answer came. Press again when you are back online: nothing can be recorded twice.', { cause });
  }
}

/** An earlier press has recorded something else than the form holds now. Nothing of the new one was written. */
export class AlreadyRecorded extends Error {
  constructor(message = 'Your earlier entry was recorded. It is not what you have entered now.') {
    super(message);
  }
}

/** A failure in a project without `backend/additions.sql`, which can't undo writes: some of them may have been done. */
export class PartlyRecorded extends Error {
  constructor(
    readonly reason: unknown,
    /** What was done before it. */
    readonly done: readonly Write[] = [],
  ) {
    const words = isPassing(reason) ? 'The connection was lost.' : messageOf(reason);
    super(`${words}\n\nA part of this may be recorded. Please look before you enter it again.`);
  }
}
