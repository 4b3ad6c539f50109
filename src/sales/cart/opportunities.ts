/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitOnce } from '@/app/backend/commit/commitRecord';
import { callForSuccess, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { failedAnswer } from '../failedAnswer';
import type { SalesOpportunityRecord } from '../sessions/sessionRecords';

/** Hands a customer to a salesperson, by default with an opportunity, a session and a notice. */
export async function assignCustomerToSalesman({
  id = newId(),
  ...assignment
}: {
  id?: string;
  customerId: string;
  salesmanId: string;
  createOpportunity?: boolean;
  createSession?: boolean;
  notify?: boolean;
}): Promise<{ success: boolean; opportunityId?: string; sessionId?: string; error?: string }> {
  try {
    const { companyId } = getUserAndCompany();
    // The three switches use `??`, so a caller's explicit false is kept and only a missing one
    // becomes true.
    const assigning = callForSuccess('assign_customer_to_salesman', {
      p_company_id: companyId,
      p_customer_id: assignment.customerId,
      p_salesman_id: assignment.salesmanId,
      p_create_opportunity: assignment.createOpportunity ?? true,
      p_create_session: assignment.createSession ?? true,
      p_notify: assignment.notify ?? true,
    });
    // `assignment` no longer holds the id, which goes in separately. Repeating an assignment under
    // the same key therefore needs the caller to pass the id; otherwise each call gets a new one.
    const [answer] = await commitOnce<[{ opportunity_id?: string; session_id?: string }]>(id, assignment, [
      assigning,
    ]);
    return { success: true, opportunityId: answer.opportunity_id, sessionId: answer.session_id };
  } catch (error) {
    return failedAnswer(error, 'Failed to assign customer', 'Assign customer error:');
  }
}

/**
 * Limited to the opportunities of the signed-in employee's company that are assigned to that
 * employee, the latest updated first. A failure is logged and gives an empty list, just as if
 * there were none.
 */
export async function getMyOpportunities(
  filter: { status?: string; limit?: number } = {},
): Promise<SalesOpportunityRecord[]> {
  try {
    const { userId, companyId } = getUserAndCompany();
    // Kept in a `let` because the filters below are added step by step; the request goes out when
    // the query is awaited.
    let query = supabase
      .from('sales_opportunities')
      .select(
        '*, customer:customers(id, name, phone, email), sessions:sales_sessions(id, session_number, status)',
      )
      .eq('company_id', companyId)
      .eq('assigned_salesman_id', userId)
      .order('updated_at', { ascending: false });
    if (filter.status) query = query.eq('status', filter.status);
    // A limit of 0 is falsy and so sets no limit, just as an empty status sets no status filter.
    if (filter.limit) query = query.limit(filter.limit);
    const { data, error } = await query;
    if (error) throw error;
    return data;
  } catch (error) {
    console.error('Get opportunities error:', error);
    return [];
  }
}

/** Changes the columns that are given, and notes the time of the last activity. */
export async function updateOpportunityStage(change: {
  opportunityId: string;
  stage?: string;
  probability?: number;
  estimatedValue?: number;
  notes?: string;
}): Promise<{ success: boolean; error?: string }> {
  try {
    // Read once, so that both time columns get exactly the same value.
    const now = nowIso();
    // A field that the caller leaves out is undefined here, while a probability of 0 or an empty
    // note is passed on as a real value.
    const set = {
      stage: change.stage,
      probability: change.probability,
      estimated_value: change.estimatedValue,
      notes: change.notes,
      last_activity_date: now,
      updated_at: now,
    };
    // `typed` gets the change as the caller gave it, without the times, which differ from call to
    // call even when the change is the same.
    await commit({ on: ['sales_opportunities', change.opportunityId], typed: change }, [
      update('sales_opportunities', { id: change.opportunityId }, { set }),
    ]);
    return { success: true };
  } catch (error) {
    return failedAnswer(error, 'Failed to update opportunity', 'Update opportunity error:');
  }
}
