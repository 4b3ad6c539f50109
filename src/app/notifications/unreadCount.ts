/*
 * Asks the backend's counting function first and counts the matching rows only when that gives an
 * error or no number; one time limit covers both requests.
 */
import { supabase } from '../backend/client';
import { abortAfter } from '../backend/requests';

const LIMIT = 15_000;

/** How many notices of the inbox are unread. */
export const fetchUnreadCount = (companyId: string, userId: string): Promise<number> =>
  abortAfter(LIMIT, async (signal) => {
    const known = await supabase.rpc('get_inbox_unread_count').abortSignal(signal);
    // A count of 0 is a number too and is returned here.
    if (!known.error && typeof known.data === 'number') return known.data;
    const { count } = await supabase
      .from('inbox_items')
      .select('id', { count: 'exact', head: true })
      .eq('company_id', companyId)
      .eq('user_id', userId)
      .eq('status', 'unread')
      .abortSignal(signal)
      .throwOnError();
    return count ?? 0;
  });
