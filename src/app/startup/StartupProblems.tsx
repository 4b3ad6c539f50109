import type { ComponentProps } from 'react';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { useSingleRun } from '@/ui/useSingleRun';
import { signOut } from '../signin/signOut';
import { StartupPage } from './StartupPage';

interface ProblemProps {
  retry: () => void;
}

const Problem = (notice: ComponentProps<typeof Notice>) => (
  <StartupPage>
    <Notice {...notice} />
  </StartupPage>
);

export const ConnectionProblem = ({ retry }: ProblemProps) => (
  <Problem
    symbol="📡"
    title="Connection Problem"
    message={[
      'Unable to reach the authentication server.',
      'This usually happens when your WiFi or mobile network blocks certain domains.',
      '',
      'Try switching to a different WiFi network or use mobile data.',
    ].join('\n')}
    actionLabel="Retry Connection"
    onAction={retry}
  />
);

export const SyncProblem = ({ error, retry }: ProblemProps & { error: string }) => (
  <Problem
    symbol="⚠️"
    title="Sync Problem"
    message={`Signed in but couldn't load your account data.\n${error}`}
    actionLabel="Retry"
    onAction={retry}
  />
);

/** A sign-in that works but belongs to no company yet. */
export function NoCompany({ retry }: ProblemProps) {
  const [leave, leaving] = useSingleRun(() => signOut());
  return (
    <Problem
      icon="business-outline"
      title="No Company Yet"
      message="Your account is not linked to a company. Ask your administrator to add you, then try again."
      actionLabel="Retry"
      onAction={retry}
    >
      <Button title="Sign Out" variant="ghost" loading={leaving} onPress={leave} />
    </Problem>
  );
}
