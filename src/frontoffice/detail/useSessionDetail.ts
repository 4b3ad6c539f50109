import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useRead } from '@/ui/read/useRead';
import { loadJourney } from '../journey/journey';
import { useOwner } from '../sessions/useOwner';
import type { Employee } from '../WithEmployee';
import { loadEnquiries, loadSession, maySee } from './sessionDetail';

type DetailTab = 'overview' | 'products' | 'quotes' | 'orders' | 'payments' | 'timeline';

/** One session with its enquiries, and the customer's quotes, orders and invoices once a tab needs them. */
export function useSessionDetail(employee: Employee, sessionId: string) {
  const { companyId, userId } = employee;
  const { dataScope } = useAccess();
  const owner = useOwner(employee);
  const ownOnly = dataScope('sessions') === 'own';
  const read = useRead({
    question: ['sessions', 'detail', companyId, sessionId, ownOnly],
    read: async () => {
      const [session, ids] = await Promise.all([
        loadSession(companyId, sessionId),
        ownOnly ? owner.find() : { userId },
      ]);
      return session && { session, ids };
    },
    logAs: '[SessionDetail] Session load error:',
  });
  const session = read.data && maySee(read.data.session, read.data.ids, dataScope) ? read.data.session : null;

  const enquiries = useRead({
    question: ['sessions', 'enquiries', companyId, sessionId],
    read: () => loadEnquiries(companyId, sessionId),
    logAs: '[SessionDetail] Enquiries load error:',
  });

  const [tab, setTab] = useState<DetailTab>('overview');
  const [fullHistory, setFullHistory] = useState(false);
  // Counts the pulls to refresh. As a part of the query key it makes the customer's journey be read again when one of its tabs is next
  // shown.
  const [pulls, setPulls] = useState(0);
  const customerId = session?.customer?.id;
  const since = fullHistory ? undefined : session?.started_at;
  const onJourney = !!customerId && tab !== 'overview' && tab !== 'products';
  const journey = useRead({
    question: ['journey', companyId, customerId, since, pulls],
    read: () => loadJourney(companyId, customerId ?? '', since),
    enabled: onJourney,
    fresh: true,
    logAs: '[SessionDetail] Journey load error:',
  });

  const refresh = () => {
    setPulls((before) => before + 1);
    return Promise.all([read.refresh(), enquiries.refresh()]);
  };
  return { read, session, enquiries, journey, onJourney, tab, setTab, fullHistory, setFullHistory, refresh };
}

export type Detail = ReturnType<typeof useSessionDetail>;
