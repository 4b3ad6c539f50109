import { deactivatePushToken } from '../notifications/pushRegistration';
import { store } from '../store';
import { syncWithCognito } from './authState';
import { forgetNotices } from './forgetAccount';
import type { IdentityUser } from './identity';

/** For a sign-in that was refused or has run out: stops the pushes to this phone and removes the notices that it shows. */
export function endNotices() {
  void deactivatePushToken();
  forgetNotices();
}

/** Loads the account of a sign-in into the store. When the account is refused, this phone gets no more notices for it. */
export function loadAccount(identity: IdentityUser) {
  const loading = store.dispatch(syncWithCognito(identity));
  void loading.then((action) => {
    if (syncWithCognito.rejected.match(action) && action.meta.refused) endNotices();
  });
  return loading;
}
