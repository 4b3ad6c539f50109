import { useEffect, useMemo, useRef } from 'react';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { useProofs } from '../proof/useProofs';
import { fetchRouteStops, isOpen, type RouteStop, withProofs } from './routeStops';

/** Today's stops as the driver knows them: what the backend last said, and the proofs of this phone. */
export function useDriverRoute(sheetStopId?: string) {
  const { user, companyId = '' } = useAuth();
  const access = useAccess();
  const isManager = access.canView('DeliveryAssignment');
  const read = useRead({
    question: ['deliveries', 'route', companyId, isManager],
    read: () => fetchRouteStops(companyId, isManager ? undefined : user?.id),
    enabled: !!companyId && !!user && access.loaded,
    onAppReturn: true,
    keep: true,
    logAs: 'Error loading route:',
  });

  const { waiting, refused, sent } = useProofs();
  const stops = useMemo(
    // The stop whose sheet is open still counts as open: its proof is just being sent and may be refused.
    () =>
      withProofs(read.data ?? [], [
        ...waiting.filter(({ deliveryId }) => deliveryId !== sheetStopId),
        ...sent,
      ]),
    [read.data, waiting, sent, sheetStopId],
  );

  // Reads the route again after a proof was sent or refused. There is a network then, and the office may have changed the
  // stops.
  const { retry } = read;
  const answers = sent.length + refused.length;
  const answersSeen = useRef(answers);
  useEffect(() => {
    if (answers > answersSeen.current) retry();
    answersSeen.current = answers;
  }, [answers, retry]);

  return {
    read,
    stops,
    current: stops.find(isOpen),
    isManager,
    pendingSyncCount: waiting.length,
    refused,
    setStatus: (id: string, status: RouteStop['status']) =>
      read.change((all) => all.map((stop) => (stop.id === id ? { ...stop, status } : stop))),
  };
}
