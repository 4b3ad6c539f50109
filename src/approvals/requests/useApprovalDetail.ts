import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { showAlert } from '@/ui/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { takeApprovalAction } from '../decisions/approvalAction';
import { getApprovalDetail } from './approvalDetail';

/** One request, and the signed-in user's decision on it. */
export function useApprovalDetail(instanceId: string) {
  const userId = useAuth().user?.id ?? '';
  const cache = useQueryClient();
  const leave = useLeaveScreen();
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

  const [deciding, setDeciding] = useState<Decision | null>(null);
  const [decide] = useSingleRun(async (action: Decision, comment: string) => {
    if (!myStep) return;
    setDeciding(action);
    const result = await takeApprovalAction({
      instanceId,
      stepId: myStep.id,
      action,
      comment: comment.trim() || undefined,
      userId,
    });
    if (result.success) {
      void cache.invalidateQueries({ queryKey: ['me', 'mission'] });
      showAlert(action === 'approve' ? 'Approved!' : 'Rejected', result.message, [
        { text: 'OK', onPress: result.workflowComplete ? leave : undefined },
      ]);
    } else {
      showAlert('Error', result.message);
    }
    // Until the levels show the decision, the buttons would ask for it again. A failed one may have landed all the same.
    await refetch();
    setDeciding(null);
  });

  return { detail, loading: isPending, reload: refetch, hasStep: !!myStep, decide, deciding };
}
