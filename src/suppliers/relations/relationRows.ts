import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';

export interface RelationRecord {
  id: string;
  company_id: string;
  supplier_id: string;
  created_by: string | null;
  created_at: string;
}

export function getAuthContext() {
  const userId = getCurrentUserId();
  const companyId = getCurrentCompanyId();
  if (!userId || !companyId) throw new Error('Not authenticated');
  return { userId, companyId };
}

/** What every new row around a supplier begins with. A form keeps one `id` for all its tries. */
export function newRelation(id: string, supplier_id: string) {
  const { userId, companyId } = getAuthContext();
  return { id, supplier_id, company_id: companyId, created_by: userId };
}

/** An update of the company's rows that match. */
export const updateOwn = (table: string, match: object, columns: object) =>
  supabase
    .from(table)
    .update(columns)
    .match({ ...match, company_id: getAuthContext().companyId });
