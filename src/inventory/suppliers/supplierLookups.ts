import { supabase } from '@/app/backend/client';
import { quotableSearchText } from '@/app/backend/searchText';
import type { SupplierName } from './supplierRecords';

/** The company's suppliers that are not deleted. */
export const suppliersOf = (companyId: string, columns = 'id, name') =>
  supabase.from('suppliers').select(columns).eq('company_id', companyId).eq('is_deleted', false);

/** The first active suppliers by name that hold the typed text. */
export async function searchActiveSuppliers(
  companyId: string,
  text: string,
  limit: number,
): Promise<SupplierName[]> {
  const typed = quotableSearchText(text);
  const query = suppliersOf(companyId).eq('status', 'active');
  const { data, error } = await (typed ? query.ilike('name', `%${typed}%`) : query)
    .order('name')
    .limit(limit)
    .overrideTypes<SupplierName[], { merge: false }>();
  if (error) throw error;
  return data;
}

/** Reads these columns of suppliers by their ids, also of deleted ones, since old documents still name them. Answers `{ data, error }`. */
export const askSuppliersByIds = <Row = SupplierName>(ids: string[], columns = 'id, name') =>
  supabase.from('suppliers').select(columns).in('id', ids).returns<Row[]>();
