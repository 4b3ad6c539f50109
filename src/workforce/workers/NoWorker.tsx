import { Loading, Notice } from '@/ui/notices/Notice';
import { NO_PROFILE } from './myWorker';
import type { MyWorker } from './useMyWorker';

/** Shown in place of a worker's data while the profile is loading, can't be read or isn't linked to the login. */
export function NoWorker({ me, notLinked = NO_PROFILE }: { me: MyWorker; notLinked?: string }) {
  if (me.isLoading) return <Loading />;
  const message = !me.error || me.error === NO_PROFILE ? notLinked : me.error;
  if (!me.failed) return <Notice icon="person-outline" title="Profile Not Linked" message={message} />;
  return (
    <Notice
      icon="feather:wifi-off"
      title="Could not load"
      message={message}
      actionLabel="Retry"
      onAction={() => void me.refresh()}
    />
  );
}
