import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { literalPattern } from '@/app/backend/searchText';

/** The way in to the lookup tables, for the product editor's lists and the made-to-order builder's. */
export type LookupTable =
  `product_${'categories' | 'materials' | 'finishes' | 'styles' | 'sizes' | 'price_tiers'}`;

interface Named {
  id: string;
  name: string;
}

export interface Place {
  table: LookupTable;
  companyId: string;
  /** All of them unless given. */
  columns?: string;
}

const rowsAt = ({ table, companyId, columns = '*' }: Place) =>
  supabase.from(table).select(columns).eq('company_id', companyId);

/** The active categories, materials or finishes in the company's own order. */
export const readLookupRows = <Row extends Named>(place: Place) =>
  readAll<Row>(() => rowsAt(place).eq('is_active', true).order('sort_order'));

/** The row of this very name, whatever its case; active ones come first. A category counts only under its own parent. */
export async function findLookupRow<Row extends Named>(place: Place, name: string, parentId?: string | null) {
  let query = rowsAt(place).ilike('name', literalPattern(name));
  if (place.table === 'product_categories') {
    query = parentId ? query.eq('parent_id', parentId) : query.is('parent_id', null);
  }
  const { data, error } = await query
    .order('is_active', { ascending: false })
    .order('id')
    .overrideTypes<Named[], { merge: false }>();
  if (error) throw error;
  return data.find((row) => row.name.toLowerCase() === name.toLowerCase()) as Row | undefined;
}

/** Writes an active row. With the same id it can be sent again after a lost answer. */
export const writeLookupRow = <Row>({ table, companyId, columns = '*' }: Place, row: Named) =>
  supabase
    .from(table)
    .upsert({ ...row, company_id: companyId, is_active: true })
    .select(columns)
    .single<Row>();
