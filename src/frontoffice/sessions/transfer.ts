import { Refusal } from '@/app/waiting/refusal';
import { callProcedure } from '@/sales/salesContext';

export interface Successor {
  /** The worker's. */
  id: string;
  user_id: string;
}

/**
 * Hands an active session with its customer and cart to another salesman. Throws a `Refusal` with the backend's reason; after
 * any other failure it can be asked for again, and is still one transfer.
 */
export async function transferSession(
  companyId: string,
  sessionId: string,
  { id, user_id }: Successor,
): Promise<void> {
  const answer = await callProcedure('transfer_sales_session', {
    p_company_id: companyId,
    p_session_id: sessionId,
    p_salesman_id: user_id,
    p_salesman_worker_id: id,
  });
  if (!answer?.success) throw new Refusal(answer?.error || 'Failed to transfer session');
}
