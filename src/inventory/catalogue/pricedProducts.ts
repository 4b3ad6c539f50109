import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { quotableSearchText } from '@/app/backend/searchText';
import type { ProductWithStock } from '../records';

/** What a line of a quote or order needs of a product: its prices, and the columns that discount rules match. */
type PricedProduct = Pick<
  ProductWithStock,
  | 'id'
  | 'name'
  | 'sku'
  | 'selling_price'
  | 'mrp'
  | 'tax_rate'
  | 'category'
  | 'category_id'
  | 'supplier_id'
  | 'max_discount_percent'
  | 'cost_price'
  | 'supplier_name'
>;

type Row = Omit<PricedProduct, 'supplier_name'> & Pick<ProductWithStock, 'suppliers'>;

const COLUMNS: string =
  'id, name, sku, selling_price, mrp, tax_rate, category, category_id, supplier_id, max_discount_percent, cost_price, ' +
  'suppliers!supplier_id(name)';

const productsOf = (companyId: string) =>
  supabase.from('products').select(COLUMNS).eq('company_id', companyId);

const priced = ({ suppliers, ...product }: Row): PricedProduct => ({
  ...product,
  supplier_name: suppliers?.name ?? null,
});

/** The first products by name whose name or SKU holds the text. */
export async function searchPricedProducts(companyId: string, text: string, limit = 50) {
  const typed = quotableSearchText(text);
  let query = productsOf(companyId).eq('is_deleted', false);
  if (typed) query = query.or(`name.ilike."%${typed}%",sku.ilike."%${typed}%"`);
  const { data, error } = await query
    .order('name')
    .order('id')
    .limit(limit)
    .overrideTypes<Row[], { merge: false }>();
  if (error) throw error;
  return data.map(priced);
}

/** The products with these ids, or all, by name. Also deleted ones, since old quotes and orders still hold them. */
export async function fetchPricedProducts(companyId: string, ids?: string[]): Promise<PricedProduct[]> {
  if (ids?.length === 0) return [];
  const rows = await readAll<Row>(() =>
    (ids ? productsOf(companyId).in('id', ids) : productsOf(companyId)).order('name'),
  );
  return rows.map(priced);
}
