import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { isMissingTable } from '@/app/backend/failures';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { fetchProducts } from '../catalogue/products';
import type { ListedProduct } from '../records';
import { listWarehouses } from '../warehouses/warehouses';
import { readCostedStock, readNamedStock } from './stockLevels';
import { needsRestocking, onHand, valueAtCost } from './stockTotals';

/** The low-stock threshold for products that have none of their own, or 0. */
const USUAL_THRESHOLD = 10;

/** No screen uses it yet. */
export async function getInventoryStats() {
  const [products, stock, warehouses] = await Promise.all([
    fetchProducts(),
    readCostedStock(requireCompanyId()),
    listWarehouses(),
  ]);
  const count = (counts: (product: ListedProduct) => boolean) => products.filter(counts).length;
  return {
    total_products: products.length,
    active_products: count(({ status }) => status === 'active'),
    out_of_stock_products: count(({ total_stock }) => total_stock === 0),
    low_stock_products: count(
      ({ total_stock, low_stock_threshold }) =>
        total_stock !== 0 && total_stock <= (low_stock_threshold || USUAL_THRESHOLD),
    ),
    total_stock_value: valueAtCost(stock),
    total_warehouses: warehouses.length,
    active_warehouses: warehouses.filter(({ is_active }) => is_active).length,
  };
}

/**
 * No screen uses it yet.
 * The stock rows at or below their product's threshold, the lowest first. Each warehouse counts by itself.
 */
export async function getLowStockItems(limit?: number) {
  const items = (await readNamedStock(requireCompanyId()))
    .map((row) => ({
      id: row.id,
      product_id: row.product_id,
      product_name: row.product?.name || 'Unknown',
      product_sku: row.product?.sku || '-',
      warehouse_id: row.warehouse_id,
      warehouse_name: row.warehouse?.name || 'Unknown',
      quantity_on_hand: onHand(row),
      low_stock_threshold: row.product?.low_stock_threshold || USUAL_THRESHOLD,
    }))
    .filter((item) => item.quantity_on_hand <= item.low_stock_threshold);
  return limit && limit > 0 ? items.slice(0, limit) : items;
}

/** No screen uses it yet. The products whose total over all warehouses is at or under their own threshold. */
export const fetchLowStockItems = async () => (await fetchProducts()).filter(needsRestocking);

/** How many lines of quotes, orders and returns name the product, not how many units. */
export type ProductTransactionSummary = Record<'quoted' | 'ordered' | 'invoiced' | 'returned', number>;

/** Throws when a count can't be read. */
export async function fetchProductTransactionSummary(productId: string): Promise<ProductTransactionSummary> {
  const companyId = getCurrentCompanyId();
  if (!companyId) return { quoted: 0, ordered: 0, invoiced: 0, returned: 0 };
  const lines = (table: string, columns = 'product_id') =>
    supabase
      .from(table)
      .select(columns, { count: 'exact' })
      .match({ company_id: companyId, product_id: productId });
  const count = async (wanted: ReturnType<typeof lines>) => {
    // Not a head request: that has no body to tell a missing table by.
    const answer = await wanted.limit(0);
    if (answer.error && !isMissingTable(answer.error)) throw answer.error;
    return answer.count ?? 0;
  };
  const invoicedBy = (key: string) =>
    lines('sales_order_items', `sales_orders!inner(invoices!${key}!inner(status))`).neq(
      'sales_orders.invoices.status',
      'cancelled',
    );
  const [quoted, ordered, whole, split, returned] = await Promise.all([
    count(lines('quote_items')),
    count(lines('sales_order_items')),
    count(invoicedBy('invoices_sales_order_id_fkey')),
    // An invoice can name its order in both columns.
    count(invoicedBy('parent_sales_order_id').is('sales_orders.invoices.sales_order_id', null)),
    count(lines('return_items')),
  ]);
  return { quoted, ordered, invoiced: whole + split, returned };
}
