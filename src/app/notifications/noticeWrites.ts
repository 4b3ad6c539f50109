import { insert, updateAll, type Write } from '../backend/commit/writes';
import { nowIso } from '../backend/nowIso';

interface OutgoingNotice {
  company_id: string;
  source_user_id?: string;
  type: string;
  title: string;
  message: string;
  entity_type: string;
  entity_id?: string;
  priority: number;
  action_required: boolean;
  action_type?: string;
  metadata: object;
}

/** The writes that put a notice into each user's inbox, for the commit that it reports on. */
export const noticeWrites = (notice: OutgoingNotice, userIds: readonly string[]): Write[] =>
  userIds.map((user_id) => insert('inbox_items', { ...notice, user_id, status: 'unread' }));

/** Closes everybody's notices that have asked for a decision on this record, for the commit that makes it. */
export const closeNotices = (company_id: string, entity_id: string): Write =>
  updateAll(
    'inbox_items',
    { company_id, entity_id, action_required: true, status: ['unread', 'read'] },
    { status: 'acted', acted_at: nowIso() },
  );
