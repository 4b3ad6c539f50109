import { clearAuth } from './authState';
import { clearNavigationConfig } from './navigationState';
import { clearNotificationState } from './notificationState';
import { clearQueryCache } from './queryCache';
import { store } from './store';

/** Nothing that the last user has read stays in the running app. The identity and the push registration end in `signOut`. */
export function forgetAccount() {
  store.dispatch(clearAuth());
  store.dispatch(clearNavigationConfig());
  store.dispatch(clearNotificationState());
  clearQueryCache();
}
