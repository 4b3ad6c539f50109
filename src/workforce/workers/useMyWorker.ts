import { useState } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { findMyWorkerProfile, resolutionOf } from './myWorker';

const UNREACHABLE = 'Could not reach the server to load your worker profile. Please try again.';

/** The worker profile of whoever is signed in. */
export function useMyWorker() {
  const { user, companyId = '' } = useAuth();
  const userId = user?.id ?? '';
  const email = user?.email || null;
  const signedIn = !!companyId && !!userId;
  // The worker's id arrives before the whole profile, so that a screen can start reading other rows. It only counts for the
  // user for whom it was read.
  const asker = [companyId, userId, email].join();
  const [found, setFound] = useState<{ asker: string; id: string }>();
  const read = useRead({
    question: ['workforce', 'me', companyId, email],
    read: () => resolutionOf(findMyWorkerProfile(companyId, userId, email, (id) => setFound({ asker, id }))),
    enabled: signedIn,
    logAs: 'useMyWorker error:',
  });
  const worker = read.data?.worker ?? null;
  const failed = read.status === 'failed';
  const foundId = read.status === 'loading' && found?.asker === asker ? found.id : null;
  return {
    companyId,
    worker,
    workerId: worker?.id ?? foundId,
    isLoading: signedIn && read.status === 'loading',
    /** The request failed, so there may be a profile. Without it, `error` says why there is none. */
    failed,
    error: failed ? UNREACHABLE : (read.data?.refusal ?? null),
    refresh: read.refresh,
  };
}

export type MyWorker = ReturnType<typeof useMyWorker>;
