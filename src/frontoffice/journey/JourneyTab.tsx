import { Notice } from '@/ui/notices/Notice';
import { ReadView } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import type { SessionDetail } from '../detail/sessionDetail';
import { Orders, Payments, Quotes } from './documents';
import type { Journey } from './journey';
import { journeyEvents } from './journeyEvents';
import { Timeline } from './Timeline';

interface JourneyTabProps {
  tab: 'quotes' | 'orders' | 'payments' | 'timeline';
  session: SessionDetail;
  journey: Read<Journey>;
  fullHistory: boolean;
}

const NO_JOURNEY: Journey = { quotes: [], orders: [], invoices: [] };
const LISTS = {
  quotes: { of: 'quotes', icon: 'document-text-outline', List: Quotes },
  orders: { of: 'orders', icon: 'cart-outline', List: Orders },
  payments: { of: 'invoices', icon: 'cash-outline', List: Payments },
} as const;

export function JourneyTab({ tab, session, journey, fullHistory }: JourneyTabProps) {
  if (!session.customer)
    return tab === 'timeline' ? (
      <Timeline events={journeyEvents(session, NO_JOURNEY)} />
    ) : (
      <Notice icon="person-outline" title={`Walk-in customer — no ${tab} linked`} />
    );
  return (
    <ReadView read={journey} failedTitle="Couldn't load the customer's journey">
      {(documents) => {
        if (tab === 'timeline') return <Timeline events={journeyEvents(session, documents)} />;
        const { of, icon, List } = LISTS[tab];
        if (documents[of].length) return <List {...documents} />;
        return <Notice icon={icon} title={`No ${of}${fullHistory ? '' : ' since session started'}`} />;
      }}
    </ReadView>
  );
}
