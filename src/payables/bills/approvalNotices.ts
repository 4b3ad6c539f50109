import { formatCurrency } from '@/ui/amounts/money';
import type { VendorBillRecord } from '../records';

export const APPROVER_ROLES = ['owner', 'admin', 'finance_manager', 'accountant'];

/** The total from which a bill needs approval, in a company that has set none. */
export const DEFAULT_THRESHOLD = 50_000;

/** The notices by which a bill's approvers are asked, as rows of the inbox. */
export function approvalNotices(bill: VendorBillRecord, approverIds: string[]) {
  const { id, company_id, bill_number, total_amount: amount } = bill;
  const is_ai_extracted = !!bill.document_id;
  const origin = is_ai_extracted ? ' This bill was auto-extracted from a scanned invoice.' : '';
  const notice = {
    company_id,
    type: 'approval_required',
    title: `${is_ai_extracted ? '🤖 AI Bill: ' : ''}Approve Vendor Bill ${bill_number}`,
    message: `Vendor bill for ${formatCurrency(amount, bill.currency)} requires your approval.${origin}`,
    entity_type: 'vendor_bill',
    entity_id: id,
    priority: amount > 100_000 ? 1 : 2,
    action_required: true,
    action_type: 'approve',
    status: 'unread',
    metadata: { bill_number, amount, is_ai_extracted },
  };
  return approverIds.map((user_id) => ({ ...notice, user_id }));
}
