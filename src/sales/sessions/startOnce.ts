import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import type { SessionStartResult } from './sessionRecords';

interface Visit {
  companyId: string;
  salesmanId: string;
  customerId: string | null;
}

/** After this long, the next start is for somebody else. */
const SAME_VISITOR_MS = 10 * 60_000;

/** Starts that got no answer, with the sessions that were open before them. */
const unanswered = new Map<string, { known: Set<string>; at: number }>();

async function readOpen({ companyId, salesmanId, customerId }: Visit) {
  const query = supabase
    .from('sales_sessions')
    .select('id, session_number, opportunity_id, customer_id, products_scanned, products_added_to_bucket')
    .match({ company_id: companyId, salesman_id: salesmanId, status: 'active' });
  const { data, error } = await withTimeout(
    customerId ? query.eq('customer_id', customerId) : query.is('customer_id', null),
  );
  if (error) throw error;
  return data;
}

/**
 * For a start that the backend would carry out twice: a walk-in, or a second visit. When its answer gets lost, the session is
 * looked for, at once and again before the next try.
 */
export async function startOnce(
  visit: Visit,
  start: () => Promise<SessionStartResult | null>,
): Promise<SessionStartResult | null> {
  const key = JSON.stringify(visit);
  const openedBy = (open: Awaited<ReturnType<typeof readOpen>>): SessionStartResult | null => {
    const lost = unanswered.get(key);
    unanswered.delete(key);
    if (!lost || Date.now() - lost.at > SAME_VISITOR_MS) return null;
    // One that has been worked in was found by the salesperson, and belongs to an earlier visitor.
    const found = open.find(
      (row) => !lost.known.has(row.id) && !row.products_scanned && !row.products_added_to_bucket,
    );
    return found ? { ...found, success: true, session_id: found.id } : null;
  };

  const before = await readOpen(visit);
  const earlier = openedBy(before);
  if (earlier) return earlier;
  try {
    return await start();
  } catch (error) {
    if (!isOutcomeUnknown(error)) throw error;
    const lost = { known: new Set(before.map(({ id }) => id)), at: Date.now() };
    unanswered.set(key, lost);
    const opened = await readOpen(visit).then(openedBy, () => null);
    if (opened) return opened;
    // The request may still be on its way.
    unanswered.set(key, lost);
    throw error;
  }
}
