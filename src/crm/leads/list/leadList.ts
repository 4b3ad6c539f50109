import { applyOwnershipFilter } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { isMissingTable, isPastTheEnd } from '@/app/backend/failures';
import { cleanSearchText, holdsText } from '@/app/backend/searchText';
import type { Page } from '@/ui/list/pagedReader';
import type { Choice } from '../../choices';
import type { LeadRecord } from '../../records';
import { isClosed } from '../leads';

export const LEADS_PAGE_SIZE = 25;

interface LeadFilters {
  companyId: string;
  stage?: string;
  search?: string;
  fromIso?: string;
  toIso?: string;
  /** Only the leads that this user made or was given. */
  ownerId?: string;
}

export interface ListedLead extends LeadRecord {
  assignee: Choice | null;
  created_by_user: Choice | null;
}

const WITH_PEOPLE =
  '*, assignee:users!crm_leads_assigned_to_fkey(id, name), created_by_user:users!crm_leads_created_by_fkey(id, name)';

function matching(filters: LeadFilters, columns: string, options?: { count: 'exact'; head: true }) {
  const { companyId, stage = 'all', fromIso, toIso, ownerId } = filters;
  const search = cleanSearchText(filters.search ?? '');
  let query = supabase
    .from('crm_leads')
    .select(columns, options)
    .match({ company_id: companyId, is_deleted: false });
  if (stage !== 'all') query = query.eq('status', stage);
  if (fromIso && toIso) query = query.gte('created_at', fromIso).lte('created_at', toIso);
  if (search) query = query.or(holdsText(['name', 'company_name', 'phone'], search));
  return applyOwnershipFilter(query, 'leads', { userId: ownerId });
}

/** Newest first. A company without the table has no leads. */
export async function fetchLeads(filters: LeadFilters, { offset, limit }: Page): Promise<ListedLead[]> {
  const { data, error } = await matching(filters, WITH_PEOPLE)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .range(offset, offset + limit - 1);
  if (!error) return data as unknown as ListedLead[];
  if (isMissingTable(error) || isPastTheEnd(error)) return [];
  console.error('Error loading leads:', error);
  throw error;
}

/** Asked apart from the rows, which then don't wait for a count that grows with the table. */
export async function countLeads(filters: LeadFilters): Promise<number> {
  const { count, error } = await matching(filters, 'id', { count: 'exact', head: true });
  if (error && !isMissingTable(error)) throw error;
  return count ?? 0;
}

export const isHot = ({ priority, status }: LeadRecord) => priority === 'high' && !isClosed(status);

/** The ids of the leads that share their phone or their e-mail, as stored, with another one among these. */
export function possibleDuplicates(
  leads: readonly Pick<LeadRecord, 'id' | 'phone' | 'email'>[],
): Set<string> {
  const doubled = new Set<string>();
  for (const column of ['phone', 'email'] as const) {
    const firstWith = new Map<string, string>();
    for (const { id, [column]: value } of leads) {
      if (!value) continue;
      const first = firstWith.get(value);
      if (first) doubled.add(first).add(id);
      else firstWith.set(value, id);
    }
  }
  return doubled;
}
