/*
 * Ties each approvals screen name to the parameters it takes and to a function that loads its
 * component. The `require` sits inside that function, so a screen's module is loaded when `screen`
 * is called, and not when this map is imported.
 */
import { route } from '@/app/navigation/route';
import type { InboxItem } from './inbox/inboxRecords';

export const approvalsRoutes = {
  /** Push notifications bring a kind along. The inbox ignores it and shows everything. */
  Inbox: route<{ filter?: 'approval' } | undefined>({
    opens: 'modal',
    screen: () => require('./inbox/InboxScreen').InboxScreen,
  }),
  ApprovalDetail: route<{ instanceId: string; stepId?: string }>({
    screen: () => require('./requests/ApprovalDetailScreen').ApprovalDetailScreen,
  }),
  NotificationDetail: route<{ item: InboxItem }>({
    screen: () => require('./notification/NotificationDetailScreen').NotificationDetailScreen,
  }),
  QuickActions: route({ screen: () => require('./quickActions/QuickActionsScreen').QuickActionsScreen }),
  Approvals: route({ screen: () => require('./requests/ApprovalsScreen').ApprovalsScreen }),
};
