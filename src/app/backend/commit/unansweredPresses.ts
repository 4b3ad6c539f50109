import { getCurrentUserId } from '../client';
import { objectsOf } from '../looseValues';
import { storedValue } from '../storedValue';

/** A press that has left the phone and has no answer yet: who, on what, and everything that was typed. */
export interface UnansweredPress {
  user: string | null;
  on: string;
  typed: unknown;
  /** The idempotency key under which its writes were sent. */
  key: string;
  /** What a form calls the new record: "the lead “Noor”". */
  what?: string;
  /** Only a part of it may be written, in a project without `backend/additions.sql`. */
  isPartial?: boolean;
  /** The form whose user was told that this is recorded, and recorded nothing further. Other forms don't ask about it again. */
  toldIn?: string;
  at: number;
}

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * What a form has named may be entered again after a weekend, and its user is then asked. Any other press would be taken for the new one's
 * success without a question, so it is forgotten sooner.
 */
const isKept = ({ what, at }: UnansweredPress) => at > Date.now() - (what ? 7 : 1) * DAY_MS;

/**
 * The phone's one memory of what it has sent. It outlives the app, since users leave a form, or end the app, and then enter the same again.
 * Each press belongs to the user who made it: phones are shared.
 */
const stored = storedValue('unanswered-presses', ({ presses }) => ({
  presses: objectsOf<UnansweredPress>(presses).filter(isKept),
}));

/** The signed-in user's presses without an answer, the oldest first. */
export async function unansweredPresses(): Promise<UnansweredPress[]> {
  const { presses } = await stored.read().catch(() => ({ presses: [] }));
  return presses.filter(({ user }) => user === getCurrentUserId());
}

const names = new Map<string, string>();
/** Tells what a new record is called that will be sent under this id. */
export const nameEntry = (id: string, what: string) => names.set(`new ${id}`, what);

const change = (update: (presses: UnansweredPress[]) => UnansweredPress[]) =>
  stored.change(({ presses }) => ({ presses: update(presses) })).catch(console.error);

export const notePress = (press: Omit<UnansweredPress, 'at' | 'what'>) =>
  change((presses) => [...presses, { ...press, what: names.get(press.on), at: Date.now() }]);

/** Forgets what this user has pressed on something, or the one press with this key. */
export const forgetPresses = (on: string, user: string | null, key?: string) =>
  change((presses) =>
    presses.filter((press) => press.on !== on || press.user !== user || (key && press.key !== key)),
  );

export const noteTold = (on: string, toldIn: string) =>
  change((presses) => presses.map((press) => (press.on === on ? { ...press, toldIn } : press)));
