import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { insertOnce } from '@/app/backend/writing/insertOnce';
import { readCompanyColumns } from '@/app/company/companyRow';
import { linkCartLines } from '@/sales/cart/approvalLink';
import { findApprovers } from './approvers';
import { notifyApprovers } from './discountNotices';
import {
  chooseDiscountRule,
  type DiscountApprovalRequest,
  type DiscountRule,
  describeDiscount,
  firstLevelOf,
} from './discountRequest';
import { discountInstance, firstStepOf } from './discountWorkflow';

export interface ApprovalSubmitResult {
  success: boolean;
  message: string;
  /** What a failure came of. */
  cause?: unknown;
  instanceId?: string;
}

export const NO_APPROVERS = 'No approvers found. Please configure approval rules in Settings.';

const refused = (message: string, cause?: unknown): ApprovalSubmitResult => ({
  success: false,
  message,
  cause,
});

/**
 * Asks the approvers of the company's rule to allow a discount above its limit. Never throws. Once the first step is written
 * the request is on its way, whatever becomes of the links and notices that follow.
 */
export async function submitDiscountApproval(
  request: DiscountApprovalRequest,
): Promise<ApprovalSubmitResult> {
  try {
    const rule = chooseDiscountRule(await readActiveRules(request.companyId));
    const level = firstLevelOf(rule);
    const approvers = await findApprovers(level, {
      companyId: request.companyId,
      requesterId: request.userId,
      selfApproval: rule?.allow_self_approval !== false,
    });
    if (approvers.length === 0) return refused(NO_APPROVERS);

    const summary = describeDiscount(request, await readCurrency(request.companyId));
    const instance = discountInstance(request, rule, summary);
    const failure = await openWorkflow(instance, firstStepOf(instance, level, approvers));
    if (failure) return failure;

    await linkCartLines(request.companyId, request.bucketItemIds, instance.id);
    await notifyApprovers(request, approvers, summary, instance.id);
    return {
      success: true,
      message: 'Discount approval submitted successfully',
      instanceId: instance.id,
    };
  } catch (error) {
    console.error('Error in submitDiscountApproval:', error);
    return refused('Failed to submit approval request', error);
  }
}

async function readActiveRules(companyId: string): Promise<DiscountRule[]> {
  const { data, error } = await supabase
    .from('approval_rules')
    .select('id, name, conditions, levels, notify_on_submit, allow_self_approval, require_comments')
    .eq('company_id', companyId)
    .eq('is_active', true)
    .order('priority', { ascending: true })
    .retry(true);
  // Without an answer the company's rule is unknown, not absent.
  if (isPassing(error)) throw error;
  if (error) console.error('Error fetching approval rules:', error);
  return data ?? [];
}

async function readCurrency(companyId: string): Promise<string | null> {
  const data = await readCompanyColumns<{ currency: string | null }>(companyId, 'currency', {
    retry: false,
  }).catch(() => null);
  return data?.currency ?? null;
}

/**
 * Writes the request and its first step, and answers what went wrong, or nothing. A request whose step is refused is taken back;
 * one that met a gap stays for the next try, since another phone may have completed it meanwhile.
 */
async function openWorkflow(
  instance: ReturnType<typeof discountInstance>,
  firstStep: ReturnType<typeof firstStepOf>,
): Promise<ApprovalSubmitResult | null> {
  let written = 'approval request';
  try {
    await insertOnce('approval_instances', instance, { resend: true });
    written = 'approval step';
    await insertOnce('approval_steps', firstStep, { resend: true });
    return null;
  } catch (error) {
    console.error(`Error creating ${written}:`, error);
    if (!isPassing(error)) await supabase.from('approval_instances').delete().eq('id', instance.id);
    return refused(`Failed to create ${written}`, error);
  }
}
