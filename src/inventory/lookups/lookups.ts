/*
 * Reads the lists that describe products and adds entries to them for the current company. All
 * lists are read in one remote call, while each entry is written on its own. Categories, materials
 * and finishes go through `findOrCreate`, which reuses a row of the same name; styles, sizes and
 * price tiers go straight to `create`. Both ways end in `insertLookupRow`, and the id in the input
 * ties repeated tries together.
 */
import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { settleEarlier } from '@/app/backend/commit/commit';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { requireCompanyId } from '@/app/backend/ownCompany';
import type {
  ProductCategoryRecord,
  ProductFinishRecord,
  ProductLookupOptions,
  ProductMaterialRecord,
  ProductPriceTierRecord,
  ProductSizeRecord,
  ProductStyleRecord,
} from './lookupRecords';
import { findLookupRow, insertLookupRow, type LookupTable, type Named } from './lookupTables';

export async function fetchProductLookupOptions(): Promise<ProductLookupOptions> {
  const { data, error } = await supabase.rpc('get_product_lookup_options', {
    p_company_id: requireCompanyId(),
  });
  if (error) {
    console.error('Error fetching product lookup options:', error);
    throw error;
  }
  // An answer without some list, or without any data, gives empty lists, so callers can map over
  // each of them.
  return {
    categories: data?.categories ?? [],
    materials: data?.materials ?? [],
    finishes: data?.finishes ?? [],
    styles: data?.styles ?? [],
    sizes: data?.sizes ?? [],
    features: data?.features ?? [],
    price_tiers: data?.price_tiers ?? [],
  };
}

/** Whether the company has a category yet. Throws when that can't be read. */
export async function hasProductLookupData(): Promise<boolean> {
  const companyId = getCurrentCompanyId();
  if (!companyId) return false;
  // One row settles the question. There is no filter on `is_active`, so an inactive category
  // counts too.
  const { data, error } = await supabase
    .from('product_categories')
    .select('id')
    .eq('company_id', companyId)
    .limit(1);
  if (error) {
    console.error('Error checking product lookup data:', error);
    throw error;
  }
  return data.length > 0;
}

/** The form makes the `id` and keeps it until the row is saved, so that pressing again after a lost answer writes no second row. */
type Input<Row, Optional extends keyof Row> = { id?: string; name: string } & Partial<Pick<Row, Optional>>;

/**
 * `Input<Row, never>` admits only the id and the name; whatever else the row needs must come in
 * `columns`. An id made here is new with each call, so only a caller that passes its own can
 * repeat a try.
 */
const create = async <Row extends Named>(
  table: LookupTable,
  { id = newId(), name }: Input<Row, never>,
  columns: object,
) => insertLookupRow<Row>({ table, companyId: requireCompanyId() }, { id, name, ...columns });

/** Answers the row that has this name already, which may be inactive. Otherwise creates one. */
async function findOrCreate<Row extends Named>(
  table: LookupTable,
  input: Input<Row, never> & { parent_id?: string | null },
  columns: object,
): Promise<Row> {
  const name = input.name.trim();
  const place = { table, companyId: requireCompanyId() };
  const found = await findLookupRow<Row>(place, name, input.parent_id);
  // A row found under the input's own id stems from an earlier press, so it is sent again under
  // that id instead of being taken for someone else's.
  if (!found || found.id === input.id) return create<Row>(table, { ...input, name }, columns);
  // An earlier press without an answer may have saved a row under another name. Then nothing more is written, and the user is told.
  if (input.id && (await settleEarlier(`new ${input.id}`))) throw new AlreadyRecorded();
  // The other values entered are dropped: a material found with a factor of 1.2 keeps it even if
  // 1.5 was typed.
  return found;
}

/**
 * The slug joins runs of other characters into one hyphen and trims the ends: " Wall & Floor
 * Tiles" becomes "wall-floor-tiles". A name without Latin letters or digits gives an empty slug.
 * The tax rate uses `??`, since 0 is a real rate that `||` would turn into null.
 */
export const createProductCategory = (
  input: Input<ProductCategoryRecord, 'parent_id' | 'icon' | 'default_hsn_code' | 'default_gst_rate'>,
) =>
  findOrCreate<ProductCategoryRecord>('product_categories', input, {
    slug: input.name
      .toLowerCase()
      .replace(/[^a-z0-9]+/g, '-')
      .replace(/^-|-$/g, ''),
    parent_id: input.parent_id || null,
    icon: input.icon || 'cube-outline',
    default_hsn_code: input.default_hsn_code || null,
    default_gst_rate: input.default_gst_rate ?? null,
  });

type FactorInput = Input<ProductMaterialRecord, 'description' | 'cost_modifier'>;

/**
 * `||` is meant here: 0 would wipe out the cost, so it becomes 1, as a missing factor does.
 */
const factorOf = (input: FactorInput) => ({
  description: input.description || null,
  cost_modifier: input.cost_modifier || 1,
});

export const createProductMaterial = (input: FactorInput) =>
  findOrCreate<ProductMaterialRecord>('product_materials', input, factorOf(input));

export const createProductFinish = (input: FactorInput) =>
  findOrCreate<ProductFinishRecord>('product_finishes', input, factorOf(input));

/**
 * The name is neither trimmed nor looked up first.
 */
export const createProductStyle = (input: Input<ProductStyleRecord, 'description'>) =>
  create<ProductStyleRecord>('product_styles', input, { description: input.description || null });

export const createProductSize = (input: Input<ProductSizeRecord, 'category_id' | 'dimensions'>) =>
  create<ProductSizeRecord>('product_sizes', input, {
    category_id: input.category_id || null,
    dimensions: input.dimensions ?? {},
  });

/** No screen uses it yet. */
export const createProductPriceTier = (
  input: Input<ProductPriceTierRecord, 'max_price' | 'description'> & { min_price: number },
) =>
  create<ProductPriceTierRecord>('product_price_tiers', input, {
    min_price: input.min_price,
    max_price: input.max_price || null,
    description: input.description || null,
  });
