/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { requireCompanyId } from '@/app/backend/ownCompany';
import type { InventoryMovementRecord } from '../records';

interface InventoryMovementFilter {
  productId?: string;
  movementType?: string;
  startDate?: string;
  endDate?: string;
  limit?: number;
}

type Joined = InventoryMovementRecord & {
  product: { name: string; sku: string | null } | null;
  creator: { name: string } | null;
};

/** The newest movements, a hundred unless told otherwise. */
export async function fetchInventoryMovements(filter: InventoryMovementFilter = {}) {
  let query = supabase
    .from('inventory_movements')
    .select('*, product:products(name, sku), creator:users!created_by(name)')
    .eq('company_id', requireCompanyId());
  if (filter.productId) query = query.eq('product_id', filter.productId);
  if (filter.movementType) query = query.eq('movement_type', filter.movementType);
  if (filter.startDate) query = query.gte('created_at', filter.startDate);
  if (filter.endDate) query = query.lte('created_at', filter.endDate);
  const { data } = await query
    .order('created_at', { ascending: false })
    .order('id')
    .limit(filter.limit || 100)
    .throwOnError();
  return (data as Joined[]).map((movement) => ({
    ...movement,
    product_name: movement.product?.name || 'Unknown Product',
    product_sku: movement.product?.sku || '-',
    created_by_name: movement.creator?.name || 'System',
  }));
}
