import { isOutcomeUnknown } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { listOf } from '@/app/backend/looseValues';
import { withTimeout } from '@/app/backend/requests';
import { storedValue } from '@/app/waiting/storedValue';
import { type OpenSession, readOpenSessions, type Visit } from './openSessions';
import type { SessionStartResult } from './sessionRecords';

/** After this long, the next start is for somebody else. */
const SAME_VISITOR_MS = 10 * 60_000;

/** A start that was sent and not answered, with the sessions that were open before it. */
interface Start {
  id: string;
  visit: string;
  known: string[];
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
const forget = ({ id }: Start) => changeStarts((starts) => starts.filter((start) => start.id !== id));

const readOpen = (visit: Visit) => withTimeout(readOpenSessions(visit));

function openedBy({ known }: Start, open: OpenSession[]): SessionStartResult | null {
  // One that has been worked in was found by the salesperson, and belongs to an earlier visitor.
  const found = open.find(
    (row) => !known.includes(row.id) && !row.products_scanned && !row.products_added_to_bucket,
  );
  return found ? { ...found, success: true, session_id: found.id } : null;
}

/**
 * For a start that the backend would carry out twice: a walk-in, or a second visit. When its answer gets lost, the session is
 * looked for, at once and again before the next try.
 */
export async function startOnce(
  visit: Visit,
  send: () => Promise<SessionStartResult | null>,
): Promise<SessionStartResult | null> {
  const key = JSON.stringify(visit);
  const before = await readOpen(visit);
  const stored = await unanswered.read().catch(() => null);
  const lost = stored?.starts.find((start) => start.visit === key && !awaited.has(start.id));
  if (lost) await forget(lost);
  const earlier = lost && openedBy(lost, before);
  if (earlier) return earlier;

  const start = { id: newId(), visit: key, known: before.map(({ id }) => id), at: Date.now() };
  awaited.add(start.id);
  await changeStarts((starts) => [...starts, start]);
  let isInDoubt = false;
  try {
    return await send();
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    const opened = openedBy(start, await readOpen(visit).catch(() => []));
    if (opened) return opened;
    // The request may still be on its way.
    isInDoubt = true;
    throw error;
  } finally {
    if (!isInDoubt) await forget(start);
    awaited.delete(start.id);
  }
}
