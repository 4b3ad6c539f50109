/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { configureStore } from '@reduxjs/toolkit';
import { newId } from '../backend/ids';
import { notificationReducer, refreshUnreadCount } from './notificationState';

const mockBadge = jest.fn();
jest.mock('@/platform/notifications/notifications', () => ({
  setAppBadge: async (n: number) => mockBadge(n),
}));
jest.mock('@/platform/build', () => ({}));

test('a lost answer leaves the number of unread notices', async () => {
  const [userId, companyId] = [newId(), newId()];
  await insert('companies', [{ id: companyId, company_name: 'Acme' }]);
  await insert('users', [{ id: userId, company_id: companyId, email: 'ann@x.example' }]);
  await insert('inbox_items', [{ company_id: companyId, user_id: userId, type: 'task', title: 'New' }]);
  const store = configureStore({ reducer: { notification: notificationReducer } });
  const refresh = () => store.dispatch(refreshUnreadCount({ userId, companyId }));
  await refresh();
  jest.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Network request failed'));
  await refresh();
  expect(store.getState().notification.unreadCount).toBe(1);
  expect(mockBadge.mock.calls).toEqual([[1]]);
});
