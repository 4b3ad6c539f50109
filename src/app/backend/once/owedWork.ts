import AsyncStorage from '@react-native-async-storage/async-storage';
import { sameAccount } from '../accountNumber';
import { getCurrentCompanyId, getCurrentUserId } from '../client';
import { isPassing, messageOf } from '../failures';
import { newId } from '../ids';
import { listenerSet } from '../listeners';
import { isInHand, takeInHand } from './holding';
import { dropOldNotes } from './notedChanges';

/**
 * Work of several writes, which a gap in the network or the end of the app can break off. It is written down on the phone before
 * its first write and struck out after its last; what stays is finished later by its kind's finisher
 * (`startup/signedInParts.ts`). It outlives a sign-out, so it should hold ids and nothing to read.
 *
 * Each try writes its own work down, also a second one at the same record. Only that try strikes it out, or the finisher that
 * has finished it.
 */
export interface Work {
  kind: string;
  /** What it is about, or where its change ids come from. */
  id: string;
  companyId: string;
  /** Who began it, and is told when it can't be finished: the signed-in user, unless another is named. */
  userId?: string | null;
  /** Nobody else can finish it. */
  isPersonal?: true;
}

/** As it is written down. */
interface Owed extends Work {
  /** Why the backend will never take it. */
  refusal?: string;
}

/**
 * Must be safe to run at any point of the work, and again. Answers false, or throws what `isPassing`, to be asked again. What
 * else it throws is final: the work is given up, and its user told.
 */
export type Finisher<Owed extends Work = never> = (work: Owed) => Promise<boolean>;

const PREFIX = 'owed-work:';

const finishing = new Map<string, Promise<boolean>>();
const listeners = listenerSet();

/** Tells whenever work is left unfinished, or was refused. */
export const onWorkLeft = listeners.subscribe;

const writeDown = (key: string, owed: Owed) => AsyncStorage.setItem(key, JSON.stringify(owed));

/** Writes the work down. The answer must be called when the caller is through with it: with true if nothing is left to do. */
export async function owe<Kind extends Work>(work: Kind): Promise<(isDone: boolean) => Promise<void>> {
  const key = `${PREFIX}${work.companyId}:${newId()}`;
  const letGo = await takeInHand(key);
  const same = sameAccount();
  await writeDown(key, { userId: getCurrentUserId(), ...work });
  return async (isDone) => {
    // Behind a sign-out the caller is refused what would have been taken.
    if (isDone && same()) await AsyncStorage.removeItem(key).catch(console.error);
    letGo?.();
    if (!isDone) listeners.tell();
  };
}

async function readOwed(): Promise<[key: string, owed: Owed][]> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
  const texts = await AsyncStorage.multiGet(keys);
  return texts.flatMap(([key, text]) => (text ? [[key, JSON.parse(text)]] : []));
}

/** Finishes what is owed for the signed-in company, or the chosen part of it. False when some of it has to wait. */
export async function finishOwedWork<Kind extends Work>(
  finishers: Record<string, Finisher>,
  isChosen: (work: Kind) => boolean = () => true,
): Promise<boolean> {
  const all = await readOwed();
  if (!all.length) await dropOldNotes();
  // While the account is being read there is no company yet.
  let isAllDone = !all.length || !!getCurrentCompanyId();
  for (const [key, work] of all) {
    const finisher = finishers[work.kind] as Finisher<Owed> | undefined;
    const isAsked = work.companyId === getCurrentCompanyId() && isChosen(work as unknown as Kind);
    const isOthers = work.isPersonal && work.userId !== getCurrentUserId();
    if (!finisher || !isAsked || isOthers || work.refusal) continue;
    // The try that has it in hand says when it has left it.
    if (isInHand(key) && !finishing.has(key)) continue;
    const run = finishing.get(key) ?? finish(key, work, finisher).finally(() => finishing.delete(key));
    finishing.set(key, run);
    if (!(await run)) isAllDone = false;
  }
  return isAllDone;
}

async function finish(key: string, work: Owed, finisher: Finisher<Owed>): Promise<boolean> {
  const letGo = await takeInHand(key);
  if (!letGo) return false;
  const same = sameAccount();
  // Who signs out takes the company away in the middle of the work: whatever that came to, it is asked for again.
  const isSignedIn = () => same() && getCurrentCompanyId() === work.companyId;
  try {
    // Another tab may have finished it meanwhile.
    if (!(await AsyncStorage.getItem(key))) return true;
    const isDone = await finisher(work);
    if (!isDone || !isSignedIn()) return false;
    await AsyncStorage.removeItem(key);
    return true;
  } catch (error) {
    if (isPassing(error) || !isSignedIn()) return false;
    console.error(`Unfinished ${work.kind} ${work.id} was refused:`, error);
    await writeDown(key, { ...work, refusal: messageOf(error) });
    listeners.tell();
    return true;
  } finally {
    letGo();
  }
}

/** What was refused for good, for the one who began it: it stays until `acknowledge` is called. */
export async function refusedWork(): Promise<
  { kind: string; refusal: string; acknowledge: () => Promise<void> }[]
> {
  const isMine = ({ companyId, userId }: Owed) =>
    companyId === getCurrentCompanyId() && (userId ?? getCurrentUserId()) === getCurrentUserId();
  return (await readOwed()).flatMap(([key, owed]) =>
    owed.refusal && isMine(owed)
      ? [{ kind: owed.kind, refusal: owed.refusal, acknowledge: () => AsyncStorage.removeItem(key) }]
      : [],
  );
}
