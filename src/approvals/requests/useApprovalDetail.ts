import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { isPassing } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { takeApprovalAction } from '../decisions/approvalAction';
import { getApprovalDetail } from './approvalDetail';

/** One request, and the signed-in user's decision on it. */
export function useApprovalDetail(instanceId: string) {
  const userId = useAuth().user?.id ?? '';
  const leave = useLeaveScreen();
  const read = useRead({
    question: ['approval', instanceId],
    read: async () => {
      const detail = await getApprovalDetail(instanceId, userId);
      // `getApprovalDetail` also answers null for a lost network. Thrown, it leaves the last answer on the screen.
      if (!detail) throw new Error('Failed to load approval details');
      return detail;
    },
    fresh: true,
  });

  const myStep = read.data?.steps.find(
    ({ status, assignedTo }) => status === 'pending' && assignedTo.includes(userId),
  );

  const [deciding, setDeciding] = useState<Decision | null>(null);
  /** Kept when a decision fails, for the next try. */
  const [comment, setComment] = useState('');
  const [decide] = useSingleRun(async (action: Decision) => {
    if (!myStep) return;
    setDeciding(action);
    const same = sameAccount();
    const result = await takeApprovalAction({
      instanceId,
      stepId: myStep.id,
      action,
      comment: comment.trim() || undefined,
      userId,
    });
    // Another user has signed in meanwhile.
    if (!same()) return;
    if (result.success) {
      setComment('');
      showAlert(action === 'approve' ? 'Approved!' : 'Rejected', result.message, [
        { text: 'OK', onPress: result.workflowComplete ? leave : undefined },
      ]);
    } else {
      tellFailure(result.cause, 'Error', result.message);
    }
    // The buttons stay busy until the new state is read. After a refusal too: a colleague may have decided first.
    if (!isPassing(result.cause)) {
      void readAgain(['me', 'mission']);
      await read.refresh({ quiet: true });
    }
    setDeciding(null);
  });

  return { read, hasStep: !!myStep, comment, setComment, decide, deciding };
}
