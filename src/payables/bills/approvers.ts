import { roleHolders } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { insert, mayFail, type Write } from '@/app/backend/commit/writes';
import { formatCurrency } from '@/ui/amounts/money';
import type { VendorBillRecord } from '../records';

const APPROVER_ROLES = ['owner', 'admin', 'finance_manager', 'accountant'];
const DEFAULT_THRESHOLD = 50_000;

/** From this total on a bill waits for approval. Throws when it can't be read: the company's may be far below the default. */
export async function readApprovalThreshold(companyId: string): Promise<number> {
  const { data } = await supabase
    .from('company_settings')
    .select('vendor_bill_approval_threshold')
    .eq('company_id', companyId)
    .maybeSingle()
    .throwOnError();
  return data?.vendor_bill_approval_threshold || DEFAULT_THRESHOLD;
}

export const fetchApproverIds = (companyId: string) => roleHolders(companyId, APPROVER_ROLES);

/** Where nobody holds an approver's role, bills would wait for ever: there, whoever sees them decides. */
export const isApprover = (userId: string | undefined, approverIds: string[]) =>
  !approverIds.length || approverIds.some((id) => id === userId);

/** Asks each approver. The bill waits for them also where that is refused. */
export function createApprovalInboxItem(bill: VendorBillRecord, approverIds: string[]): Write {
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
  return mayFail(approverIds.map((user_id) => insert('inbox_items', { ...notice, user_id })));
}
