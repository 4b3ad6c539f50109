import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { call, updateAll } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';

const NO_COMPANY = '00000000-0000-0000-0000-000000000000';

interface Status {
  status: 'read' | 'unread' | 'archived' | 'acted' | 'dismissed';
  read_at?: string;
  archived_at?: string;
  acted_at?: string;
}

type Chosen = { id: string } | { status: 'unread' };

/**
 * Changes the status of the signed-in user's notices: one by its id, or all unread ones. Answers how many were changed, with those of an
 * earlier press whose answer got lost.
 */
async function change(status: Status, only: Chosen): Promise<number> {
  const userId = getCurrentUserId();
  if (!userId) return 0;
  const theirs = { ...only, user_id: userId, company_id: getCurrentCompanyId() ?? NO_COMPANY };
  const press = { on: ['inbox_items', 'id' in only ? only.id : 'unread'], typed: status.status } as const;
  let unheard = 0;
  const [changed] = await commit<[number]>(press, async ({ earlier }) => {
    unheard = (earlier?.answers as [number] | undefined)?.[0] ?? 0;
    return [updateAll('inbox_items', theirs, status)];
  });
  return unheard + changed;
}

/**
 * Like `change`, but a failure is only logged and answered with 0. For changes that happen on the side, such as marking as
 * read.
 */
const changeQuietly = (status: Status, only: Chosen) =>
  change(status, only).catch((error) => {
    console.error(`Error marking notices as ${status.status}:`, error);
    return 0;
  });

const changeOne = async (id: string, status: Status) => (await changeQuietly(status, { id })) > 0;

export const markAllAsRead = () => changeQuietly({ status: 'read', read_at: nowIso() }, { status: 'unread' });

/** Archives a notice. Unlike the others it throws on a failure, which its screen shows. */
export const archiveInboxItem = async (id: string) =>
  (await change({ status: 'archived', archived_at: nowIso() }, { id })) > 0;
/** No screen uses it yet. */
export const toggleItemReadStatus = (id: string, unread: boolean) =>
  changeOne(id, { status: unread ? 'unread' : 'read' });
/** No screen uses it yet. */
export const markItemAsActed = (id: string) => changeOne(id, { status: 'acted', acted_at: nowIso() });
/** No screen uses it yet. */
export const dismissItem = (id: string) => changeOne(id, { status: 'dismissed' });

export async function markItemAsRead(id: string): Promise<boolean> {
  try {
    const press = { on: ['inbox_items', id], typed: 'seen' } as const;
    const [isMarked] = await commit(press, [call('mark_inbox_read', { p_inbox_id: id })]);
    return isMarked === true;
  } catch (error) {
    console.error('Error marking a notice as read:', error);
    return false;
  }
}

/** No screen uses it yet. */
export async function getUnreadCount(): Promise<number> {
  try {
    const { data, error } = await supabase.rpc('get_inbox_unread_count');
    return error ? 0 : Number(data) || 0;
  } catch {
    return 0;
  }
}
