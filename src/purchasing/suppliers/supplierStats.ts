/** No screen uses this file yet. */

import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { groupedBy } from '@/ui/list/groupedBy';
import { readOrderAmounts, valueOfOrders } from '../figures/purchasingStats';
import { getSuppliers } from './suppliers';

export interface SupplierWithStats extends SupplierRecord {
  /** Purchase orders of every status. */
  total_orders: number;
  /**
   * The value of the same orders that `total_orders` counts, as `valueOfOrders` works it out.
   */
  total_spend: number;
}

export async function getSuppliersWithStats(): Promise<SupplierWithStats[]> {
  const [suppliers, orders] = await Promise.all([getSuppliers(), readOrderAmounts()]);
  // Grouped once, so that each supplier finds its orders by id without a search through all of
  // them.
  const ordersOf = groupedBy(orders, (order) => order.supplier_id);
  return suppliers.map((supplier) => {
    // A supplier without orders stays in the list, with a count of 0.
    const own = ordersOf.get(supplier.id) ?? [];
    return { ...supplier, total_orders: own.length, total_spend: valueOfOrders(own) };
  });
}

export async function getSupplierStats() {
  // The orders are totalled as they were read, without matching them to the suppliers in the list.
  const [suppliers, orders] = await Promise.all([getSuppliers(), readOrderAmounts()]);
  // Counts suppliers of every status, so the internal and external figures include inactive ones
  // and needn't add up to `activeSuppliers`.
  const ofType = (type: string) => suppliers.filter((supplier) => supplier.supplier_type === type).length;
  return {
    totalSuppliers: suppliers.length,
    activeSuppliers: suppliers.filter((supplier) => supplier.status === 'active').length,
    internalSuppliers: ofType('internal_manufacturing'),
    externalSuppliers: ofType('external_vendor'),
    totalOrders: orders.length,
    totalSpend: valueOfOrders(orders),
  };
}

export type SupplierStats = Awaited<ReturnType<typeof getSupplierStats>>;
