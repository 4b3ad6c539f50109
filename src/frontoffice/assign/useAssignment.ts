import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useNewRecord } from '@/ui/saving/useNewRecord';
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

  const { record, saving: busy } = useNewRecord();
  const performAssignment = (salesman: SalesmanAvailability, visitor: Visitor | null) =>
    record({
      what: `the assignment of ${visitor ? nameOf(visitor) : 'a walk-in customer'} to ${salesman.name}`,
      write: (id) =>
        assignToSalesman(id, {
          companyId,
          customerId: visitor?.id ?? null,
          salesman,
          assignedBy: userId,
        }).catch((error) => {
          // Without an answer it may have been carried out, and then the board shows it.
          void sessionsChanged();
          if (visitor) profile.retry();
          throw error;
        }),
      saved(sessionId) {
        if (visitor) {
          showAlert(
            '✅ Customer Assigned',
            `${nameOf(visitor)} has been assigned to ${salesman.name}.\n\nSession: ${sessionId ? 'Created' : 'N/A'}`,
          );
          setCustomer(null);
        } else showAlert('✅ Assigned', `Walk-in customer assigned to ${salesman.name}`);
        onAssigned();
      },
      refusal: (error) => ['Error', messageOf(error, 'Failed to assign customer')],
    });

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
