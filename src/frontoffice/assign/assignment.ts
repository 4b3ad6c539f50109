import { commitOnce } from '@/app/backend/commit/commitRecord';
import { callForSuccess } from '@/app/backend/commit/writes';

interface Assignment {
  companyId: string;
  /** Null for a walk-in. */
  customerId: string | null;
  salesman: { worker_id: string };
  assignedBy: string;
}

/**
 * Hands a customer to a salesman: opens the session and notifies him. A known customer also gets an opportunity and a line in the visit
 * log. Answers the session's id.
 */
export async function assignToSalesman(id: string, assignment: Assignment): Promise<string | null> {
  const { companyId, customerId, salesman, assignedBy } = assignment;
  const assigning = callForSuccess('assign_customer_to_salesman', {
    p_company_id: companyId,
    p_customer_id: customerId,
    p_salesman_worker_id: salesman.worker_id,
    p_assigned_by: assignedBy,
    p_create_opportunity: !!customerId,
    p_create_session: true,
    p_notify: true,
    p_log_visit: !!customerId,
    p_visit_purpose: customerId && 'enquiry',
  });
  // Walk-ins can't be told apart, and the next press may be for another one. So each press counts as a new entry.
  const entered = [customerId ?? Date.now(), salesman.worker_id];
  const [session] = await commitOnce<[{ session_id?: string }]>(id, entered, [assigning]);
  return session.session_id ?? null;
}
