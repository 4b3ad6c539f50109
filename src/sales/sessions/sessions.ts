import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { findUserId, findWorkerId } from '@/workforce/workers/workers';
import { callProcedure, getUserAndCompany } from '../salesContext';
import type {
  SalesSessionRecord,
  SessionEndInput,
  SessionEndResult,
  SessionStartInput,
  SessionStartResult,
  SessionSummary,
} from './sessionRecords';
import { startOnce } from './startOnce';

interface Salesman {
  userId: string | null;
  workerId: string | null;
}

/**
 * Opens a showroom session, or joins the one that the customer has open today. The refusal texts are fit for the user; this
 * never throws.
 */
export async function createSalesSession(input: SessionStartInput = {}): Promise<SessionStartResult> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const named = !!(input.salesmanWorkerId || input.salesmanUserId);
    const resolving = named ? completeSalesman(input, companyId) : findSelf(userId, companyId);
    const salesman = await withTimeout(resolving, undefined, 'Salesperson');
    if (!salesman.userId) {
      const error = 'That salesperson has no linked user account, so the session cannot be assigned to them.';
      return { success: false, error };
    }
    const start = (id: string | null) =>
      callProcedure('create_sales_session', {
        p_company_id: companyId,
        p_customer_id: input.customerId || null,
        p_salesman_id: salesman.userId,
        p_opportunity_id: input.opportunityId || null,
        p_assigned_by: named ? userId : null,
        p_location_type: input.locationType || 'showroom',
        p_salesman_worker_id: salesman.workerId,
        p_force_new: input.forceNew ?? false,
        p_revisit_reason: input.revisitReason ?? null,
        p_change_id: id,
      });
    const visit = { companyId, salesmanId: salesman.userId, customerId: input.customerId || null };
    // A customer's open session is joined, so that start can be sent again as it is.
    const data = await (visit.customerId && !input.forceNew ? start(null) : startOnce(visit, start));
    if (data) return data;
    console.warn('⚠️ Create session returned null data');
    return { success: false, error: 'No response from server' };
  } catch (error) {
    console.error('Create session error:', error);
    return { success: false, error: messageOf(error, 'Failed to create session'), cause: error };
  }
}

const findSelf = async (userId: string, companyId: string): Promise<Salesman> => ({
  userId,
  workerId: await findWorkerId(userId, companyId),
});

/** Finds the worker of a user or the user of a worker. What is not found stays empty. */
async function completeSalesman(input: SessionStartInput, companyId: string): Promise<Salesman> {
  const userId = input.salesmanUserId || null;
  const workerId = input.salesmanWorkerId || null;
  return {
    userId: userId ?? (workerId && (await findUserId(workerId, companyId))),
    workerId: workerId ?? (userId && (await findWorkerId(userId, companyId))),
  };
}

export async function endSalesSession(input: SessionEndInput): Promise<SessionEndResult> {
  try {
    const data = await callProcedure('end_sales_session', {
      p_session_id: input.sessionId,
      p_outcome: input.outcome || null,
      p_outcome_notes: input.outcomeNotes || null,
      p_lost_reason: input.lostReason?.primary_reason || null,
      p_lost_notes: input.lostReason?.notes || null,
    });
    if (data) return data;
    console.warn('⚠️ End session returned null data');
    return { success: false, error: 'No response from server' };
  } catch (error) {
    console.error('End session error:', error);
    return { success: false, error: messageOf(error, 'Failed to end session'), cause: error };
  }
}

export async function getSessionSummary(sessionId: string): Promise<SessionSummary | null> {
  try {
    const data = await callProcedure('get_session_summary', { p_session_id: sessionId });
    if (!data?.success) return null;
    const { session, customer, enquiries, bucket } = data;
    return { session, customer: customer ?? {}, enquiries: enquiries ?? {}, bucket: bucket ?? {} };
  } catch (error) {
    console.error('Get session summary error:', error);
    return null;
  }
}

export async function getMySessions(
  filter: { status?: string; startDate?: string; endDate?: string; limit?: number } = {},
): Promise<SalesSessionRecord[]> {
  try {
    const { userId, companyId } = getUserAndCompany();
    let query = supabase
      .from('sales_sessions')
      .select('*')
      .eq('company_id', companyId)
      .eq('salesman_id', userId)
      .order('started_at', { ascending: false });
    if (filter.status) query = query.eq('status', filter.status);
    if (filter.startDate) query = query.gte('started_at', filter.startDate);
    if (filter.endDate) query = query.lte('started_at', filter.endDate);
    if (filter.limit) query = query.limit(filter.limit);
    const { data, error } = await query;
    if (error) throw error;
    return data;
  } catch (error) {
    console.error('Get my sessions error:', error);
    return [];
  }
}

/** What each salesperson, or the given one, did on a day. */
export async function getSalesmanDailyStats(
  filter: { salesmanId?: string; date?: string } = {},
): Promise<Record<string, unknown>[]> {
  try {
    const { companyId } = getUserAndCompany();
    const data = await callProcedure('get_salesman_daily_stats', {
      p_company_id: companyId,
      p_salesman_id: filter.salesmanId || null,
      p_date: filter.date || tenantToday(),
    });
    return data?.stats ?? [];
  } catch (error) {
    console.error('Get stats error:', error);
    return [];
  }
}
