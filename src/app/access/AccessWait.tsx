import { Loading } from '@/ui/notices/Notice';
import { useAppSelector } from '../store';

/** What a screen shows while it isn't known yet whether the role may open it. */
export function AccessWait() {
  const isLost = useAppSelector((state) => !!state.navigationConfig.permissionsError);
  return <Loading label={isLost ? 'No answer yet. Trying again...' : 'Loading your access...'} />;
}
