import { applyOwnershipFilter, type OwnerIds } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { holdsText, literalSearchText } from '@/app/backend/searchText';
import { shiftIsoDate } from '@/app/company/tenantClock';
import type { Page } from '@/ui/list/pagedReader';
import { findCurrentWorkerId } from '@/workforce/workers/workers';
import { midnight } from '../calendar/midnight';
import { WORKER_NAMES } from '../workerName';
import { LISTED_COLUMNS, type ListedSession, listItemOf, type SessionListItem } from './sessionListItem';

export const SESSIONS_PAGE_SIZE = 30;

/** Days of this phone's calendar; either side may be open. */
export interface DayRange {
  from?: string;
  to?: string;
}

const NAMED = {
  customer: { link: 'customers', columns: ['name', 'code'] },
  caller: { link: 'customers', columns: ['name', 'phone'] },
  employee: { link: 'wos_workers!sales_sessions_salesman_worker_id_fkey', columns: WORKER_NAMES.split(', ') },
};

export interface SessionQuestion extends DayRange {
  companyId: string;
  /** Only the sessions that this employee serves. */
  servedBy?: OwnerIds;
  /** Only those that this user handed out at the front desk. */
  assignedBy?: string;
  ended?: boolean;
  statuses?: readonly string[];
  /** A text, cleaned for a filter, from what `NAMED` lists of the session's customer or salesman. */
  naming?: { who: keyof typeof NAMED; word: string };
  /** Part of a customer's name or number. */
  search?: string;
}

function sessionsOf({ companyId, servedBy, assignedBy, ended, statuses, naming, from, to }: SessionQuestion) {
  const columns = naming ? `${LISTED_COLUMNS}, named:${NAMED[naming.who].link}!inner(id)` : LISTED_COLUMNS;
  let query = supabase.from('sales_sessions').select(columns).eq('company_id', companyId);
  if (naming)
    query = query.or(holdsText(NAMED[naming.who].columns, naming.word), { referencedTable: 'named' });
  if (statuses) query = query.in('status', statuses);
  if (servedBy) query = applyOwnershipFilter(query, 'sessions', servedBy);
  if (assignedBy) query = applyOwnershipFilter(query, 'frontoffice', { userId: assignedBy });
  if (ended) query = query.neq('status', 'active');
  if (from) query = query.gte('started_at', midnight(from));
  if (to) query = query.lt('started_at', midnight(shiftIsoDate(to, 1)));
  return query.order('started_at', { ascending: false });
}

/** A page of sessions, the newest first. */
export async function loadSessions(
  question: SessionQuestion,
  { offset, limit }: Page,
): Promise<SessionListItem[]> {
  const word = literalSearchText(question.search ?? '');
  const query = sessionsOf(word ? { ...question, naming: { who: 'caller', word } } : question);
  const { data } = await query
    .order('id')
    .range(offset, offset + limit - 1)
    .throwOnError();
  return (data as unknown as ListedSession[]).map(listItemOf);
}

export async function loadActiveSessions(question: Pick<SessionQuestion, 'companyId' | 'servedBy'>) {
  return (await readAll<ListedSession>(() => sessionsOf(question).eq('status', 'active'))).map(listItemOf);
}

/**
 * An employee's user id and worker id, since a session may name its salesman by either. Throws when they can't be read: some sessions would
 * be missing from the list.
 */
export async function loadOwnerIds(companyId: string, userId: string): Promise<OwnerIds> {
  return { userId, workerId: await findCurrentWorkerId(userId, companyId) };
}
