import { useState } from 'react';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import { getCustomerVisitProfile } from '../revisit/visitProfile';
import { useSessionsChanged } from '../sessions/useSessionsChanged';
import { useCustomerSearch } from '../useCustomerSearch';
import type { Employee } from '../WithEmployee';
import { assignToSalesman } from './assignment';
import type { SalesmanAvailability } from './team';

interface Visitor {
  id: string;
  name: string;
  phone: string | null;
}

const UNANSWERED =
  'No answer came, so the assignment may have gone through. Look at the Sessions tab before you assign again.';

/** Who stands at the desk, and handing them to a salesman. Without a chosen customer it is a walk-in. */
export function useAssignment({ companyId, userId }: Employee, onAssigned: () => void) {
  const sessionsChanged = useSessionsChanged();
  const [customer, setCustomer] = useState<Visitor | null>(null);
  const [text, setText] = useState('');
  const matches = useCustomerSearch(companyId, text, {
    columns: ['name', 'phone', 'email'],
    limit: 15,
    deletedToo: true,
  });
  const profile = useRead({
    question: ['visitProfile', companyId, customer?.id],
    read: () => getCustomerVisitProfile(companyId, customer?.id ?? ''),
    enabled: !!customer,
    fresh: true,
    logAs: 'visit profile failed',
  });

  const handleSelectCustomer = (chosen: Visitor | null) => {
    setCustomer(chosen);
    setText('');
  };

  const [performAssignment, busy] = useSingleRun(
    async (salesman: SalesmanAvailability, visitor: Visitor | null) => {
      const result = await assignToSalesman({
        companyId,
        customerId: visitor?.id ?? null,
        workerId: salesman.worker_id,
        assignedBy: userId,
      });
      if (result.outcome === 'refused') return showAlert('Error', result.reason);
      if (result.outcome === 'unanswered') {
        void sessionsChanged();
        if (visitor) profile.retry();
        return showAlert('Error', UNANSWERED);
      }
      if (visitor) {
        const session = result.sessionId ? 'Created' : 'N/A';
        showAlert(
          '✅ Customer Assigned',
          `${nameOf(visitor)} has been assigned to ${salesman.name}.\n\nSession: ${session}`,
        );
        setCustomer(null);
      } else showAlert('✅ Assigned', `Walk-in customer assigned to ${salesman.name}`);
      onAssigned();
    },
  );

  async function handleAssignToSalesman(salesman: SalesmanAvailability) {
    const agreed = await (customer
      ? confirm('Assign Customer', `Assign ${nameOf(customer)} to ${salesman.name}?`, 'Assign')
      : confirm('Walk-in Assignment', `Assign walk-in customer to ${salesman.name}?`, 'Assign'));
    if (agreed) await performAssignment(salesman, customer);
  }

  return { customer, profile, text, setText, matches, busy, handleSelectCustomer, handleAssignToSalesman };
}

const nameOf = ({ name }: Visitor) => name || 'Walk-in';

export type Assigning = ReturnType<typeof useAssignment>;
