/*
 * Follows one work item through its action and keeps checking whether it still waits for the user.
 * An approval is judged by its own steps, other work by its presence in the Mission list. `act`
 * asks first, runs the decision or the completion, starts fresh reads and then stores the outcome.
 * The flags returned at the end combine that outcome's surroundings, so screens needn't compare
 * reads themselves.
 */
import { useState } from 'react';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { MISSION, useMission } from '@/app/assistant/useMission';
import { NoAnswer } from '@/app/backend/commit/errors';
import { causeOf, messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { takeApprovalAction } from '@/approvals/decisions/approvalAction';
import { getApprovalDetailByStep } from '@/approvals/requests/approvalDetail';
import { completeFollowup } from '@/crm/followups/followups';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import { keyOf } from '../items/workItems';
import { type Action, questionBefore } from './questions';

export type Done = { phase: 'done'; action: Action; message: string; workflowComplete: boolean };
/** `isUnheard`: no answer came, so it may be done all the same. */
type Failed = { phase: 'failed'; message: string; isUnheard: boolean };
type ActionState = { phase: 'idle' } | { phase: 'acting'; action: Action } | Done | Failed;

/** One work item as it stands now, and the action that its source allows. */
export function useOperation(item: WorkItem) {
  const { user, companyId } = useAuth();
  const userId = user?.id ?? '';
  const isApproval = item.source === 'approval';
  const [state, setState] = useState<ActionState>({ phase: 'idle' });

  // Work that isn't an approval is done on other screens. So whenever the user returns, this reads whether it is still open.
  const mission = useMission(isApproval ? undefined : 0);
  const approval = useRead({
    question: ['operation', 'approval-step', item.source_id],
    // A step that isn't found is thrown as an error, so the read ends as failed and offers a retry
    // instead of passing for an answer without data.
    read: async () => {
      const found = await getApprovalDetailByStep(item.source_id, userId, companyId ?? '');
      if (!found) throw new Error('Could not load the request');
      return found.detail;
    },
    enabled: isApproval,
    retries: 2,
  });

  const detail = approval.data;
  const work = mission.data?.work_items ?? [];
  // False as well while the list hasn't loaded, so users of this flag must also look at
  // `mission.data`.
  const stillInMission = work.some((other) => keyOf(other) === keyOf(item));
  // Compares the first pending step with this item's step. If step 1 is approved and step 2 is
  // pending, an item for step 1 is superseded; so is one whose request has no pending step left.
  // Before the detail has loaded this stays false.
  const superseded =
    !!detail && detail.steps.find(({ status }) => status === 'pending')?.id !== item.source_id;

  async function decide(action: Decision): Promise<Done | Failed> {
    const { success, message, cause, workflowComplete } = await takeApprovalAction({
      instanceId: detail?.instance.id ?? '',
      stepId: item.source_id,
      action,
      userId,
    });
    // Looks through the chain of causes for `NoAnswer`, which sets an unknown result apart from a
    // refusal.
    if (!success) return { phase: 'failed', message, isUnheard: !!causeOf(cause, NoAnswer) };
    const plain = action === 'approve' ? 'Approved.' : 'Rejected.';
    return { phase: 'done', action, message: message || plain, workflowComplete };
  }

  // Catches the error and returns it as an outcome, as `decide` does. If it threw, `act` would
  // stop before the fresh reads and the state would stay at "acting".
  async function complete(): Promise<Done | Failed> {
    try {
      await completeFollowup(item.source_id, undefined, companyId);
      return { phase: 'done', action: 'complete', message: 'Follow-up completed.', workflowComplete: false };
    } catch (error) {
      const message = messageOf(error, 'Could not complete the follow-up');
      return { phase: 'failed', message, isUnheard: !!causeOf(error, NoAnswer) };
    }
  }

  const [act] = useSingleRun(async (action: Action) => {
    // Saying no ends here, before any state has changed, so an earlier failure message stays as it
    // was.
    if (!(await confirm(...questionBefore(action, detail?.instance.sourceType)))) return;
    setState({ phase: 'acting', action });
    const outcome = await (action === 'complete' ? complete() : decide(action));
    // After a failure too, since the action may have been stored without an answer.
    void readAgain(MISSION);
    // These reads are not awaited, so a slow one doesn't hold back the outcome. Which lists are
    // read again depends on where the action was stored.
    void readAgain(isApproval ? ['inbox'] : ['crm']);
    // Brings the steps up to date, on which `superseded` and `knownUnchanged` rest after a
    // failure.
    if (isApproval) approval.retry();
    setState(outcome);
  });

  // A read that is under way or has failed may still hold older data, which can't show that
  // nothing was changed.
  const isCurrent = ({ reading, failed }: { reading: boolean; failed: boolean }) => !reading && !failed;
  // `resolvedByEvidence` needs a loaded list with no read running, or an item would seem resolved
  // while loading. `nextApproval` is the first executable approval in the list's order; it skips
  // this item, which may still be listed until the list is read again.
  return {
    item,
    state,
    act,
    mission,
    approval,
    isApproval,
    superseded,
    stillInMission,
    resolvedByEvidence: !isApproval && !!mission.data && !mission.reading && !stillInMission,
    /** The latest look shows that the work still waits for this user. */
    knownUnchanged: isApproval
      ? isCurrent(approval) && !!detail?.canApprove && !superseded
      : isCurrent(mission) && stillInMission,
    nextApproval: work.find(
      ({ source, executable, source_id }) =>
        source === 'approval' && executable && source_id !== item.source_id,
    ),
  };
}

export type Operation = ReturnType<typeof useOperation>;
