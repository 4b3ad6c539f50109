import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { changeOf } from '@/app/backend/commit/edits';
import { answerOf, callForSuccess, check, mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { tenantToday } from '@/app/company/tenantClock';
import { findUserId, findWorkerId } from '@/workforce/workers/workers';
import { readCart, readLinesOfToday, removalOf } from '../cart/cart';
import { failedAnswer } from '../failedAnswer';
import { readProcedure } from '../readProcedure';
import type {
  SalesSessionRecord,
  SessionEndInput,
  SessionEndResult,
  SessionStartInput,
  SessionStartResult,
  SessionSummary,
} from './sessionRecords';

interface Salesman {
  userId: string | null;
  workerId: string | null;
}

/**
 * Opens a showroom session, or continues the one that the salesperson already has with this customer today. Never throws: the answer's
 * `error` can be shown to the user.
 */
export async function createSalesSession(input: SessionStartInput = {}): Promise<SessionStartResult> {
  try {
    const [answer] = await commit<[SessionStartResult]>(
      {
        on: ['new', 'session'],
        typed: input,
        // If the session that an earlier press has opened was used since, the visitor at hand is a new one.
        counts: async ([{ session_id }]: [SessionStartResult]) =>
          !(await isUsed(session_id).catch(() => false)),
      },
      () => startOfSession(input),
    );
    return answer;
  } catch (error) {
    return failedAnswer(error, 'Failed to create session', 'Create session error:');
  }
}

async function startOfSession(input: SessionStartInput): Promise<Write[]> {
  const { userId, companyId } = getUserAndCompany();
  const customerId = input.customerId || null;
  const named = !!(input.salesmanWorkerId || input.salesmanUserId);
  const [salesman, continued] = await Promise.all([
    named ? completeSalesman(input, companyId) : findSelf(userId, companyId),
    input.continues && !input.forceNew ? readLinesOfToday(input.continues) : [],
  ]);
  if (!salesman.userId) {
    throw new Error(
      'That salesperson has no linked user account, so the session cannot be assigned to them.',
    );
  }
  const session = callForSuccess('create_sales_session', {
    p_company_id: companyId,
    p_customer_id: customerId,
    p_salesman_id: salesman.userId,
    p_opportunity_id: input.opportunityId || null,
    p_assigned_by: named ? userId : null,
    p_location_type: input.locationType || 'showroom',
    p_salesman_worker_id: salesman.workerId,
    p_force_new: input.forceNew ?? false,
    p_revisit_reason: input.revisitReason ?? null,
  });
  const active = { company_id: companyId, status: 'active' };
  const newCart = {
    session_id: answerOf(session, 'session_id'),
    customer_id: answerOf(session, 'customer_id'),
    opportunity_id: answerOf(session, 'opportunity_id'),
  };
  // Each line by itself, so that one that is refused keeps neither the others nor the session back.
  const moveLines = [...(input.lines ?? []), ...continued].map((id) =>
    mayFail([updateAll('sales_bucket', { ...active, user_id: userId, id }, newCart)]),
  );
  const endWalkIn = updateAll(
    'sales_sessions',
    { ...active, id: input.walkIn, customer_id: null },
    { status: 'transferred', ended_at: nowIso() },
  );
  return [session, ...moveLines, ...(customerId && input.walkIn ? [endWalkIn] : [])];
}

async function isUsed(sessionId?: string): Promise<boolean> {
  const { data } = await supabase
    .from('sales_sessions')
    .select('status, products_scanned, products_added_to_bucket')
    .eq('id', sessionId)
    .single()
    .throwOnError();
  return data.status !== 'active' || data.products_scanned + data.products_added_to_bucket > 0;
}

const findSelf = async (userId: string, companyId: string): Promise<Salesman> => ({
  userId,
  workerId: await findWorkerId(userId, companyId),
});

/** Completes a salesperson's two ids, that of the user and that of the worker; null where there is none. */
async function completeSalesman(input: SessionStartInput, companyId: string): Promise<Salesman> {
  const userId = input.salesmanUserId || null;
  const workerId = input.salesmanWorkerId || null;
  return {
    userId: userId ?? (workerId && (await findUserId(workerId, companyId))),
    workerId: workerId ?? (userId && (await findWorkerId(userId, companyId))),
  };
}

export const endOfSession = (input: SessionEndInput): Write =>
  callForSuccess('end_sales_session', {
    p_session_id: input.sessionId,
    p_outcome: input.outcome || null,
    p_outcome_notes: input.outcomeNotes || null,
    p_lost_reason: input.lostReason?.primary_reason || null,
    p_lost_notes: input.lostReason?.notes || null,
  });

/** Puts the new note in the place of the old one, which stands on the last lines. */
function replaceNote(lines: string | null, old = '', now = '') {
  const others = lines?.endsWith(old) ? lines.slice(0, lines.length - old.length).trimEnd() : lines;
  return [others, now].filter(Boolean).join('\n') || null;
}

/** Ends a session. Its cart stays with it, and is there again when the session is reopened, unless `emptiesCart` is set. */
export async function endSalesSession(input: SessionEndInput): Promise<SessionEndResult> {
  try {
    const { sessionId, outcome = null, outcomeNotes: notes, emptiesCart } = input;
    const [answer] = await commit<[SessionEndResult]>(
      { on: ['sales_sessions', sessionId], typed: { end: input } },
      async ({ earlier }) => {
        const { end: said } = (earlier?.typed ?? {}) as { end?: SessionEndInput };
        const left = changeOf(sessionId, earlier?.answers)?.after as SalesSessionRecord | undefined;
        return [
          endOfSession(input),
          ...(emptiesCart ? [mayFail(removalOf((await readCart(sessionId)).items))] : []),
          // Where an earlier press has ended it, the procedure leaves that press's outcome and note. One that was reopened since isn't touched.
          ...(left
            ? [
                updateAll(
                  'sales_sessions',
                  { id: sessionId, status: 'completed', ended_at: left.ended_at },
                  { outcome, notes: replaceNote(left.notes, said?.outcomeNotes, notes) },
                ),
              ]
            : []),
          // Answers how this press leaves the session, in case the next one has to correct it.
          check('sales_sessions', { id: sessionId }, {}),
        ];
      },
    );
    return answer;
  } catch (error) {
    return failedAnswer(error, 'Failed to end session', 'End session error:');
  }
}

export async function getSessionSummary(sessionId: string): Promise<SessionSummary | null> {
  try {
    const data = await readProcedure('get_session_summary', { p_session_id: sessionId });
    if (!data?.success) return null;
    const { session, customer, enquiries, bucket } = data;
    return { session, customer: customer ?? {}, enquiries: enquiries ?? {}, bucket: bucket ?? {} };
  } catch (error) {
    console.error('Get session summary error:', error);
    return null;
  }
}

/** No screen uses it yet. */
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

/** No screen uses it yet. Figures of a day for each salesperson, or for the given one. */
export async function getSalesmanDailyStats(
  filter: { salesmanId?: string; date?: string } = {},
): Promise<Record<string, unknown>[]> {
  try {
    const { companyId } = getUserAndCompany();
    const data = await readProcedure('get_salesman_daily_stats', {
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
