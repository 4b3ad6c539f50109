import { bulleted, keyInWords } from '@/ui/words';
import { getMyWorkflowApprovals, type WorkflowApprovalItem } from '../requests/approvalQueue';
import { fetchInboxItems } from './inbox';
import type { InboxItem } from './inboxRecords';

/** Notices and the approval steps that wait for the user, newest first. */
export async function loadInbox(companyId: string, userId: string): Promise<InboxItem[]> {
  const [notices, approvals] = await Promise.all([
    fetchInboxItems({ companyId, userId }),
    getMyWorkflowApprovals(companyId, userId),
  ]);
  return [...notices, ...approvals.map(entryOf)].sort(
    (a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt),
  );
}

function entryOf(approval: WorkflowApprovalItem): InboxItem {
  const { summary } = approval;
  const entityType = approval.sourceType || 'expense';
  const facts = [
    approval.ruleName,
    `Level ${approval.currentLevel}/${approval.totalLevels}`,
    summary.entityNumber,
  ];
  return {
    id: approval.stepId,
    type: 'approval',
    title: `${keyInWords(approval.sourceType)} Approval`.trim(),
    description: bulleted(...facts),
    priority: approval.priority,
    isRead: true,
    createdAt: approval.submittedAt,
    context: {
      entityType,
      entityId: approval.sourceId,
      entityNumber: summary.entityNumber ?? '',
      amount: summary.amount,
      currency: summary.currency,
    },
    actions: [],
    sourceAction: {
      entityType,
      entityId: approval.sourceId,
      availableTransitions: ['approve', 'reject'],
    },
    isWorkflowApproval: true,
    instanceId: approval.instanceId,
    stepId: approval.stepId,
    submittedBy: approval.submittedBy,
  };
}
