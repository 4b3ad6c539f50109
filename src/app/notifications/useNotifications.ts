import { useInboxNotices } from './useInboxNotices';
import { type Navigation, useNotificationTaps } from './useNotificationTaps';

/** Keeps the signed-in employee's notifications alive while the app runs. */
export function useNotifications(navigation: Navigation) {
  useInboxNotices();
  useNotificationTaps(navigation);
}
