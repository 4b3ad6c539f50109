import { roleHolders } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { APPROVER_ROLES, DEFAULT_THRESHOLD } from './approvalNotices';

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
