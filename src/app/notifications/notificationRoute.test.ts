import { parseNotificationNavigation } from './notificationRoute';

test.each([
  [{ entityId: 'c' }, { route: 'CustomerDetail', params: { customerId: 'c' } }],
  [
    { entityId: 's', entityType: 'sales_session' },
    { route: 'SessionDetail', params: { sessionId: 's' } },
  ],
  [{ entityId: null }, { route: 'Inbox' }],
])('an assigned customer with %j leads to %j', (data, target) => {
  expect(parseNotificationNavigation({ category: 'customer_assigned', ...data })).toEqual(target);
});
