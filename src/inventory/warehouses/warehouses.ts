import { getCurrentUserId, supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { type Changed, insert, lowerFlag, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { groupedBy } from '@/ui/list/groupedBy';
import type { WarehouseInput, WarehouseRecord, WarehouseSummary } from '../records';
import { holdsStock, readCostedStock } from '../stock/stockLevels';
import { onHand, valueAtCost } from '../stock/stockTotals';

type Managed = WarehouseRecord & Pick<WarehouseSummary, 'manager'>;
type Costed = Awaited<ReturnType<typeof readCostedStock>>;

const warehousesOf = (companyId: string) =>
  supabase.from('warehouses').select('*, manager:manager_id(name)').eq('company_id', companyId);

const held = (stock: Costed) => stock.filter((row) => onHand(row) > 0);

const summaryOf = (warehouse: Managed, stock: Costed): WarehouseSummary => ({
  ...warehouse,
  manager_name: warehouse.manager?.name ?? null,
  product_count: held(stock).length,
  total_stock_value: valueAtCost(stock),
});

/** All warehouses for a picker: the default first, then by name, also deactivated ones. Reads no stock, unlike `fetchWarehouses`. */
export async function listWarehouses(): Promise<Managed[]> {
  const companyId = requireCompanyId();
  const warehouses = await readAll<Managed>(() => warehousesOf(companyId).order('name'));
  // The backend would put an empty flag before a true one.
  return warehouses.sort((a, b) => Number(!!b.is_default) - Number(!!a.is_default));
}

/** No screen uses it yet. The same with the number of products and the value of the stock in each. */
export async function fetchWarehouses(): Promise<WarehouseSummary[]> {
  const companyId = requireCompanyId();
  const [warehouses, stock] = await Promise.all([listWarehouses(), readCostedStock(companyId)]);
  return withHoldings(warehouses, stock);
}

export function withHoldings(warehouses: Managed[], stock: Costed): WarehouseSummary[] {
  const stockIn = groupedBy(stock, (row) => row.warehouse_id);
  return warehouses.map((warehouse) => summaryOf(warehouse, stockIn.get(warehouse.id) ?? []));
}

/** No screen uses it yet. */
export async function fetchWarehouse(id: string): Promise<WarehouseSummary> {
  const companyId = requireCompanyId();
  const [{ data }, stock] = await Promise.all([
    warehousesOf(companyId).eq('id', id).single<Managed>().throwOnError(),
    readCostedStock(companyId, id),
  ]);
  return summaryOf(data, held(stock));
}

/** Clears the default flag of the present default warehouse when another one is to become the default. */
const clearFormerDefault = ({ is_default }: Partial<WarehouseRecord>, company_id: string) =>
  is_default ? lowerFlag('warehouses', { company_id }, 'is_default') : [];

/** Creates a warehouse. Calling it again with the same `id` creates no second one. */
export async function createWarehouse(input: WarehouseInput): Promise<WarehouseRecord> {
  const company_id = requireCompanyId();
  const entered = {
    ...input,
    id: input.id ?? newId(),
    company_id,
    manager_id: input.manager_id || null,
    warehouse_type: input.warehouse_type || 'storage',
    country: input.country || 'UAE',
    is_default: input.is_default ?? false,
    allows_negative_stock: input.allows_negative_stock ?? false,
    is_active: input.is_active ?? true,
  };
  const first = clearFormerDefault(entered, company_id);
  const { row } = await commitRecord<WarehouseRecord>(
    { table: 'warehouses', entered, subject: ['name'], first },
    [insert('warehouses', { ...entered, created_by: getCurrentUserId() })],
  );
  return row;
}

async function updateWarehouse(id: string, changes: Partial<WarehouseRecord>): Promise<WarehouseRecord> {
  const company_id = requireCompanyId();
  const answers = await commit<Changed<WarehouseRecord>[]>({ on: ['warehouses', id], typed: changes }, [
    ...clearFormerDefault(changes, company_id),
    update('warehouses', { id, company_id }, { set: { ...changes, updated_at: nowIso() } }),
  ]);
  return (answers.at(-1) as Changed<WarehouseRecord>).after;
}

/**
 * No screen uses it yet.
 * Deactivates an empty warehouse; throws when it still has stock. Its rows and movements stay.
 */
export async function deleteWarehouse(id: string): Promise<void> {
  if (await holdsStock(requireCompanyId(), id)) {
    throw new Error('Cannot delete warehouse with stock. Transfer or adjust stock first.');
  }
  await updateWarehouse(id, { is_active: false });
}

/** No screen uses it yet. */
export async function setDefaultWarehouse(id: string): Promise<void> {
  await updateWarehouse(id, { is_default: true });
}
