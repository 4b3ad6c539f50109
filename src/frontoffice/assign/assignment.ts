import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { isDuplicate, isInDoubt } from '@/app/backend/failures';
import { findChange } from '@/app/backend/once/landedChanges';
import { callProcedure } from '@/sales/salesContext';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';

interface Assignment {
  companyId: string;
  /** Null for a walk-in. */
  customerId: string | null;
  salesman: { worker_id: string; user_id: string | null };
  assignedBy: string;
}

/**
 * Opens the session and tells the salesman; a known customer also gets an opportunity and a line in the visit log. Under the
 * same id it is done once. Answers the session's id.
 */
export async function assignToSalesman(id: string, assignment: Assignment): Promise<string | null> {
  const { companyId, customerId, salesman, assignedBy } = assignment;
  const answer = await callProcedure('assign_customer_to_salesman', {
    p_company_id: companyId,
    p_customer_id: customerId,
    p_salesman_worker_id: salesman.worker_id,
    p_assigned_by: assignedBy,
    p_create_opportunity: !!customerId,
    p_create_session: true,
    p_notify: true,
    ...(customerId && { p_log_visit: true, p_visit_purpose: 'enquiry' }),
    p_change_id: id,
  }).catch((error) => assignedBefore(id, assignment, error));
  if (!answer?.success) throw new Error(answer?.error || 'Failed to assign customer');
  return answer.session_id ?? null;
}

/** The answer to an assignment that was made under this id before. Throws when there was none, or another. */
async function assignedBefore(id: string, { customerId, salesman }: Assignment, error: unknown) {
  const landed =
    isDuplicate(error) || (customerId && isInDoubt(error)) ? await findChange<SalesSessionRecord>(id) : null;
  if (!landed) throw error;
  const { customer_id, salesman_id, joined_by, session_number } = landed.after;
  // Another walk-in may stand at the desk by now.
  if (!customerId && !customer_id)
    throw new AlreadyRecorded(
      `Your earlier walk-in was assigned after all (${session_number}), and nobody now.`,
    );
  if (customer_id !== customerId || ![salesman_id, ...joined_by].includes(salesman.user_id ?? ''))
    throw new AlreadyRecorded();
  return { success: true, session_id: landed.after.id };
}
