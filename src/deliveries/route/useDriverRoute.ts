import { useMemo } from 'react';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { useProofs } from '../proof/useProofs';
import { fetchRouteStops, isOpen, ROUTE, stopsToWork, withProofs } from './routeStops';

/** Today's stops as the driver knows them: what the backend last said, and the proofs of this phone. */
export function useDriverRoute(sheetStopId?: string) {
  const { user, companyId = '' } = useAuth();
  const access = useAccess();
  const isManager = access.canView('DeliveryAssignment');
  const read = useRead({
    question: [...ROUTE, companyId, isManager],
    read: () => fetchRouteStops(companyId, isManager ? undefined : user?.id),
    enabled: !!companyId && !!user && access.loaded,
    onAppReturn: true,
    keep: true,
    logAs: 'Error loading route:',
  });

  const { waiting, refused } = useProofs();
  const stops = useMemo(
    // The stop whose sheet is open still counts as open: its proof is just being sent and may be refused.
    () =>
      withProofs(
        read.data ?? [],
        waiting.filter(({ deliveryId }) => deliveryId !== sheetStopId),
      ),
    [read.data, waiting, sheetStopId],
  );

  const working = stopsToWork(user?.id, stops);
  return {
    read,
    stops,
    /** The stops that the user works. */
    working,
    current: working.find(isOpen),
    isManager,
    pendingSyncCount: waiting.length,
    refused,
  };
}
