/*
 * Reads a customer's visits and latest session from the backend and turns them into one profile,
 * to which it adds the name of the last salesman. The calculation itself lies in
 * `computeRevisitProfile`.
 */
import { supabase } from '@/app/backend/client';
import { deviceToday } from '@/app/company/tenantClock';
import { personalName, SALESMAN, type WorkerNames } from '../workerName';
import { computeRevisitProfile, type LastSession, type RevisitProfile } from './revisitProfile';

type VisitProfile = RevisitProfile & { previous_salesman_name: string | null };

/** Whether the customer has been here before, and who served them last. Throws when it fails: unknown is not new. */
export async function getCustomerVisitProfile(companyId: string, customerId: string): Promise<VisitProfile> {
  const customer = { company_id: companyId, customer_id: customerId };
  // The two reads do not depend on each other and run side by side; `throwOnError` makes a failure
  // of either reject the whole. Newest visits come first, so the limit of 500 can only drop the
  // oldest.
  const [visits, sessions] = await Promise.all([
    supabase
      .from('customer_visits')
      .select('visit_date')
      .match(customer)
      .order('visit_date', { ascending: false })
      .limit(500)
      .throwOnError(),
    supabase
      .from('sales_sessions')
      .select(`id, salesman_worker_id, status, started_at, ${SALESMAN}`)
      .match(customer)
      .order('started_at', { ascending: false })
      .limit(1)
      .throwOnError(),
  ]);
  // An empty answer gives null here, and the fields about a previous session become null with it.
  const [lastSession = null] = sessions.data as unknown as (LastSession & { salesman: WorkerNames | null })[];
  const priorVisitDates = visits.data.map(({ visit_date }) => visit_date);
  return {
    ...computeRevisitProfile({ priorVisitDates, lastSession, today: deviceToday() }),
    previous_salesman_name: personalName(lastSession?.salesman ?? null),
  };
}
