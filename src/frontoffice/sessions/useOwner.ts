import { useId } from 'react';
import { queryClient } from '@/app/backend/queryCache';
import type { Employee } from '../WithEmployee';
import { loadOwnerIds } from './sessionLists';

/** The employee's ids as a salesman, asked once for all reads of a screen. */
export function useOwner({ companyId, userId }: Employee) {
  // With an id of its own, since `forget` breaks off a read that another screen may be waiting for.
  const queryKey = ['owner', companyId, userId, useId()];
  return {
    find: () =>
      queryClient.fetchQuery({
        queryKey,
        queryFn: () => loadOwnerIds(companyId, userId),
        staleTime: Infinity,
        retry: false,
      }),
    forget: () => queryClient.removeQueries({ queryKey }),
  };
}
