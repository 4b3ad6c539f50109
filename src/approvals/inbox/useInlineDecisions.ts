import { useEffect, useRef, useState } from 'react';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { NoAnswer } from '@/app/backend/commit/ends';
import { causeOf, messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { showAlert } from '@/ui/asking/alerts';
import { takeApprovalAction } from '../decisions/approvalAction';
import { getApprovalDetailByStep } from '../requests/approvalDetail';
import type { InboxItem } from './inboxRecords';

type PerStep<Value> = Readonly<Record<string, Value | undefined>>;

/** Approves and rejects from the inbox list. Each approval has its own spinner and its own error text. */
export function useInlineDecisions(
  items: InboxItem[],
  work: readonly WorkItem[] | undefined,
  reload: () => Promise<void>,
) {
  const { user, companyId } = useAuth();
  const [running, setRunning] = useState<PerStep<Decision>>({});
  const [errors, setErrors] = useState<PerStep<string>>({});
  /** The steps whose confirmation is open or whose decision is being sent: a second tap does nothing. */
  const open = useRef(new Set<string>());

  // What to do about a decision without an answer, by step. Once the step has left the list its error text is gone too, so an
  // alert tells how it ended.
  const unseen = useRef(new Map<string, () => Promise<void>>());
  // biome-ignore lint/correctness/useExhaustiveDependencies: the row may have gone before its error came.
  useEffect(() => {
    for (const [stepId, tell] of unseen.current) {
      if (work?.some(({ source_id }) => source_id === stepId)) continue;
      unseen.current.delete(stepId);
      void tell();
    }
  }, [work, errors]);

  const instanceOf = async (stepId: string, userId: string) =>
    items.find((item) => item.stepId === stepId)?.instanceId ??
    (await getApprovalDetailByStep(stepId, userId, companyId ?? ''))?.instanceId;

  async function decide(stepId: string, title: string, action: Decision) {
    if (!user) return;
    const mark = (decision?: Decision) => setRunning((before) => ({ ...before, [stepId]: decision }));
    const say = (error?: string, tell = async () => showAlert(title, error)) => {
      if (error) unseen.current.set(stepId, tell);
      else unseen.current.delete(stepId);
      setErrors((before) => ({ ...before, [stepId]: error }));
    };
    say();
    mark(action);
    try {
      const instanceId = await instanceOf(stepId, user.id);
      if (!instanceId) return say('Could not resolve this approval — open the item to act.');
      const send = () => takeApprovalAction({ instanceId, stepId, action, userId: user.id });
      const result = await send();
      // Sends the decision again when no answer came: the reply tells whether it was stored or a colleague was first.
      const learn = async () => {
        const { success, message } = await send();
        if (!success) showAlert(title, message);
      };
      if (!result.success) say(result.message, causeOf(result.cause, NoAnswer) ? learn : undefined);
      // Read again after a failure too: a colleague may have decided, or only the answer was lost.
      await reload();
    } catch (error) {
      say(error instanceof Error ? messageOf(error) : 'Action failed — try again.');
    } finally {
      mark();
    }
  }

  function ask({ source_id: stepId, title }: WorkItem, action: Decision) {
    if (open.current.has(stepId)) return;
    open.current.add(stepId);
    const close = () => void open.current.delete(stepId);
    const label = action === 'approve' ? 'Approve' : 'Reject';
    showAlert(
      `${label} this request?`,
      `${title}\n\nThis is recorded in the approval history under your name.`,
      [
        { text: 'Cancel', style: 'cancel', onPress: close },
        {
          text: label,
          style: action === 'reject' ? 'destructive' : 'default',
          onPress: () => void decide(stepId, title, action).finally(close),
        },
      ],
      { onDismiss: close },
    );
  }

  return { running, errors, ask };
}
