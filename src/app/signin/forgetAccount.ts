import { dismissNotices } from '@/platform/notifications/notifications';
import { withdrawAlerts } from '@/ui/asking/alerts';
import { withdrawChoices } from '@/ui/asking/ChoiceSheet';
import { clearNavigationConfig } from '../access/navigationState';
import { clearQueryCache } from '../backend/queryCache';
import { setBadgeCount } from '../notifications/notices';
import { clearNotificationState } from '../notifications/notificationState';
import { store } from '../store';
import { clearAuth } from './authState';

/** Clears everything of the last user from the running app. `signOut` also ends the identity and the push registration. */
export function forgetAccount() {
  store.dispatch(clearAuth());
  store.dispatch(clearNavigationConfig());
  store.dispatch(clearNotificationState());
  clearQueryCache();
  withdrawAlerts();
  withdrawChoices(() => true);
  forgetNotices();
}

/** Takes the last user's notices off the phone's own screens. */
export function forgetNotices() {
  void setBadgeCount(0);
  dismissNotices().catch(() => {});
}
