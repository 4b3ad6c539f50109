import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { insertFromForm, type Typed } from '@/app/backend/writing/insertFromForm';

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

interface NewRelation<Row> extends Typed<Row> {
  /** The form's, for all its tries. */
  id: string;
  supplier_id: string;
}

/** Writes what a form holds as a new row around a supplier. */
export async function insertRelation<Row extends object>(
  table: string,
  { id, supplier_id, ...typed }: NewRelation<Row>,
  columns: object,
): Promise<Row> {
  const { userId, companyId } = getAuthContext();
  const row = { id, supplier_id, company_id: companyId, created_by: userId, ...columns };
  return insertFromForm<Row>(table, row, typed);
}

/** An update of the company's rows that match. */
export const updateOwn = (table: string, match: object, columns: object) =>
  supabase
    .from(table)
    .update(columns)
    .match({ ...match, company_id: getAuthContext().companyId });

/** Changes one row, and fails with "no row" where it has been deleted meanwhile. */
export const updateActive = async <Row extends object>(
  table: string,
  match: { id: string; [column: string]: string },
  edits: Record<string, unknown>,
  { known, stamps = {} }: { known?: Row; stamps?: Record<string, unknown> } = {},
) =>
  commitEdits<Row>({
    table,
    match: { ...match, company_id: getAuthContext().companyId, is_active: 'true' },
    edits,
    stamps,
    known,
  });
