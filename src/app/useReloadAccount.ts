import { syncWithCognito } from './authState';
import { cognitoGetCurrentUserFast } from './identity';
import { useAppDispatch } from './store';
import { useSingleRun } from './useSingleRun';

/** Loads the signed-in employee's account anew. */
export function useReloadAccount() {
  const dispatch = useAppDispatch();
  const [reload] = useSingleRun(async () => {
    const identity = await cognitoGetCurrentUserFast().catch(() => null);
    if (identity) await dispatch(syncWithCognito(identity));
  });
  return () => void reload();
}
