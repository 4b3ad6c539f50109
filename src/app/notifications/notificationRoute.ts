import type { NoticeData } from '@/platform/notifications/notifications.types';
import type { Target } from '../navigation/routes';

const INBOX: Target = { route: 'Inbox' };

/** The screen that a tapped notification opens; none without a category. */
export function parseNotificationNavigation({ category, entityType, entityId }: NoticeData): Target | null {
  const id = typeof entityId === 'string' ? entityId : undefined;
  switch (category) {
    case 'customer_assigned':
      if (!id) return INBOX;
      // The front desk's notice names the session, since a walk-in is no customer yet.
      return entityType === 'sales_session'
        ? { route: 'SessionDetail', params: { sessionId: id } }
        : { route: 'CustomerDetail', params: { customerId: id } };
    case 'task_assigned':
      return { route: 'Tasks', params: { taskId: id } };
    case 'approval_required':
      return { route: 'Inbox', params: { filter: 'approval' } };
    case 'payment_received':
      return { route: 'Payments', params: { paymentId: id } };
    case 'order_created':
      return { route: 'Orders', params: { orderId: id } };
    case 'delivery_update':
      return { route: 'Deliveries', params: { deliveryId: id } };
    default:
      return category ? INBOX : null;
  }
}
