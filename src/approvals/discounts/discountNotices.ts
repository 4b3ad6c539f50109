import type { Write } from '@/app/backend/commit/writes';
import { textWith } from '@/app/backend/commit/writes';
import { noticeWrites } from '@/app/notifications/noticeWrites';
import { formatCurrency } from '@/ui/amounts/money';
import type { ApprovalSummary } from '../approvalRecords';
import type { DiscountApprovalRequest } from './discountRequest';

/** One notice for each approver. */
export const discountNotices = (
  request: DiscountApprovalRequest,
  requester: string | null,
  approvers: string[],
  summary: ApprovalSummary,
  instanceId: string,
): Write[] =>
  noticeWrites(
    {
      company_id: request.companyId,
      source_user_id: request.userId,
      type: 'approval',
      title: textWith`Discount Approval: ${summary.title}`,
      message: `${requester ?? 'A salesperson'} requested discount approval for ${formatCurrency(request.totalAmount, summary.currency)}`,
      entity_type: 'approval_workflow',
      entity_id: instanceId,
      priority: 2,
      action_required: true,
      action_type: 'approve',
      metadata: {
        source_type: 'sales_discount',
        amount: request.totalAmount,
        discount: request.totalDiscount,
        session_id: request.sessionId ?? null,
        ...(request.quoteId && { quote_id: request.quoteId }),
        approval_instance_id: instanceId,
      },
    },
    approvers,
  );
