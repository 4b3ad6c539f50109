import AsyncStorage from '@react-native-async-storage/async-storage';
import { getCurrentCompanyId } from '../client';
import { isPassing } from '../failures';
import { listenerSet } from '../listeners';
import { dropOldNotes } from './notedChanges';

/**
 * Work of several writes, which a gap in the network or the end of the app can break off. It is written down on the phone before
 * its first write and struck out after its last; what stays is finished later by its kind's finisher
 * (`startup/signedInParts.ts`). It outlives a sign-out, so it should hold ids and nothing to read.
 */
export interface Work {
  kind: string;
  id: string;
  companyId: string;
}

/** Must be safe to run at any point of the work, and again. Answers false, or throws what `isPassing`, to be asked again. */
export type Finisher<Owed extends Work = never> = (work: Owed) => Promise<boolean>;

const PREFIX = 'owed-work:';
const keyOf = ({ companyId, id }: Work) => `${PREFIX}${companyId}:${id}`;

/** Still in the hands of who began it. */
const held = new Set<string>();
const finishing = new Map<string, Promise<boolean>>();
const listeners = listenerSet();

/** Writes the work down. The answer must be called when the caller is through with it: with true if nothing is left to do. */
export async function owe<Owed extends Work>(work: Owed): Promise<(isDone: boolean) => Promise<void>> {
  const key = keyOf(work);
  held.add(key);
  await AsyncStorage.setItem(key, JSON.stringify(work));
  return async (isDone) => {
    if (isDone) await AsyncStorage.removeItem(key).catch(console.error);
    held.delete(key);
    if (!isDone) listeners.tell();
  };
}

/** Tells whenever work is left unfinished. */
export const onWorkLeft = listeners.subscribe;

/** Finishes what is owed for the signed-in company, or the chosen part of it. False when some of it has to wait. */
export async function finishOwedWork<Owed extends Work>(
  finishers: Record<string, Finisher>,
  isChosen: (work: Owed) => boolean = () => true,
): Promise<boolean> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
  if (!keys.length) await dropOldNotes();
  // While the account is being read there is no company yet.
  let isAllDone = !keys.length || !!getCurrentCompanyId();
  for (const key of keys) {
    if (held.has(key)) continue;
    const work: Owed | null = JSON.parse((await AsyncStorage.getItem(key)) ?? 'null');
    const finisher = work && (finishers[work.kind] as Finisher<Owed> | undefined);
    if (!finisher || work.companyId !== getCurrentCompanyId() || !isChosen(work)) continue;
    const run = finishing.get(key) ?? finish(work, finisher).finally(() => finishing.delete(key));
    finishing.set(key, run);
    if (!(await run)) isAllDone = false;
  }
  return isAllDone;
}

async function finish<Owed extends Work>(work: Owed, finisher: Finisher<Owed>): Promise<boolean> {
  const isDone = await finisher(work).catch((error) => {
    if (isPassing(error)) return false;
    console.error(`Unfinished ${work.kind} ${work.id} was refused and is given up:`, error);
    return true;
  });
  if (isDone) await AsyncStorage.removeItem(keyOf(work));
  return isDone;
}
