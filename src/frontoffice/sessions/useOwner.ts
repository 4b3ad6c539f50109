import { useMemo } from 'react';
import type { OwnerIds } from '@/app/access/ownership';
import type { Employee } from '../WithEmployee';
import { loadOwnerIds } from './sessionLists';

/** The employee's ids as a salesman, asked once for all reads of a screen. */
export function useOwner({ companyId, userId }: Employee) {
  return useMemo(() => {
    let held: Promise<OwnerIds> | undefined;
    const forget = () => {
      held = undefined;
    };
    const find = () => {
      held ??= loadOwnerIds(companyId, userId).catch((error) => {
        forget();
        throw error;
      });
      return held;
    };
    return { find, forget };
  }, [companyId, userId]);
}
