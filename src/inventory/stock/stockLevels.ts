import { supabase } from '@/app/backend/client';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { groupedBy } from '@/ui/list/groupedBy';
import type { WarehouseStockRecord } from '../records';
import { totalsOf } from './stockTotals';

type Level = Pick<
  WarehouseStockRecord,
  'id' | 'product_id' | 'warehouse_id' | 'quantity_on_hand' | 'quantity_reserved'
>;

const LEVEL = 'id, product_id, warehouse_id, quantity_on_hand, quantity_reserved';

const stockOf = (companyId: string, columns: string, only: Record<string, string> = {}) =>
  supabase
    .from('warehouse_stock')
    .select(columns)
    .match({ company_id: companyId, ...only });

/** The quantities of one product's stock rows, or of all. */
export const readQuantities = (companyId: string, productId?: string) =>
  readAll<Level>(() => stockOf(companyId, LEVEL, productId === undefined ? {} : { product_id: productId }));

/** The units on hand less the reserved ones, over all warehouses, by product id. Products without a stock row are left out. */
export async function readAvailableStock(
  companyId: string,
  productIds: string[],
): Promise<Record<string, number>> {
  if (!productIds.length) return {};
  const rows = await readAll<Level>(() => stockOf(companyId, LEVEL).in('product_id', productIds));
  return Object.fromEntries(
    [...groupedBy(rows, (row) => row.product_id)].map(([id, own]) => [id, totalsOf(own).available_stock]),
  );
}

/** One warehouse's stock rows, or all, with what a unit costs. */
export const readCostedStock = (companyId: string, warehouseId?: string) =>
  readAll<Level & { product: { cost_price: number | null } | null }>(() =>
    stockOf(
      companyId,
      `${LEVEL}, product:products(cost_price)`,
      warehouseId ? { warehouse_id: warehouseId } : {},
    ),
  );

/** All stock rows with the names of product and warehouse, the emptiest first. */
export const readNamedStock = (companyId: string) =>
  readAll<WarehouseStockRecord>(() =>
    stockOf(
      companyId,
      '*, product:products(name, sku, low_stock_threshold), warehouse:warehouses(name)',
    ).order('quantity_on_hand'),
  );

export async function holdsStock(companyId: string, warehouseId: string): Promise<boolean> {
  const { data } = await stockOf(companyId, 'id', { warehouse_id: warehouseId })
    .gt('quantity_on_hand', 0)
    .limit(1)
    .throwOnError();
  return data.length > 0;
}

/**
 * No screen uses it yet.
 * One warehouse's stock rows, or all, with product and warehouse: the latest movement first.
 */
export async function fetchWarehouseStock(warehouseId?: string): Promise<WarehouseStockRecord[]> {
  const companyId = requireCompanyId();
  return readAll(() =>
    stockOf(
      companyId,
      '*, product:products(*), warehouse:warehouses(*)',
      warehouseId ? { warehouse_id: warehouseId } : {},
    ).order('last_movement_at', { ascending: false, nullsFirst: false }),
  );
}

/** A product's stock rows, each with its warehouse. */
export async function getProductWarehouseStock(productId: string): Promise<WarehouseStockRecord[]> {
  const companyId = requireCompanyId();
  return readAll(() =>
    stockOf(companyId, '*, warehouse:warehouses(*)', { product_id: productId }).order('warehouse_id'),
  );
}

/** No screen uses it yet. */
export const getProductStock = getProductWarehouseStock;
