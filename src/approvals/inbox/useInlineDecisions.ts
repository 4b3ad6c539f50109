import { useRef, useState } from 'react';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { isPassing, messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import type { Decision } from '@/approvals/approvalRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { dotted } from '@/ui/words';
import { takeApprovalAction } from '../decisions/approvalAction';
import { getApprovalDetailByStep } from '../requests/approvalDetail';
import type { InboxItem } from './inboxRecords';

type PerStep<Value> = Readonly<Record<string, Value | undefined>>;

/** Approves and rejects from the inbox list. Each approval has its own spinner and its own error text. */
export function useInlineDecisions(items: InboxItem[], reload: () => Promise<void>) {
  const { user, companyId } = useAuth();
  const [running, setRunning] = useState<PerStep<Decision>>({});
  const [errors, setErrors] = useState<PerStep<string>>({});
  /** The steps whose confirmation is open or whose decision is being sent: a second tap does nothing. */
  const open = useRef(new Set<string>());

  const instanceOf = async (stepId: string, userId: string) =>
    items.find((item) => item.stepId === stepId)?.instanceId ??
    (await getApprovalDetailByStep(stepId, userId, companyId ?? ''))?.instanceId;

  async function decide(stepId: string, action: Decision) {
    if (!user) return;
    const mark = (decision?: Decision) => setRunning((before) => ({ ...before, [stepId]: decision }));
    const say = (error?: string) => setErrors((before) => ({ ...before, [stepId]: error }));
    say();
    mark(action);
    try {
      const instanceId = await instanceOf(stepId, user.id);
      if (!instanceId) return say('Could not resolve this approval — open the item to act.');
      const { success, message, cause } = await takeApprovalAction({
        instanceId,
        stepId,
        action,
        userId: user.id,
      });
      // After a failure too: without an answer it may be decided all the same, and after a refusal a colleague was first. The row is gone
      // then, so an alert tells of the refusal.
      await reload();
      if (isPassing(cause)) say(message);
      else if (!success) showAlert('Error', message);
    } catch (error) {
      say(error instanceof Error ? messageOf(error) : 'Action failed — try again.');
    } finally {
      mark();
    }
  }

  async function ask({ source_id: stepId, title, commercial }: WorkItem, action: Decision) {
    if (open.current.has(stepId)) return;
    open.current.add(stepId);
    const label = action === 'approve' ? 'Approve' : 'Reject';
    const { reference, counterparty, amount, currency } = commercial ?? {};
    // Several requests may have the same title, and the rows move up after each decision.
    const facts = dotted(
      reference,
      counterparty,
      typeof amount === 'number' && formatCurrency(amount, currency),
    );
    const question = `${title}${facts && `\n${facts}`}\n\nThis is recorded in the approval history under your name.`;
    const style = action === 'reject' ? 'destructive' : 'default';
    if (await confirm(`${label} this request?`, question, label, style)) await decide(stepId, action);
    open.current.delete(stepId);
  }

  return { running, errors, ask };
}
