import type { NoticeData } from '@/platform/notifications.types';
import type { RouteName } from '../navigation/routes';

export interface NotificationRoute {
  screen: RouteName;
  params?: Record<string, unknown>;
}

/** The screen that a notification is about. One without a category is about none. */
export function parseNotificationNavigation({
  category,
  entityType,
  entityId,
}: NoticeData): NotificationRoute | null {
  switch (category) {
    case 'customer_assigned':
      // The front desk's notice names the session, since a walk-in is no customer yet.
      return entityType === 'sales_session'
        ? { screen: 'SessionDetail', params: { sessionId: entityId } }
        : { screen: 'CustomerDetail', params: { customerId: entityId } };
    case 'task_assigned':
      return { screen: 'Tasks', params: { taskId: entityId } };
    case 'approval_required':
      return { screen: 'Inbox', params: { filter: 'approval' } };
    case 'payment_received':
      return { screen: 'Payments', params: { paymentId: entityId } };
    case 'order_created':
      return { screen: 'Orders', params: { orderId: entityId } };
    case 'delivery_update':
      return { screen: 'Deliveries', params: { deliveryId: entityId } };
    default:
      return category ? { screen: 'Inbox' } : null;
  }
}
