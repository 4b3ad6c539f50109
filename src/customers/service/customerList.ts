import { applyOwnershipFilter } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { isMissingColumn, isMissingTable } from '@/app/backend/failures';
import { holdsText, literalSearchText } from '@/app/backend/searchText';
import type { Page } from '@/ui/list/pagedReader';
import type { CustomerRecord, CustomerSegment, NamedUser } from '../records';
import { SEARCHED_COLUMNS } from '../records';
import { segmentConditions } from '../segments';

export interface ListedCustomer extends CustomerRecord {
  assignee: NamedUser | null;
  created_by_user: NamedUser | null;
}

interface ListQuestion {
  companyId: string;
  /** Only the customers that this user looks after or has entered. */
  ownerId?: string;
  search: string;
}

const COLUMNS =
  '*, assignee:users!customers_assigned_sales_rep_id_fkey(id, name), created_by_user:users!customers_created_by_fkey(id, name)';

function matching(
  { companyId, ownerId, search }: ListQuestion,
  columns: string,
  options?: { count: 'exact'; head: true },
) {
  const ofCompany = supabase.from('customers').select(columns, options).eq('company_id', companyId);
  const query = applyOwnershipFilter(ofCompany, 'customers', { userId: ownerId });
  const text = literalSearchText(search);
  return text ? query.or(holdsText([...SEARCHED_COLUMNS, 'company_name'], text)) : query;
}

/** A page by name, deleted customers among them. With a segment, most of those who are not in it are left out. */
export async function listCustomers(
  question: ListQuestion,
  page: Page,
  segment?: CustomerSegment,
): Promise<ListedCustomer[]> {
  let query = matching(question, COLUMNS);
  for (const condition of segment ? segmentConditions(segment) : []) query = query.or(condition);
  const { data, error } = await query
    .order('name')
    .order('id')
    .range(page.offset, page.offset + page.limit - 1);
  if (segment && isMissingColumn(error)) return listCustomers(question, page);
  if (isMissingTable(error)) return [];
  if (error) {
    console.error('Error loading customers:', error);
    throw error;
  }
  return data as unknown as ListedCustomer[];
}

export async function countCustomers(question: ListQuestion): Promise<number> {
  const { count, error } = await matching(question, 'id', { count: 'exact', head: true });
  if (error && !isMissingTable(error)) throw error;
  return count ?? 0;
}
