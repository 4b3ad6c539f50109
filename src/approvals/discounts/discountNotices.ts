import { readName } from '@/app/access/people';
import { derivedId } from '@/app/backend/ids';
import { sendNotice } from '@/app/notifications/sendNotice';
import { formatCurrency } from '@/ui/amounts/money';
import type { ApprovalSummary } from '../approvalRecords';
import type { DiscountApprovalRequest } from './discountRequest';

/** One notice for each approver. A failure is only logged: the request itself is written already. */
export async function notifyApprovers(
  request: DiscountApprovalRequest,
  approvers: string[],
  summary: ApprovalSummary,
  instanceId: string,
) {
  try {
    const requester = await readName(request.userId);
    const amount = formatCurrency(request.totalAmount, summary.currency);
    const notice = {
      company_id: request.companyId,
      source_user_id: request.userId,
      type: 'approval',
      title: `Discount Approval: ${summary.title}`,
      message: `${requester ?? 'A salesperson'} requested discount approval for ${amount}`,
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
    };
    await sendNotice(notice, approvers, (userId) => derivedId(instanceId, `notice for ${userId}`));
  } catch (error) {
    console.warn('Non-fatal: Failed to create inbox notifications:', error);
  }
}
