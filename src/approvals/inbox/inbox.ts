import { supabase } from '@/app/backend/client';
import { isMissingProcedure, messageOf } from '@/app/backend/failures';
import { transformInboxItems } from './inboxItems';
import type { InboxItem, InboxItemRecord } from './inboxRecords';

interface InboxQuery {
  companyId: string;
  userId: string;
  filters?: Record<string, unknown>;
}

/** What waits in the employee's inbox, newest first. Throws when no way of reading it works. */
export async function fetchInboxItems(query: InboxQuery): Promise<InboxItem[]> {
  try {
    const { data, error } = await supabase.rpc('get_unified_inbox', {
      p_company_id: query.companyId,
      p_user_id: query.userId,
      p_filters: query.filters ?? {},
    });
    // The backend may answer null for the buttons of an entry that has none.
    if (!error) return (data ?? []).map((item: InboxItem) => ({ ...item, actions: item.actions ?? [] }));
    if (isMissingProcedure(error)) console.log('The backend has no unified inbox; reading the notices.');
    else console.error('Error fetching inbox:', error);
  } catch (error) {
    console.error('Error fetching inbox:', error);
  }
  return fetchInboxItemsDirect(query);
}

async function fetchInboxItemsDirect({ companyId, userId }: InboxQuery): Promise<InboxItem[]> {
  const notices = await supabase.rpc('get_user_inbox', {
    p_user_id: userId,
    p_company_id: companyId,
    p_limit: 50,
  });
  if (notices.data) return transformInboxItems(notices.data);
  if (notices.error) console.error('Error reading the notices:', notices.error.message);

  const { data, error } = await supabase
    .from('inbox_items')
    .select('*')
    .eq('company_id', companyId)
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .limit(50)
    .overrideTypes<InboxItemRecord[], { merge: false }>();
  if (error) throw new Error(messageOf(error, 'Failed to load the inbox'));
  return transformInboxItems(data);
}

/** No screen uses it yet. */
export async function fetchInboxStats(query: InboxQuery) {
  const items = await fetchInboxItems(query);
  const count = (test: (item: InboxItem) => boolean) => items.filter(test).length;
  return {
    total: items.length,
    unread: count(({ isRead }) => !isRead),
    byPriority: {
      high: count(({ priority }) => priority === 'high'),
      medium: count(({ priority }) => priority === 'medium'),
      low: count(({ priority }) => priority === 'low'),
    },
    byType: {
      approval: count(({ type }) => type === 'approval'),
      task: count(({ type }) => type === 'task'),
      alert: count(({ type }) => type === 'alert'),
      followup: count(({ type }) => type === 'followup'),
    },
  };
}
