import { filledText } from '@/app/backend/looseValues';
import type { InboxAction, InboxItem, InboxItemRecord } from './inboxRecords';

const TYPES: Readonly<Record<string, string>> = {
  customer_assigned: 'task',
  approval_required: 'approval',
  follow_up_reminder: 'followup',
  approval_approved: 'alert',
  approval_rejected: 'alert',
  session_started: 'alert',
  opportunity_update: 'alert',
  system_alert: 'alert',
};

const START_SESSION: InboxAction = {
  label: 'Start Session',
  type: 'start_session',
  variant: 'primary',
  icon: 'play-circle',
};
const DECISIONS: InboxAction[] = [
  { label: 'Approve', type: 'approve', variant: 'success' },
  { label: 'Reject', type: 'reject', variant: 'danger' },
];
const VIEW: InboxAction = { label: 'View', type: 'view', variant: 'primary' };

function actionsOf({ type, action_type }: InboxItemRecord): InboxAction[] {
  if (type === 'customer_assigned') return [START_SESSION];
  return action_type === 'approve' ? DECISIONS : [VIEW];
}

/** Notices as the inbox shows them, in the order of the rows. */
export const transformInboxItems = (rows: InboxItemRecord[]): InboxItem[] =>
  rows.map((row) => {
    const entity = { entityType: row.entity_type || 'sales_session', entityId: row.entity_id };
    return {
      id: row.id,
      type: TYPES[row.type] ?? row.type,
      title: row.title,
      description: row.message ?? '',
      priority: row.priority === 1 ? 'high' : row.priority === 2 ? 'medium' : 'low',
      isRead: row.status !== 'unread',
      isActionable: row.action_required,
      createdAt: row.created_at,
      context: {
        ...entity,
        entityNumber: filledText(row.metadata?.session_number) ?? '',
        customerName: filledText(row.metadata?.customer_name),
      },
      actions: actionsOf(row),
      sourceAction: { ...entity, availableTransitions: [] },
      metadata: row.metadata,
    };
  });
