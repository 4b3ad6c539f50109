/*
 * Runs a decision on a leave application from the press to the renewed list. Both `approve` and
 * `reject` pass through `act`, which lets one decision at a time run for each application, reports
 * a failure and rereads the leave lists before releasing the ID.
 */
import { useRef, useState } from 'react';
import { isPassing, messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { AlreadyDecided } from '../../decisions';
import { approveLeaveApplication, rejectLeaveApplication } from '../leave';

/** Approves and rejects leave applications. Each stays busy until the list has been read again. */
export function useLeaveDecision() {
  const { user, companyId = '' } = useAuth();
  // The set changes at once, while `busy` is seen only after the next render, so the set is what
  // stops a quick second press.
  const acting = useRef(new Set<string>()).current;
  const [busy, setBusy] = useState<string[]>([]);

  async function act(id: string, decision: () => Promise<unknown>, tell: (error: unknown) => void) {
    if (acting.has(id)) return;
    setBusy([...acting.add(id)]);
    // The failure becomes a value instead of a throw, so a failed decision still reaches the lines
    // that release the ID.
    const failure = await decision().then(
      () => null,
      (error) => error,
    );
    if (failure) tell(failure);
    if (!isPassing(failure)) await readAgain(['workforce', 'leave']);
    acting.delete(id);
    setBusy([...acting]);
  }

  async function approve(id: string) {
    if (!(await confirm('Approve Leave', 'Are you sure you want to approve this leave request?', 'Approve')))
      return;
    await act(
      id,
      () => approveLeaveApplication(companyId, id, user?.email || null),
      (error) => tellFailure(error, 'Could not approve', messageOf(error, 'Failed to approve leave request')),
    );
  }

  /** `onSettled` is called when the application is decided, by this user or a colleague. */
  const reject = (id: string, reason: string, onSettled: () => void) =>
    act(
      id,
      () => rejectLeaveApplication(id, reason).then(onSettled),
      (error) => {
        const isSettled = error instanceof AlreadyDecided;
        // An application already decided counts as settled, so the sheet closes; after other
        // failures it stays open with the typed reason.
        if (isSettled) onSettled();
        const refusal = isSettled ? error.message : 'Failed to reject leave request';
        tellFailure(error, 'Error', refusal);
      },
    );

  return { isBusy: (id: string) => busy.includes(id), approve, reject };
}
