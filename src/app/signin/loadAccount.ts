import { deactivatePushToken } from '../notifications/pushRegistration';
import { store } from '../store';
import { syncWithCognito } from './authState';
import { forgetNotices } from './forgetAccount';
import type { IdentityUser } from './identity';

/** Nobody is signed in here any more, though nobody has signed out: no notice may come, and none may stay. */
export function endNotices() {
  void deactivatePushToken();
  forgetNotices();
}

/** Loads the account of a sign-in, as the thunk does. A refused one gets no more notices on this phone. */
export function loadAccount(identity: IdentityUser) {
  const loading = store.dispatch(syncWithCognito(identity));
  void loading.then((action) => {
    if (syncWithCognito.rejected.match(action) && action.meta.refused) endNotices();
  });
  return loading;
}
