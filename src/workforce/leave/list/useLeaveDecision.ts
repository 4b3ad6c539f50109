import { useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { AlreadyDecided } from '../../tables';
import { approveLeaveApplication, rejectLeaveApplication } from '../leave';

/** Deciding applications, several at a time. One stays busy until the list has been read again. */
export function useLeaveDecision() {
  const { user, companyId = '' } = useAuth();
  const acting = useRef(new Set<string>()).current;
  const [busy, setBusy] = useState<string[]>([]);

  async function act(id: string, decision: () => Promise<unknown>) {
    if (acting.has(id)) return;
    setBusy([...acting.add(id)]);
    await decision();
    await readAgain(['workforce', 'leave']);
    acting.delete(id);
    setBusy([...acting]);
  }

  async function approve(id: string) {
    if (!(await confirm('Approve Leave', 'Are you sure you want to approve this leave request?', 'Approve')))
      return;
    await act(id, () =>
      approveLeaveApplication(companyId, id, user?.email || null).catch((error) =>
        showAlert('Could not approve', messageOf(error, 'Failed to approve leave request')),
      ),
    );
  }

  /** `onSettled` is called when there is nothing left to reject. */
  const reject = (id: string, reason: string, onSettled: () => void) =>
    act(id, () =>
      rejectLeaveApplication(id, reason).then(onSettled, (error) => {
        if (error instanceof AlreadyDecided) onSettled();
        showAlert(
          'Error',
          error instanceof AlreadyDecided ? error.message : 'Failed to reject leave request',
        );
      }),
    );

  return { isBusy: (id: string) => busy.includes(id), approve, reject };
}
