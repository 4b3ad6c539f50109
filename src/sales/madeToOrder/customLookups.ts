/*
 * Reads, searches and extends the lists a made-to-order item is chosen from, and reads the
 * company's recent items. Four of the five kinds go through shared table helpers set up by one
 * map, while suppliers have functions of their own. Reads return data and error side by side
 * instead of rejecting, whereas finding and creating an entry let a failure reach the caller.
 */
import { supabase } from '@/app/backend/client';
import {
  findLookupRow,
  insertLookupRow,
  type LookupTable,
  readLookupRows,
} from '@/inventory/lookups/lookupTables';
import { fetchSuppliersForShowroom, insertSupplier } from '@/inventory/suppliers/suppliers';
import type { Kind, LookupEntry } from './customDraft';
import type { CustomProductRecord } from './customProducts';

interface Answer<Row> {
  data: Row[] | null;
  error: unknown;
}

interface CategoryRow extends LookupEntry {
  parent?: { name: string } | null;
}

/**
 * Turns a rejected read into an answer with null data, so that one failing list does not make
 * Promise.all reject and lose the others.
 */
async function answerOf<Row>(label: string, read: Promise<Row[]>): Promise<Answer<Row>> {
  try {
    return { data: await read, error: null };
  } catch (error) {
    console.error(`Failed to load ${label}:`, error);
    return { data: null, error };
  }
}

const CATEGORY = 'id, name, icon, description, parent_id, allowed_material_groups, allowed_finish_groups';

/**
 * Spread into reading, finding and inserting alike, so an entry has the same fields whichever way
 * it arrives. The "group:" prefix renames the column, giving materials and finishes one common
 * field.
 */
const TABLES: Record<Exclude<Kind, 'supplier'>, { table: LookupTable; columns: string }> = {
  category: { table: 'product_categories', columns: CATEGORY },
  subcategory: { table: 'product_categories', columns: 'id, name, icon, description, parent_id' },
  material: {
    table: 'product_materials',
    columns: 'id, name, cost_modifier, description, group:material_group',
  },
  finish: { table: 'product_finishes', columns: 'id, name, cost_modifier, description, group:finish_group' },
};

/** The company's lists, read at once. */
export async function readLookupLists(companyId: string): Promise<Record<Kind, Answer<LookupEntry>>> {
  const [categories, material, finish, supplier] = await Promise.all([
    answerOf(
      'categories',
      readLookupRows<CategoryRow>({
        ...TABLES.category,
        companyId,
        columns: `${CATEGORY}, parent:parent_id(name)`,
      }),
    ),
    answerOf('materials', readLookupRows<LookupEntry>({ ...TABLES.material, companyId })),
    answerOf('finishes', readLookupRows<LookupEntry>({ ...TABLES.finish, companyId })),
    answerOf('suppliers', fetchSuppliersForShowroom()),
  ]);
  const { data, error } = categories;
  // One read serves two kinds: a row with a parent_id is a type, one without is a category. A
  // failure is therefore reported for both, with null data rather than an empty list.
  const types = data?.filter(({ parent_id }) => parent_id);
  return {
    category: { data: data?.filter(({ parent_id }) => !parent_id) ?? null, error },
    subcategory: {
      data: types?.map(({ parent, ...type }) => ({ ...type, parent_name: parent?.name ?? '' })) ?? null,
      error,
    },
    material,
    finish,
    supplier,
  };
}

/** The company's newest made-to-order products. */
export async function readRecentProducts(companyId: string): Promise<Answer<CustomProductRecord>> {
  const { data, error } = await supabase
    .from('custom_products')
    .select(
      'id, name, sku, cost_price, selling_price, estimated_delivery_days, supplier_id, category_id, subcategory_id, material_id, finish_id, specifications, created_at',
    )
    .eq('company_id', companyId)
    .order('created_at', { ascending: false })
    .limit(20);
  // The client hands back a query error instead of throwing it, so it is logged here and passed
  // on.
  if (error) console.error('Failed to load recent products:', error);
  return { data, error };
}

interface NewEntry {
  companyId: string;
  kind: Kind;
  name: string;
  /** For a type: its category. */
  parentId?: string | null;
}

/** The entry that bears this very name already, whatever its case; active ones come first. Suppliers are not searched. */
export async function findEntry({
  companyId,
  kind,
  name,
  parentId,
}: NewEntry): Promise<LookupEntry | undefined> {
  // Without a search no duplicate supplier is reported, and the caller goes straight on to
  // creating one.
  if (kind === 'supplier') return;
  return findLookupRow<LookupEntry>(
    { ...TABLES[kind], companyId },
    name,
    kind === 'subcategory' ? parentId : null,
  );
}

/** With the same id it can be sent again after a lost answer. */
export async function createEntry(
  { companyId, kind, name, parentId }: NewEntry,
  id: string,
): Promise<LookupEntry> {
  if (kind === 'supplier') return insertSupplier(id, { name, is_active: true, status: 'active' });
  // A false condition spreads nothing, so parent_id is sent for types alone, even if a caller
  // passes a parentId for another kind. A new material or finish starts with the neutral factor 1.
  const row = {
    id,
    name,
    ...(kind === 'subcategory' && { parent_id: parentId }),
    ...((kind === 'material' || kind === 'finish') && { cost_modifier: 1 }),
  };
  return insertLookupRow<LookupEntry>({ ...TABLES[kind], companyId }, row);
}
