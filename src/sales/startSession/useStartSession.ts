import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { failureOf } from '../failedAnswer';
import { useSession } from '../sessions/SessionContext';
import { createSalesSession } from '../sessions/sessions';
import type { PickedCustomer, Salesperson } from './visitPicks';

interface Visit {
  /** Without one it is a walk-in. */
  customer?: PickedCustomer;
  /** Without one the signed-in employee serves. */
  salesperson: Salesperson | null;
  /** Opens a second visit although there is an open one. */
  revisitReason?: string;
}

/**
 * Starts a session that the signed-in employee serves. The lines on the screen that has opened the picker go along, and a checkout goes on
 * with the new session.
 */
function useStartForMyself() {
  const { startSession } = useSession();
  const { lines, walkIn, onStarted } = useRouteParams('CustomerSelect') ?? {};

  return async ({ customer, revisitReason }: Visit) => {
    const answer = await startSession({
      customerId: customer?.id,
      customerName: customer?.name,
      forceNew: !!revisitReason,
      revisitReason,
      lines,
      walkIn,
    });
    if (answer.success)
      onStarted?.({
        sessionId: answer.session_id ?? null,
        customerId: customer?.id ?? null,
        customerName: customer?.name ?? null,
        opportunityId: answer.opportunity_id ?? null,
      });
    return answer;
  };
}

const startForColleague = ({ customer, revisitReason }: Visit, colleague: Salesperson) =>
  createSalesSession({
    customerId: customer?.id,
    salesmanWorkerId: colleague.worker_id,
    salesmanUserId: colleague.user_id,
    forceNew: !!revisitReason,
    revisitReason,
  });

/** Starts sessions from the customer picker, tells how it went and, on success, closes the picker. */
export function useStartSession() {
  const session = useSession();
  const { user } = useAuth();
  const leave = useLeaveScreen();
  const startForMyself = useStartForMyself();
  const [revisit, setRevisit] = useState<Visit | null>(null);

  const [start, starting] = useSingleRun(async (visit: Visit) => {
    const { customer, salesperson } = visit;
    const same = sameAccount();
    const colleague = salesperson && salesperson.user_id !== user?.id ? salesperson : null;
    const answer = await (colleague ? startForColleague(visit, colleague) : startForMyself(visit));
    if (!same()) return;
    if (!answer.success) {
      return tellFailure(failureOf(answer, 'Failed to create session'), 'Error');
    }
    await session.refreshSession();
    const assigned = salesperson ? ` — assigned to ${salesperson.name}` : '';
    const done = [{ text: 'OK', onPress: leave }];
    if (!customer) {
      showAlert('✅ Walk-in Session Started', `Sales session started for walk-in customer${assigned}`, done);
    } else if (answer.joined) {
      const number = answer.session_number ? ` (${answer.session_number})` : '';
      showAlert(
        'Session already open',
        `${customer.name} already has a session open today${number}. You have joined it.`,
        [
          { text: 'Continue', onPress: leave },
          { text: 'Start a new visit', style: 'destructive', onPress: () => setRevisit(visit) },
        ],
      );
    } else {
      showAlert('✅ Session Started', `Sales session started for ${customer.name}${assigned}`, done);
    }
  });

  return {
    start: (visit: Visit) => void start(visit),
    starting,
    /** The customer for whom the reason of a second visit is being asked. */
    revisitOf: revisit?.customer,
    cancelRevisit: () => setRevisit(null),
    startRevisit: (revisitReason: string) => {
      setRevisit(null);
      if (revisit) void start({ ...revisit, revisitReason });
    },
  };
}
