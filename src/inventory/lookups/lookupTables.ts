import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { readAll } from '@/app/backend/readAll';
import { literalPattern } from '@/app/backend/searchText';

/** The way in to the lookup tables, for the product editor's lists and the made-to-order builder's. */
export type LookupTable =
  `product_${'categories' | 'materials' | 'finishes' | 'styles' | 'sizes' | 'price_tiers'}`;

export interface Named {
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

/** Adds what a form holds to a list. */
export async function insertLookupRow<Row extends Named>({ table, companyId }: Place, row: Named) {
  const entered = { ...row, company_id: companyId, is_active: true };
  return (await commitRecord<Row>({ table, entered, subject: ['name'] })).row;
}
