import { isDuplicate, isInDoubt } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { listOf } from '@/app/backend/looseValues';
import { findChange } from '@/app/backend/once/landedChanges';
import { readRow } from '@/app/backend/writing/conditionalUpdate';
import { storedValue } from '@/app/waiting/storedValue';
import type { SalesSessionRecord, SessionStartResult } from './sessionRecords';

/** After this long, the next start is for somebody else. */
const SAME_VISITOR_MS = 10 * 60_000;

/** A start that was sent and not answered. The backend remembers its id with the session that came of it. */
interface Start {
  id: string;
  visit: string;
  at: number;
}

/** Kept on the phone, since the app may be ended while it waits. */
const unanswered = storedValue('unanswered-session-starts', ({ starts }) => ({
  starts: listOf<Start>(starts).filter(({ at }) => Date.now() - at <= SAME_VISITOR_MS),
}));
const awaited = new Set<string>();

/** A storage that fails must not keep a visitor waiting. */
const changeStarts = (change: (starts: Start[]) => Start[]) =>
  unanswered.change(({ starts }) => ({ starts: change(starts) })).catch(console.error);

/** What has become of the session that a start opened; null when it opened none. */
async function sessionOf({ id }: Start): Promise<SalesSessionRecord | null> {
  const landed = await findChange<SalesSessionRecord>(id);
  return landed && readRow<SalesSessionRecord>('sales_sessions', { id: landed.after.id });
}

const answerOf = (session: SalesSessionRecord): SessionStartResult => ({
  ...session,
  success: true,
  session_id: session.id,
});

/**
 * For a start that the backend would carry out twice: a walk-in, or a second visit. `visit` tells whose it is. When its answer
 * gets lost, the session is looked for, at once and again before the next try.
 */
export async function startOnce(
  visit: object,
  send: (id: string) => Promise<SessionStartResult | null>,
): Promise<SessionStartResult | null> {
  const key = JSON.stringify(visit);
  const stored = await unanswered.read().catch(() => null);
  const lost = stored?.starts.find((start) => start.visit === key && !awaited.has(start.id));
  const earlier = lost && (await sessionOf(lost));
  // One that has been worked in was found by the salesperson, and belongs to an earlier visitor.
  const isWaiting =
    earlier?.status === 'active' && !earlier.products_scanned && !earlier.products_added_to_bucket;
  const start = lost && !earlier ? lost : { id: newId(), visit: key, at: Date.now() };
  const others = (starts: Start[]) => starts.filter(({ id }) => id !== start.id && id !== lost?.id);
  if (earlier && isWaiting) {
    await changeStarts(others);
    return answerOf(earlier);
  }

  awaited.add(start.id);
  await changeStarts((starts) => [...others(starts), start]);
  let isInTheAir = false;
  try {
    return await send(start.id);
  } catch (error) {
    if (!isInDoubt(error) && !isDuplicate(error)) throw error;
    const opened = await sessionOf(start).catch(() => null);
    if (opened) return answerOf(opened);
    isInTheAir = true;
    throw error;
  } finally {
    if (!isInTheAir) await changeStarts(others);
    awaited.delete(start.id);
  }
}
