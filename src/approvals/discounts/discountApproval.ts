import { readName } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { Refused } from '@/app/backend/commit/errors';
import { send } from '@/app/backend/commit/send';
import { insert, mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { isPassing } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { readCompanyColumns } from '@/app/company/companyRow';
import { findApprovers } from './approvers';
import { discountNotices } from './discountNotices';
import {
  chooseDiscountRule,
  type DiscountApprovalRequest,
  type DiscountRule,
  describeDiscount,
  firstLevelOf,
} from './discountRequest';
import { discountInstance, firstStepOf } from './discountWorkflow';

interface ApprovalSubmitResult {
  success: boolean;
  message: string;
  /** What a failure came of. */
  cause?: unknown;
  instanceId?: string;
}

export const NO_APPROVERS = 'No approvers found. Please configure approval rules in Settings.';

/** Asks the approvers of the company's rule to allow a discount above its limit. Never throws. */
export async function submitDiscountApproval(
  request: DiscountApprovalRequest,
): Promise<ApprovalSubmitResult> {
  const id = request.id ?? newId();
  try {
    await send(id, async () => {
      const writes = await discountApprovalWrites({ ...request, id });
      if (!writes.length) throw new Error(NO_APPROVERS);
      return writes;
    });
    return { success: true, message: 'Discount approval submitted successfully', instanceId: id };
  } catch (error) {
    console.error('Error in submitDiscountApproval:', error);
    return { success: false, message: failureText(error), cause: error };
  }
}

function failureText(error: unknown): string {
  if (error instanceof Error && error.message === NO_APPROVERS) return NO_APPROVERS;
  const write = error instanceof Refused ? error.write : undefined;
  if (write?.do === 'insert' && write.table === 'approval_instances')
    return 'Failed to create approval request';
  if (write?.do === 'insert' && write.table === 'approval_steps') return 'Failed to create approval step';
  return 'Failed to submit approval request';
}

/**
 * What a request for a discount writes: the request itself, its first step, the links of the cart lines, and a notice for each
 * approver. For a press that does more than this, such as "Create Quote". Empty when there is nobody who could approve.
 *
 * Reads in two rounds, so a larger press calls it beside its other reads. The `quoteNumber` may be an earlier write's answer.
 */
export async function discountApprovalWrites(request: DiscountApprovalRequest): Promise<Write[]> {
  const { companyId, userId, bucketItemIds } = request;
  const [{ rule, level, approvers }, currency, requester] = await Promise.all([
    readApprovers(request),
    readCurrency(companyId),
    readName(userId),
  ]);
  if (!approvers.length) return [];

  const summary = describeDiscount(request, currency);
  const instance = discountInstance(request, rule, summary);
  const link = { approval_instance_id: instance.id };
  return [
    insert('approval_instances', instance),
    insert('approval_steps', firstStepOf(instance, level, approvers)),
    // The request is stored even when the cart lines can't be linked to it.
    mayFail([updateAll('sales_bucket', { company_id: companyId, id: bucketItemIds }, link)]),
    mayFail(discountNotices(request, requester, approvers, summary, instance.id)),
  ];
}

async function readApprovers({ companyId, userId }: DiscountApprovalRequest) {
  const rule = chooseDiscountRule(await readActiveRules(companyId));
  const level = firstLevelOf(rule);
  const approvers = await findApprovers(level, {
    companyId,
    requesterId: userId,
    selfApproval: rule?.allow_self_approval !== false,
  });
  return { rule, level, approvers };
}

async function readActiveRules(companyId: string): Promise<DiscountRule[]> {
  const { data, error } = await supabase
    .from('approval_rules')
    .select('id, name, conditions, levels, notify_on_submit, allow_self_approval, require_comments')
    .eq('company_id', companyId)
    .eq('is_active', true)
    .order('priority', { ascending: true });
  // Without an answer the company's rule is unknown, not absent.
  if (isPassing(error)) throw error;
  if (error) console.error('Error fetching approval rules:', error);
  return data ?? [];
}

async function readCurrency(companyId: string): Promise<string | null> {
  const data = await readCompanyColumns<{ currency: string | null }>(companyId, 'currency').catch(() => null);
  return data?.currency ?? null;
}
