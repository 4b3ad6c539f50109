import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { withTimeout } from '@/app/backend/requests';
import { findWorkerId } from '@/workforce/workers/workers';
import { readProcedure } from '../readProcedure';
import type { ActiveSessionCheck, ActiveSessionEntry } from './sessionRecords';

const MOST_SESSIONS = 5;
const NONE: ActiveSessionCheck = { has_active_session: false };

/** The session that the backend takes for the employee's current one: the newest. Throws without an answer. */
export async function readActiveSession(): Promise<ActiveSessionCheck> {
  const { userId, companyId } = getUserAndCompany();
  const data = await readProcedure('get_active_session', { p_user_id: userId, p_company_id: companyId });
  if (!data) console.log('🔍 Active session result: null (no active session)');
  return data ?? NONE;
}

/** No screen uses it yet. The employee's current session. Also answers "none" when it can't be read. */
export async function getActiveSession(): Promise<ActiveSessionCheck> {
  try {
    return await readActiveSession();
  } catch (error) {
    console.error('Get active session error:', error);
    return NONE;
  }
}

/** All active sessions of the employee, newest first. Throws when neither the procedure nor the table answers. */
async function readMyActiveSessions(): Promise<ActiveSessionEntry[]> {
  const { userId, companyId } = getUserAndCompany();
  const mine = { p_user_id: userId, p_company_id: companyId };
  try {
    const rows = await readProcedure('get_my_active_sessions', { ...mine, p_limit: MOST_SESSIONS });
    if (rows) return rows.map(entryOf);
    console.warn('⚠️ RPC failed, trying direct query: no answer');
  } catch (error) {
    console.warn('⚠️ RPC failed, trying direct query:', messageOf(error));
  }
  return withTimeout(readSessionRows(userId, companyId), undefined, 'Active sessions');
}

/** No screen uses it yet. */
export async function getMyActiveSessions(): Promise<ActiveSessionEntry[]> {
  try {
    return await readMyActiveSessions();
  } catch (error) {
    console.error('Get active sessions error:', error);
    return [];
  }
}

/** The five newest active sessions and the given one, which the employee is serving and which may be older. */
export async function readSessionsWith(served: string | null): Promise<ActiveSessionEntry[]> {
  const sessions = await readMyActiveSessions();
  if (!served || sessions.length < MOST_SESSIONS || sessions.some(({ id }) => id === served)) return sessions;
  const older = await readOwnSession(served);
  return older ? [...sessions, older] : sessions;
}

/** One of the employee's active sessions; null when it has ended, or is somebody else's. */
export async function readOwnSession(sessionId: string): Promise<ActiveSessionEntry | null> {
  const { userId, companyId } = getUserAndCompany();
  const rows = await withTimeout(readSessionRows(userId, companyId, sessionId), undefined, 'Active sessions');
  return rows[0] ?? null;
}

async function readSessionRows(
  userId: string,
  companyId: string,
  sessionId?: string,
): Promise<ActiveSessionEntry[]> {
  const workerId = await findWorkerId(userId, companyId);
  const { data, error } = await supabase
    .from('sales_sessions')
    .select(
      'id, session_number, customer_id, opportunity_id, started_at, products_scanned, status, customer:customers(code, name, phone)',
    )
    .match({ company_id: companyId, status: 'active', ...(sessionId && { id: sessionId }) })
    .or(`salesman_id.eq.${userId}${workerId ? `,salesman_worker_id.eq.${workerId}` : ''}`)
    .order('started_at', { ascending: false })
    .limit(MOST_SESSIONS)
    .overrideTypes<(Partial<ActiveSessionEntry> & { customer: CustomerOfSession | null })[]>();
  if (error) throw error;
  return data.map(({ customer, ...row }) =>
    entryOf({
      ...row,
      customer_code: customer?.code,
      customer_name: customer?.name,
      customer_phone: customer?.phone,
    }),
  );
}

interface CustomerOfSession {
  code: string | null;
  name: string | null;
  phone: string | null;
}

const entryOf = (row: Partial<ActiveSessionEntry>): ActiveSessionEntry => ({
  id: row.id ?? '',
  session_number: row.session_number ?? '',
  customer_id: row.customer_id ?? null,
  customer_code: row.customer_code ?? null,
  customer_name: row.customer_name ?? null,
  customer_phone: row.customer_phone ?? null,
  opportunity_id: row.opportunity_id ?? null,
  started_at: row.started_at ?? '',
  products_scanned: row.products_scanned ?? 0,
  status: row.status ?? '',
});
