import { supabase } from '@/app/backend/client';
import { changeTime } from '@/app/backend/writing/changeTime';
import { conditionalUpdate } from '@/app/backend/writing/conditionalUpdate';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';

/** Makes a completed session active again. One that is active already is no failure: the first answer may have got lost. */
export async function reopenSession(companyId: string, sessionId: string): Promise<void> {
  await conditionalUpdate<SalesSessionRecord>({
    table: 'sales_sessions',
    match: { id: sessionId, company_id: companyId },
    guard: ['status'],
    change: ({ status }) => {
      if (status !== 'completed' && status !== 'active')
        throw new Error(`This session has changed meanwhile: it is ${status} now.`);
      return { status: 'active', ended_at: null, outcome: null, updated_at: changeTime() };
    },
  });
}

/** Gives a walk-in's session its customer. Throws the backend's reason. */
export async function linkCustomer(sessionId: string, customerId: string): Promise<void> {
  const { data } = await supabase
    .rpc('link_session_to_customer', { p_session_id: sessionId, p_customer_id: customerId })
    .throwOnError();
  if (!data?.success) throw new Error(data?.error || 'Failed to link customer');
}
