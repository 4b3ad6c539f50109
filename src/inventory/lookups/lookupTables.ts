import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { readAll } from '@/app/backend/readAll';
import { literalPattern } from '@/app/backend/searchText';

/** The tables of categories, materials and so on. The product editor and the made-to-order builder read and write them from here. */
export type LookupTable =
  `product_${'categories' | 'materials' | 'finishes' | 'styles' | 'sizes' | 'price_tiers'}`;

export interface Named {
  id: string;
  name: string;
}

interface Place {
  table: LookupTable;
  companyId: string;
  /** Which columns to read; all unless given. */
  columns?: string;
}

const rowsAt = ({ table, companyId, columns = '*' }: Place) =>
  supabase.from(table).select(columns).eq('company_id', companyId);

/** The active categories, materials or finishes in the company's own order. */
export const readLookupRows = <Row extends Named>(place: Place) =>
  readAll<Row>(() => rowsAt(place).eq('is_active', true).order('sort_order'));

/**
 * The row with this name, in upper or lower case. Of several an active one is preferred. A category is looked for only under the given
 * parent, or at the top level.
 */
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

/** Adds a row that a user has entered. */
export async function insertLookupRow<Row extends Named>({ table, companyId }: Place, row: Named) {
  const entered = { ...row, company_id: companyId, is_active: true };
  return (await commitRecord<Row>({ table, entered, subject: ['name'] })).row;
}
