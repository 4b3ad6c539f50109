import { supabase } from '../backend/client';
import { abortAfter } from '../backend/requests';

const LIMIT = 15_000;

/** How many notices of the inbox are unread; 0 when nobody answers. */
export async function fetchUnreadCount(companyId: string, userId: string): Promise<number> {
  try {
    return await abortAfter(LIMIT, async (signal) => {
      const known = await supabase.rpc('get_inbox_unread_count').abortSignal(signal);
      if (!known.error && typeof known.data === 'number') return known.data;
      const { count, error } = await supabase
        .from('inbox_items')
        .select('id', { count: 'exact', head: true })
        .eq('company_id', companyId)
        .eq('user_id', userId)
        .eq('status', 'unread')
        .abortSignal(signal);
      if (error) console.error('🔔 [Notif] Error fetching unread count:', error.message);
      return error ? 0 : (count ?? 0);
    });
  } catch (error) {
    console.error('🔔 [Notif] fetchUnreadCount error:', error);
    return 0;
  }
}
