import { activeRoleHolders } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { APPROVER_ROLES, DEFAULT_THRESHOLD } from './approvalNotices';

/**
 * The total from which a bill needs approval. Throws when it can't be read, since the company's own threshold may be far below
 * the default.
 */
export async function readApprovalThreshold(companyId: string): Promise<number> {
  const { data } = await supabase
    .from('company_settings')
    .select('vendor_bill_approval_threshold')
    .eq('company_id', companyId)
    .maybeSingle()
    .throwOnError();
  return data?.vendor_bill_approval_threshold || DEFAULT_THRESHOLD;
}

export const fetchApproverIds = (companyId: string) => activeRoleHolders(companyId, APPROVER_ROLES);

/**
 * Whether the user may approve bills. In a company without any approver everybody who sees bills may, or they would wait for
 * ever.
 */
export const isApprover = (userId: string | undefined, approverIds: string[]) =>
  !approverIds.length || approverIds.some((id) => id === userId);
