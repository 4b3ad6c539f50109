import { route } from '@/app/route';
import type { InboxItem } from './inboxRecords';

export const approvalsRoutes = {
  Inbox: route({
    opens: 'modal',
    screen: () => require('./InboxScreen').InboxScreen,
  }),
  ApprovalDetail: route<{ instanceId: string; stepId?: string }>({
    screen: () => require('./ApprovalDetailScreen').ApprovalDetailScreen,
  }),
  NotificationDetail: route<{ item: InboxItem }>({
    screen: () => require('./NotificationDetailScreen').NotificationDetailScreen,
  }),
  QuickActions: route({ screen: () => require('./QuickActionsScreen').QuickActionsScreen }),
  Approvals: route({ screen: () => require('./ApprovalsScreen').ApprovalsScreen }),
};
