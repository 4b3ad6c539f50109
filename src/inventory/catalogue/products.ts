import { getCurrentUserId, supabase } from '@/app/backend/client';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { groupedBy } from '@/ui/list/groupedBy';
import type { ListedProduct, ProductInput, ProductRecord, ProductWithStock, StockTotals } from '../records';
import { readQuantities } from '../stock/stockLevels';
import { type Quantities, totalsOf } from '../stock/stockTotals';
import { enqueueIdentityWork } from './identityQueue';

const SUPPLIER = 'suppliers!supplier_id(name)';
const LISTED =
  'id, name, sku, barcode, category, image_url, selling_price, cost_price, low_stock_threshold, status, is_deleted, ' +
  `is_kit, supplier_id, created_at, updated_at, created_by, ${SUPPLIER}`;

const productsOf = (companyId: string, columns: string) =>
  supabase.from('products').select(columns).eq('company_id', companyId);

type Listed = Omit<ListedProduct, keyof StockTotals | 'supplier_name' | 'qr_code_url'>;

/**
 * The whole catalogue, the latest change first. It is sorted here and not by the backend, since it is read in batches: a product that a
 * colleague saves meanwhile would move to the first batch, which has been read already, and be missing.
 */
export async function listProducts(companyId: string): Promise<Listed[]> {
  const products = await readAll<Listed>(() => productsOf(companyId, LISTED).eq('is_deleted', false));
  return products
    .map((product) => ({ product, changedAt: Date.parse(product.updated_at ?? product.created_at) }))
    .sort((one, other) => other.changedAt - one.changedAt)
    .map(({ product }) => product);
}

/** The same with its stock. */
export async function fetchProducts(): Promise<ListedProduct[]> {
  const companyId = requireCompanyId();
  const [products, stock] = await Promise.all([listProducts(companyId), readQuantities(companyId)]);
  return withStock(products, stock);
}

export function withStock(
  products: Listed[],
  stock: (Quantities & { product_id: string })[],
): ListedProduct[] {
  const stockOf = groupedBy(stock, (row) => row.product_id);
  return products.map((product) => ({
    ...product,
    ...totalsOf(stockOf.get(product.id) ?? []),
    supplier_name: product.suppliers?.name ?? null,
    qr_code_url: null,
  }));
}

/** Also finds a deleted product. When the company has no such product it throws an error that `isNoRow` recognises. */
export async function fetchProduct(id: string): Promise<ProductWithStock> {
  const companyId = requireCompanyId();
  const [{ data }, stock] = await Promise.all([
    productsOf(companyId, `*, ${SUPPLIER}`).eq('id', id).single<ProductWithStock>().throwOnError(),
    readQuantities(companyId, id),
  ]);
  return { ...data, ...totalsOf(stock), supplier_name: data.suppliers?.name ?? null };
}

/**
 * Finds a product by its barcode, or else by its SKU. A barcode of 12 digits may also be stored with a 0 before it, or be read so, and is
 * looked for in that form last. Throws when several products have it.
 */
export async function getProductByBarcode(code: string): Promise<ProductWithStock | null> {
  const otherForm = /^0?\d{12}$/.test(code) && (code.length === 12 ? `0${code}` : code.slice(1));
  for (const named of [{ barcode: code }, { sku: code }, ...(otherForm ? [{ barcode: otherForm }] : [])]) {
    const having = productsOf(requireCompanyId(), 'id').match({ is_deleted: false, ...named });
    const { data, error } = await having.maybeSingle<{ id: string }>();
    if (error) throw error;
    if (data) return fetchProduct(data.id);
  }
  return null;
}

const NULL_WHEN_EMPTY = [
  'sku',
  'barcode',
  'description',
  'category',
  'subcategory',
  'brand',
  'hsn_code',
  'supplier_id',
  'image_url',
  'category_id',
  'material_id',
  'finish_id',
  'style_id',
  'size_id',
  'price_tier_id',
] as const;
const ZERO_WHEN_EMPTY = ['cost_price', 'selling_price', 'mrp', 'tax_rate', 'max_discount_percent'] as const;

/** A taken SKU is refused by the backend, which names `products_company_sku_unique`. */
export async function createProduct(input: ProductInput): Promise<ProductRecord> {
  const companyId = requireCompanyId();
  const entered = {
    id: input.id ?? newId(),
    company_id: companyId,
    name: input.name,
    ...Object.fromEntries(NULL_WHEN_EMPTY.map((column) => [column, input[column] || null])),
    ...Object.fromEntries(ZERO_WHEN_EMPTY.map((column) => [column, input[column] || 0])),
    is_customizable: input.is_customizable ?? false,
    track_inventory: input.track_inventory ?? true,
    low_stock_threshold: input.low_stock_threshold ?? 10,
    status: input.status || 'active',
  };
  const [created_by, updated_by] = [getCurrentUserId(), getCurrentUserId()];
  const { row } = await commitRecord<ProductRecord>(
    { table: 'products', entered, subject: ['name', 'barcode'] },
    [
      insert('products', {
        ...entered,
        images: [],
        config_schema: {},
        is_deleted: false,
        created_by,
        updated_by,
      }),
      enqueueIdentityWork({
        companyId,
        productId: entered.id,
        sourceType: 'manual',
        facts: { barcode: input.barcode || null, alias: input.name.trim().toLowerCase() || null },
      }),
    ],
  );
  return row;
}

/** Changes the given columns; null clears one. Throws when a colleague has deleted the product. */
export const updateProduct = async (id: string, edits: Partial<ProductRecord>, known?: ProductRecord) =>
  commitEdits<ProductRecord>({
    table: 'products',
    match: { id, company_id: requireCompanyId(), ...(!edits.is_deleted && { is_deleted: false }) },
    edits,
    stamps: { updated_by: getCurrentUserId() },
    known,
  });

/** Marks the product as deleted. Its stock and movements stay. */
export async function deleteProduct(id: string): Promise<void> {
  await updateProduct(id, { is_deleted: true, status: 'inactive' });
}

/** No screen uses it yet. */
export async function getProductCategories(): Promise<string[]> {
  const companyId = requireCompanyId();
  const rows = await readAll<{ id: string; category: string }>(() =>
    productsOf(companyId, 'id, category').eq('is_deleted', false).not('category', 'is', null),
  );
  return [...new Set(rows.map(({ category }) => category).filter(Boolean))].sort();
}
