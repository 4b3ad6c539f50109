import { route } from '@/app/route';

export const approvalsRoutes = {
  Inbox: route({ title: 'Messages & Notifications', opens: 'modal', plainHeader: true }),
  ApprovalDetail: route<{ instanceId: string; stepId?: string }>({
    title: 'Approval Details',
    screen: () => require('./ApprovalDetailScreen').ApprovalDetailScreen,
  }),
  NotificationDetail: route<{ item: object }>(),
  QuickActions: route(),
  Approvals: route({ screen: () => require('./ApprovalsScreen').ApprovalsScreen }),
};
