import { supabase } from '@/app/backend/client';
import { answerOf, updateAll, type Write } from '@/app/backend/commit/writes';
import { getUserAndCompany } from '../employee';

const DAY_MS = 24 * 3_600_000;

/**
 * Moves the cart lines that the salesperson already has for a customer into the session that is about to start: those scanned before a
 * customer was chosen, and those left from an earlier session with the same customer, ended within the last day. Answers a function that
 * takes the call of `create_sales_session` and gives the writes to put after it.
 */
export async function findLinesToMove(customerId: string | null): Promise<(session: Write) => Write[]> {
  const { userId, companyId } = getUserAndCompany();
  const ended = customerId ? await endedSessions(userId, companyId, customerId) : [];
  return (session) =>
    [null, ended].map((sessionId) =>
      updateAll(
        'sales_bucket',
        { company_id: companyId, user_id: userId, status: 'active', session_id: sessionId },
        {
          session_id: answerOf(session, 'session_id'),
          customer_id: answerOf(session, 'customer_id'),
          opportunity_id: answerOf(session, 'opportunity_id'),
        },
      ),
    );
}

async function endedSessions(userId: string, companyId: string, customerId: string): Promise<string[]> {
  const { data } = await supabase
    .from('sales_sessions')
    .select('id')
    .match({ company_id: companyId, salesman_id: userId, customer_id: customerId })
    .neq('status', 'active')
    .gte('ended_at', new Date(Date.now() - DAY_MS).toISOString())
    .throwOnError();
  return data.map(({ id }) => id);
}
