/*
 * Reads one approval request, finds the step that waits for the signed-in user and sends that
 * user's decision on it. `decide` works on the step found in the last read. So once OK is pressed
 * after a decision, the request is read again to bring its new state, unless the workflow is
 * complete, in which case the user leaves the screen.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { useAuth } from '@/app/useAuth';
import { useLeaveScreen } from '@/app/useLeaveScreen';
import { useSingleRun } from '@/app/useSingleRun';
import { showAlert } from '@/ui/alerts';
import { type ApprovalActionRequest, takeApprovalAction } from './approvalAction';
import { getApprovalDetail } from './approvalDetail';

export type Decision = ApprovalActionRequest['action'];

/** One request, and the signed-in user's decision on it. */
export function useApprovalDetail(instanceId: string) {
  const userId = useAuth().user?.id ?? '';
  const cache = useQueryClient();
  const leave = useLeaveScreen();
  // With `gcTime` 0 the answer is dropped as soon as nothing uses it, so a reopened request is not
  // drawn from an old one. `networkMode: 'always'` runs the read offline too, where it would
  // otherwise stay paused and pending.
  const {
    data: detail,
    isPending,
    refetch,
  } = useQuery({
    queryKey: ['approval', instanceId, userId],
    queryFn: () => getApprovalDetail(instanceId, userId),
    gcTime: 0,
    retry: false,
    networkMode: 'always',
  });

  const myStep = detail?.steps.find(
    ({ status, assignedTo }) => status === 'pending' && assignedTo.includes(userId),
  );

  const [running, setRunning] = useState<Decision | null>(null);
  const [decide] = useSingleRun(async (action: Decision, comment: string) => {
    if (!myStep) return;
    setRunning(action);
    const result = await takeApprovalAction({
      instanceId,
      stepId: myStep.id,
      action,
      comment: comment.trim() || undefined,
      userId,
    });
    setRunning(null);
    if (!result.success) {
      showAlert('Error', result.message);
      return;
    }
    void cache.invalidateQueries({ queryKey: ['me', 'mission'] });
    const next = () => (result.workflowComplete ? leave() : void refetch());
    showAlert(action === 'approve' ? 'Approved!' : 'Rejected', result.message, [
      { text: 'OK', onPress: next },
    ]);
  });

  return { detail, loading: isPending, reload: refetch, hasStep: !!myStep, decide, deciding: running };
}
