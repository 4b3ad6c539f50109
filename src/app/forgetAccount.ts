import { dismissNotices } from '@/platform/notifications';
import { clearAuth } from './authState';
import { clearNavigationConfig } from './navigationState';
import { clearNotificationState } from './notificationState';
import { setBadgeCount } from './notifications/notices';
import { clearQueryCache } from './queryCache';
import { store } from './store';

/** Nothing that the last user has read stays in the running app. The identity and the push registration end in `signOut`. */
export function forgetAccount() {
  store.dispatch(clearAuth());
  store.dispatch(clearNavigationConfig());
  store.dispatch(clearNotificationState());
  clearQueryCache();
  forgetNotices();
}

/** Takes the last user's notices off the phone's own screens. */
export function forgetNotices() {
  void setBadgeCount(0);
  dismissNotices().catch(() => {});
}
