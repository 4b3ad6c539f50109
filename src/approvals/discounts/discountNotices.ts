import { supabase } from '@/app/backend/client';
import { derivedId } from '@/app/backend/ids';
import { insertAllOnce } from '@/app/backend/insertOnce';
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
    const { data: requester } = await supabase
      .from('users')
      .select('name')
      .eq('id', request.userId)
      .maybeSingle();
    const amount = formatCurrency(request.totalAmount, summary.currency);
    const notice = {
      company_id: request.companyId,
      source_user_id: request.userId,
      type: 'approval',
      title: `Discount Approval: ${summary.title}`,
      message: `${requester?.name || 'A salesperson'} requested discount approval for ${amount}`,
      entity_type: 'approval_workflow',
      entity_id: instanceId,
      priority: 2,
      action_required: true,
      action_type: 'approve',
      status: 'unread',
      metadata: {
        source_type: 'sales_discount',
        amount: request.totalAmount,
        discount: request.totalDiscount,
        session_id: request.sessionId ?? null,
        ...(request.quoteId && { quote_id: request.quoteId }),
        approval_instance_id: instanceId,
      },
    };
    const notices = approvers.map((user_id) => ({
      ...notice,
      id: derivedId(instanceId, `notice for ${user_id}`),
      user_id,
    }));
    await insertAllOnce('inbox_items', notices, { resend: true });
  } catch (error) {
    console.warn('Non-fatal: Failed to create inbox notifications:', error);
  }
}
