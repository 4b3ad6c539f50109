import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown, messageOf } from '@/app/backend/failures';
import { abortAfter } from '@/app/backend/requests';

interface Assignment {
  companyId: string;
  /** Null for a walk-in. */
  customerId: string | null;
  workerId: string;
  assignedBy: string;
}

export type AssignmentResult =
  | { outcome: 'assigned'; sessionId: string | null }
  | { outcome: 'refused'; reason: string }
  /** It may have been carried out, and a walk-in sent again would be a second one. */
  | { outcome: 'unanswered' };

const ANSWER_LIMIT_MS = 15_000;
const FAILED = 'Failed to assign customer';

/** Opens the session and tells the salesman; a known customer also gets an opportunity and a line in the visit log. */
export async function assignToSalesman({
  companyId,
  customerId,
  workerId,
  assignedBy,
}: Assignment): Promise<AssignmentResult> {
  const { data, error } = await abortAfter(ANSWER_LIMIT_MS, (signal) =>
    supabase
      .rpc('assign_customer_to_salesman', {
        p_company_id: companyId,
        p_customer_id: customerId,
        p_salesman_worker_id: workerId,
        p_assigned_by: assignedBy,
        p_create_opportunity: !!customerId,
        p_create_session: true,
        p_notify: true,
        ...(customerId && { p_log_visit: true, p_visit_purpose: 'enquiry' }),
      })
      .abortSignal(signal),
  );
  if (error)
    return isOutcomeUnknown(error)
      ? { outcome: 'unanswered' }
      : { outcome: 'refused', reason: messageOf(error, FAILED) };
  return data?.success
    ? { outcome: 'assigned', sessionId: data.session_id ?? null }
    : { outcome: 'refused', reason: data?.error || FAILED };
}
