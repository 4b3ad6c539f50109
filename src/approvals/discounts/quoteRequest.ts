import { readActiveIds } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { derivedId } from '@/app/backend/ids';
import { withoutTraces } from '@/ui/amounts/sums';
import type { ApprovalInstanceRecord, ApprovalStepRecord } from '../approvalRecords';
import { hasApproved } from '../decisions/decisionRules';

type Step = Pick<
  ApprovalStepRecord,
  'status' | 'assigned_to' | 'required_approvals' | 'current_approvals' | 'actions'
>;
type Request = Pick<ApprovalInstanceRecord, 'id' | 'status' | 'summary'> & { steps: Step[] };

interface QuoteRequest {
  /** Whether an open request is about the quote as it is now and can still be approved. */
  live: boolean;
  /** The id for the next request. It is the same on every phone, so that two at once make one request. */
  nextId: string;
}

/** Whether somebody has been asked to approve a quote's discount. */
export async function readQuoteRequest(quote: {
  id: string;
  company_id: string;
  grand_total: number;
}): Promise<QuoteRequest> {
  const { data, error } = await supabase
    .from('approval_instances')
    .select(
      'id, status, summary, steps:approval_steps(status, assigned_to, required_approvals, current_approvals, actions)',
    )
    .eq('company_id', quote.company_id)
    .eq('source_type', 'sales_discount')
    .eq('source_id', quote.id)
    .order('submitted_at', { ascending: false })
    .limit(1)
    .maybeSingle<Request>()
    .retry(true);
  if (error) throw error;
  const nextId = derivedId(data?.id ?? quote.id, 'next discount approval');
  // A different total means that the quote was changed after the request. Less than a cent is rounding.
  const asked = data?.summary?.amount ?? Number.NaN;
  const outdated = !(withoutTraces(Math.abs(asked - quote.grand_total)) < 0.01);
  if (!data || outdated || !['pending', 'in_progress'].includes(data.status)) return { live: false, nextId };
  const open = data.steps.find(({ status }) => status === 'pending');
  return { live: !!open && canBeDecided(open, await readActiveIds(quote.company_id)), nextId };
}

/** Approvers may have left the company since they were asked. */
function canBeDecided(step: Step, active: Set<string>): boolean {
  const left = (step.assigned_to ?? []).filter((id) => active.has(id) && !hasApproved(step.actions, id));
  return left.length >= Math.max(1, step.required_approvals - step.current_approvals);
}
